/*
 * Shows a title's reviews below a counted heading, with the member's own block above those of
 * others. The data and the actions come from `useReviews`; the one piece of state kept here is
 * whether the composer is open. Loading and a failed first read each replace the whole list.
 * Otherwise a signed-in member sees the composer, a prompt to write, or their own review with its
 * actions.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CountedHeading } from '@/episodes/CountedHeading';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { useInSteps } from '@/ui/list/useInSteps';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { ReviewComposer } from './ReviewComposer';
import { isWritten, type ReviewedTitle } from './titleReviews';
import { useReviews } from './useReviews';
import { WrittenReview } from './WrittenReview';

type Props = ReviewedTitle & {
  /** Called when the input gains focus, so that the page can scroll to it. */
  onComposeFocus?: () => void;
};

/** The written reviews of a title, the member's own first. */
export function ReviewsSection(props: Props) {
  // The key remounts everything when the title changes, so an open composer and its edits cannot
  // carry over to another title. It needs both parts, since a film and a series can share a
  // number.
  return <Reviews key={`${props.mediaType}:${props.tmdbId}`} {...props} />;
}

function Reviews(props: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [isEditing, setEditing] = useState(false);
  const reviews = useReviews(props);
  const { own, authors } = reviews;
  // The heading does not count this list; it uses `writtenCount`, which is taken from the full
  // data.
  const others = useInSteps(reviews.others);
  // A row with a score but no text counts as unwritten here, so the prompt appears. The composer
  // still receives `own` and starts from that score.
  const ownReview = own && isWritten(own) ? own : null;

  // Called as a function, not rendered as a component: a component defined here would be a new
  // type on each render, and React would remount the composer and lose its edits.
  const ownBlock = () => {
    // Tested first, so a change to the stored row during editing does not swap the composer for
    // the finished review.
    if (isEditing) {
      return (
        <ReviewComposer
          own={own}
          readOwn={reviews.readOwn}
          onOwnRead={reviews.showOwn}
          onFocus={props.onComposeFocus}
          save={reviews.save}
          onClose={() => setEditing(false)}
        />
      );
    }
    // Reached by a member with no row and by one whose row is a score alone.
    if (!ownReview) {
      return (
        <PressableScale
          accessibilityRole="button"
          onPress={() => setEditing(true)}
          style={styles.write}
        >
          <Icon name="create-outline" size={18} color="gray" />
          <Text color="gray" style={styles.writeLabel}>
            {t('showDetail.reviews.writeCta')}
          </Text>
        </PressableScale>
      );
    }
    // Delete passes on the row's id and changes nothing here; the review goes when `useReviews`
    // hears of a change that removes that id.
    return (
      <WrittenReview
        review={ownReview}
        author={authors[ownReview.user_id]}
        fallbackName={t('showDetail.reviews.you')}
      >
        <View style={styles.actions}>
          <Button
            variant="link"
            size="small"
            color="gray"
            label={t('showDetail.reviews.edit')}
            onPress={() => setEditing(true)}
            labelStyle={styles.action}
          />
          <Button
            variant="link"
            size="small"
            color="danger"
            label={t('showDetail.reviews.delete')}
            onPress={() => reviews.remove.run(ownReview.id)}
            labelStyle={styles.action}
          />
        </View>
      </WrittenReview>
    );
  };

  // The first of the others gets a dividing line just when the member's written review stands
  // above it. With two others and no own review, only the second is divided. The empty message
  // depends on the lists alone, so it can appear below the prompt or the open composer.
  return (
    <View style={styles.section}>
      <CountedHeading title={t('showDetail.reviews.title')} count={reviews.writtenCount} />
      {reviews.isLoading ? (
        <Spinner color="ink" style={styles.spinner} />
      ) : reviews.hasFailed ? (
        // No composer: a save would replace a review and score that the member has not seen.
        <ErrorState
          message={t('showDetail.reviews.loadError')}
          onRetry={reviews.reload}
          style={styles.empty}
        />
      ) : (
        <>
          {reviews.isSignedIn && ownBlock()}
          {others.map((review, index) => (
            <View key={review.id} style={(index > 0 || ownReview) && styles.divided}>
              <WrittenReview
                review={review}
                author={authors[review.user_id]}
                fallbackName={t('showDetail.reviews.vondrelUser')}
              />
            </View>
          ))}
          {!others.length && !ownReview && (
            <EmptyState message={t('showDetail.reviews.empty')} style={styles.empty} />
          )}
        </>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    section: { gap: spacing.lg },
    spinner: { marginVertical: spacing.xl },
    write: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      minHeight: 50,
      paddingHorizontal: spacing.md + 2,
      borderWidth: 1,
      borderStyle: 'dashed',
      borderColor: colors.border,
      borderRadius: radius.md,
    },
    writeLabel: { flexShrink: 1 },
    actions: { flexDirection: 'row', gap: spacing.lg },
    action: { fontWeight: '700' },
    divided: {
      paddingTop: spacing.lg,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.border,
    },
    empty: { paddingTop: spacing.md, paddingBottom: spacing.md },
  });

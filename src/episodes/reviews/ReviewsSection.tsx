import Ionicons from '@expo/vector-icons/Ionicons';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import type { CommunityScore } from '@/catalog/communityScore';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useInSteps } from '@/ui/useInSteps';
import { useStyles } from '@/ui/useStyles';

import { ReviewComposer } from './ReviewComposer';
import { ReviewRow } from './ReviewRow';
import { isWritten, type ReviewedTitle } from './titleReviews';
import { useReviews } from './useReviews';

type Props = ReviewedTitle & {
  /** Called when the input gains focus, so that the page can scroll to it. */
  onComposeFocus?: () => void;
  /** Receives the number of written reviews. */
  onReviewsCountChange?: (count: number) => void;
  /** Receives the members' score after the member's own has changed it. */
  onVondrelScoreChange?: (score: CommunityScore) => void;
};

/** The written reviews of a title, the member's own first. */
export function ReviewsSection(props: Props) {
  return <Reviews key={`${props.mediaType}:${props.tmdbId}`} {...props} />;
}

function Reviews(props: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const [isEditing, setEditing] = useState(false);
  const reviews = useReviews(props, props);
  const { own, authors } = reviews;
  const others = useInSteps(reviews.others);
  const ownReview = own && isWritten(own) ? own : null;

  const ownBlock = () => {
    if (isEditing) {
      return (
        <ReviewComposer
          own={own}
          onFocus={props.onComposeFocus}
          save={reviews.save}
          onClose={() => setEditing(false)}
        />
      );
    }
    if (!ownReview) {
      return (
        <PressableScale
          accessibilityRole="button"
          onPress={() => setEditing(true)}
          style={styles.write}
        >
          <Ionicons name="create-outline" size={18} color={colors.gray} />
          <Text style={styles.writeLabel}>{t('showDetail.reviews.writeCta')}</Text>
        </PressableScale>
      );
    }
    return (
      <ReviewRow
        review={ownReview}
        author={authors[ownReview.user_id]}
        fallbackName={t('showDetail.reviews.you')}
      >
        <View style={styles.actions}>
          <PressableScale accessibilityRole="button" hitSlop={8} onPress={() => setEditing(true)}>
            <Text style={styles.action}>{t('showDetail.reviews.edit')}</Text>
          </PressableScale>
          <PressableScale
            accessibilityRole="button"
            hitSlop={8}
            onPress={() => reviews.remove.run(ownReview.id)}
          >
            <Text style={[styles.action, styles.danger]}>{t('showDetail.reviews.delete')}</Text>
          </PressableScale>
        </View>
      </ReviewRow>
    );
  };

  return (
    <View style={styles.section}>
      <View style={styles.header}>
        <Text style={styles.title} accessibilityRole="header">
          {t('showDetail.reviews.title')}
        </Text>
        <Text style={styles.count}>{reviews.writtenCount}</Text>
      </View>
      {reviews.isLoading ? (
        <ActivityIndicator color={colors.ink} style={styles.spinner} />
      ) : (
        <>
          {reviews.isSignedIn && ownBlock()}
          {others.map((review, index) => (
            <View key={review.id} style={(index > 0 || ownReview) && styles.divided}>
              <ReviewRow
                review={review}
                author={authors[review.user_id]}
                fallbackName={t('showDetail.reviews.vondrelUser')}
              />
            </View>
          ))}
          {!others.length && !ownReview && (
            <Text style={styles.empty}>{t('showDetail.reviews.empty')}</Text>
          )}
        </>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    section: { gap: spacing.lg },
    header: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    title: { ...typography.section, color: colors.ink },
    count: {
      overflow: 'hidden',
      paddingHorizontal: 9,
      paddingVertical: 2,
      borderRadius: radius.pill,
      fontSize: 11.5,
      fontWeight: '800',
      color: colors.gray,
      backgroundColor: colors.cardAlt,
    },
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
    writeLabel: { ...typography.body, flexShrink: 1, color: colors.gray },
    actions: { flexDirection: 'row', gap: spacing.lg },
    action: { fontSize: 12.5, fontWeight: '700', color: colors.gray },
    danger: { color: colors.danger },
    divided: {
      paddingTop: spacing.lg,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderTopColor: colors.border,
    },
    empty: {
      ...typography.body,
      paddingVertical: spacing.md,
      textAlign: 'center',
      color: colors.gray,
    },
  });

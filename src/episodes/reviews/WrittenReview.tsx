/*
 * Renders one review with its author, age and score, and places the caller's buttons under the
 * text. The age is worked out from a time supplied by a hook, and the rest comes straight from the
 * props.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { timeAgoLabel } from '@/catalog/englishDateLabels';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import type { AuthorProfile } from '@/episodes/authors';
import { Avatar } from '@/ui/pictures/Avatar';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { Text } from '@/ui/Text';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { TitleReview } from './titleReviews';

type Props = {
  review: TitleReview;
  author: AuthorProfile | undefined;
  /** Shown when the author is unknown. */
  fallbackName: string;
  /** Its action buttons. */
  children?: ReactNode;
};

/** One written review. */
export function WrittenReview({ review, author, fallbackName, children }: Props) {
  const styles = useStyles(getStyles);
  // One value for both the hook and the label, so that they measure from the same moment. A row
  // without an update time falls back to its creation.
  const writtenAt = review.updated_at || review.created_at;
  const now = useMinuteSince(writtenAt);
  // The `accessible` line is read out as a single element. The children stay outside it, because
  // buttons inside such a group could not be reached one by one by a screen reader. Without a
  // username the avatar gets '?', while the text shows the fallback name.
  return (
    <View style={styles.review}>
      <View accessible style={styles.line}>
        <Avatar uri={author?.avatar_url} name={author?.username || '?'} size={34} />
        <View style={styles.names}>
          <Text size={13} weight="700" numberOfLines={1}>
            {author?.username || fallbackName}
          </Text>
          <Text size={11} weight="400" color="gray" style={styles.age}>
            {timeAgoLabel(writtenAt, now)}
          </Text>
        </View>
        {review.score !== null && (
          <View style={styles.score}>
            <VondrelLogo size={12} decorative />
            <Text size={12} weight="800">
              {review.score}/10
            </Text>
          </View>
        )}
      </View>
      <Text weight="400" style={styles.body}>
        {review.body}
      </Text>
      {children}
    </View>
  );
}

/**
 * `names` fills the space between avatar and score, so the score stays at the end of the line
 * however short the name is.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    review: { gap: 9 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    names: { flex: 1 },
    age: { marginTop: 1 },
    score: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 5,
      paddingHorizontal: 9,
      paddingVertical: 4,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    body: { lineHeight: 20 },
  });

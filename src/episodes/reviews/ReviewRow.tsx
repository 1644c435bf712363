/*
 * Draws one review as a card-like block: a line with avatar, name, age and an optional score, then
 * the text, then whatever children the caller adds. It holds no state and gets its data through
 * props, while the alignment of its text comes from the language layout.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';

import { timeAgoLabel } from '@/catalog/englishDateLabels';
import type { AuthorProfile } from '@/episodes/authors';
import { Avatar } from '@/episodes/Avatar';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { radius, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';
import { VondrelLogo } from '@/ui/VondrelLogo';

import type { TitleReview } from './titleReviews';

type Props = {
  review: TitleReview;
  /**
   * Undefined when no profile is at hand; the row still renders, with the fallback name.
   */
  author: AuthorProfile | undefined;
  /** Stands in for an unknown name. */
  fallbackName: string;
  /** What the member can do with it. */
  children?: ReactNode;
};

/** One written review. */
export function ReviewRow({ review, author, fallbackName, children }: Props) {
  const styles = useStyles(getStyles);
  // Set on each text but the score, which sits in its own pill and needs no alignment.
  const { textAlign } = useI18nLayout();
  // The name uses `||`, so an empty username also gives way to the fallback. The score is compared
  // with null rather than tested for truth, because a bare 0 would count as absent. The age counts
  // from the last update, or from the creation when there is none.
  return (
    <View style={styles.review}>
      <View style={styles.line}>
        <Avatar url={author?.avatar_url} name={author?.username} />
        <View style={styles.names}>
          <Text style={[styles.name, { textAlign }]} numberOfLines={1}>
            {author?.username || fallbackName}
          </Text>
          <Text style={[styles.age, { textAlign }]}>
            {timeAgoLabel(review.updated_at || review.created_at)}
          </Text>
        </View>
        {review.score !== null && (
          <View style={styles.score}>
            <VondrelLogo size={12} />
            <Text style={styles.scoreText}>{review.score}/10</Text>
          </View>
        )}
      </View>
      <Text style={[styles.body, { textAlign }]}>{review.body}</Text>
      {children}
    </View>
  );
}

/**
 * `names` takes the free width, which pushes the score to the far end and makes a long name
 * shorten to one line.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    review: { gap: 9 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
    names: { flex: 1 },
    name: { fontSize: 13, fontWeight: '700', color: colors.ink },
    age: { marginTop: 1, fontSize: 11, color: colors.gray },
    score: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 5,
      paddingHorizontal: 9,
      paddingVertical: 4,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    scoreText: { fontSize: 12, fontWeight: '800', color: colors.ink },
    body: { fontSize: 13.5, lineHeight: 20, color: colors.ink },
  });

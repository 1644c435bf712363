import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import type { MediaType } from '@/core/database';
import { usePagedLoad } from '@/core/usePagedLoad';
import { Avatar } from '@/episodes/Avatar';
import { localizedTimeAgoLabel } from '@/i18n/dateLabels';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { localizedCommentScopeLabel } from './commentScope';
import { COMMENTS_PAGE_SIZE, fetchAllComments, type ListedComment } from './titleComments';

type Props = { tmdbId: number; mediaType: MediaType };

/** A read-only list of the comments on a title and its episodes. */
export function AllCommentsSection({ tmdbId, mediaType }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { items: comments, ...list } = usePagedLoad(
    ({ offset }) => fetchAllComments(tmdbId, mediaType, offset),
    {
      key: [tmdbId, mediaType],
      idOf: (comment) => comment.id,
      pageSize: COMMENTS_PAGE_SIZE,
      tag: '[Comments] fetch failed:',
    },
  );

  if (list.isLoading) return <ActivityIndicator color={colors.ink} style={styles.spinner} />;
  if (!comments.length) {
    return <Text style={styles.empty}>{t('showDetail.comments.emptyAll')}</Text>;
  }
  return (
    <View style={styles.list}>
      {comments.map((comment) => (
        <CommentRow key={comment.id} comment={comment} />
      ))}
      {list.hasMore && (
        <PressableScale
          accessibilityRole="button"
          accessibilityState={{ busy: list.isLoadingMore }}
          disabled={list.isLoadingMore}
          onPress={list.loadMore}
          style={styles.more}
        >
          {list.isLoadingMore ? (
            <ActivityIndicator size="small" color={colors.ink} />
          ) : (
            <Text style={styles.moreLabel}>{t('showDetail.comments.showMore')}</Text>
          )}
        </PressableScale>
      )}
    </View>
  );
}

function CommentRow({ comment }: { comment: ListedComment }) {
  const { author } = comment;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const name = author?.username || t('showDetail.comments.someone');
  return (
    <View style={styles.comment}>
      <Avatar url={author?.avatar_url} name={name} size={36} />
      <View style={styles.texts}>
        <View style={styles.line}>
          <Text style={styles.name} numberOfLines={1}>
            {name}
          </Text>
          <Text style={styles.scope}>
            {localizedCommentScopeLabel(t, comment.season, comment.episode)}
          </Text>
          <Text style={styles.age}>{localizedTimeAgoLabel(t, comment.created_at)}</Text>
        </View>
        <Text style={[styles.body, { textAlign }]}>{comment.body}</Text>
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    spinner: { marginVertical: spacing.xl },
    empty: {
      ...typography.body,
      paddingVertical: spacing.xl,
      textAlign: 'center',
      color: colors.gray,
    },
    list: { gap: spacing.lg },
    comment: { flexDirection: 'row', gap: 10 },
    texts: { flex: 1, gap: 3 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 7 },
    name: { flexShrink: 1, fontSize: 13, fontWeight: '700', color: colors.ink },
    scope: {
      overflow: 'hidden',
      paddingHorizontal: 7,
      paddingVertical: 2,
      borderRadius: radius.pill,
      fontSize: 10,
      fontWeight: '700',
      color: colors.accent,
      backgroundColor: `${colors.accent}22`,
    },
    age: { marginStart: 'auto', fontSize: 11, color: colors.gray },
    body: { fontSize: 13.5, lineHeight: 20, color: colors.ink },
    more: {
      minHeight: 44,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    moreLabel: { ...typography.body, fontWeight: '700', color: colors.ink },
  });

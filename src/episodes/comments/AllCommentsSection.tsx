import { StyleSheet, View } from 'react-native';

import type { MediaType } from '@/core/backend/database';
import { useMinuteSince } from '@/core/hooks/usePresentTime';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { HOUR_MS } from '@/core/values/calendarDay';
import { localizedTimeAgoLabel } from '@/i18n/dateLabels';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { Avatar } from '@/ui/pictures/Avatar';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { COMMENTS_PAGE_SIZE, fetchAllComments, type ListedComment } from './titleComments';

type Props = { tmdbId: number; mediaType: MediaType };

/** A read-only list of the comments on a title and its episodes. */
export function AllCommentsSection({ tmdbId, mediaType }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { items: comments, ...list } = usePagedFocusLoad(
    ({ offset }) => fetchAllComments(tmdbId, mediaType, offset),
    {
      key: [tmdbId, mediaType],
      gate: { ttlMs: HOUR_MS, domains: ['ratings', 'comments'] },
      followsWrites: true,
      idOf: (comment) => comment.id,
      pageSize: COMMENTS_PAGE_SIZE,
      tag: '[Comments] fetch failed:',
    },
  );

  if (list.isLoading) return <Spinner color="ink" style={styles.note} />;
  if (!comments.length) {
    if (list.error !== null) {
      return <ErrorState message={list.error} onRetry={list.reload} style={styles.note} />;
    }
    return <EmptyState message={t('showDetail.comments.emptyAll')} style={styles.note} />;
  }
  return (
    <View style={styles.list}>
      {comments.map((comment) => (
        <CommentRow key={comment.id} comment={comment} />
      ))}
      {list.loadMoreError !== null && <ErrorState inline message={list.loadMoreError} />}
      {list.hasMore && (
        <Button
          variant="outline"
          label={t('showDetail.comments.showMore')}
          busy={list.isLoadingMore}
          onPress={list.loadMore}
          style={styles.more}
        />
      )}
    </View>
  );
}

function localizedCommentScopeLabel(t: Translate, season: number | null, episode: number | null) {
  if (season === null) return t('showDetail.comments.scope.series');
  if (episode === null) return t('showDetail.comments.scope.season', { number: season });
  return t('showDetail.comments.scope.episode', { season, episode });
}

function CommentRow({ comment }: { comment: ListedComment }) {
  const { author } = comment;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const name = author?.username || t('showDetail.comments.someone');
  const now = useMinuteSince(comment.created_at);
  return (
    <View style={styles.comment}>
      <Avatar uri={author?.avatar_url} name={name} size={36} />
      <View style={styles.texts}>
        <View accessible style={styles.line}>
          <Text size={13} weight="700" style={styles.name} numberOfLines={1}>
            {name}
          </Text>
          <Text size={10} weight="700" color="accent" style={styles.scope}>
            {localizedCommentScopeLabel(t, comment.season, comment.episode)}
          </Text>
          <Text size={11} weight="400" color="gray" style={styles.age}>
            {localizedTimeAgoLabel(t, comment.created_at, now)}
          </Text>
        </View>
        <Text weight="400" style={styles.body}>
          {comment.body}
        </Text>
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    note: { marginVertical: spacing.xl, paddingTop: 0 },
    list: { gap: spacing.lg },
    comment: { flexDirection: 'row', gap: 10 },
    texts: { flex: 1, gap: 3 },
    line: { flexDirection: 'row', alignItems: 'center', gap: 7 },
    name: { flexShrink: 1 },
    scope: {
      overflow: 'hidden',
      paddingHorizontal: 7,
      paddingVertical: 2,
      borderRadius: radius.pill,
      backgroundColor: withAlpha(colors.accent, 0.133),
    },
    age: { marginStart: 'auto' },
    body: { lineHeight: 20 },
    more: { minHeight: 44, backgroundColor: colors.card },
  });

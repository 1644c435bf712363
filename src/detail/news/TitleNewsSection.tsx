import { Linking, StyleSheet, View } from 'react-native';

import type { MediaType } from '@/core/backend/database';
import { usePagedLoad } from '@/core/loading/usePagedLoad';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Card } from '@/ui/list/Card';
import { Poster } from '@/ui/pictures/Poster';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { blogTeaser, formatBlogDate } from './newsTexts';
import { blogPostUrl, fetchTitleNews, TITLE_NEWS_PAGE_SIZE, type TitleNewsPost } from './titleNews';

type Props = {
  /** The first page, read once on mount. */
  initial: TitleNewsPost[] | null | undefined;
  tmdbId: number;
  mediaType: MediaType;
  labels?: { readMore?: string; more?: string; empty?: string };
};

/** The blog's posts about a title, page by page. */
export function TitleNewsSection({ initial, tmdbId, mediaType, labels = {} }: Props) {
  const styles = useStyles(getStyles);
  const { items: posts, ...list } = usePagedLoad(
    async ({ offset }) =>
      offset ? fetchTitleNews({ tmdbId, mediaType, offset }) : (initial ?? []),
    { key: [tmdbId, mediaType], idOf: (post) => post.id, pageSize: TITLE_NEWS_PAGE_SIZE },
  );

  if (list.isLoading) return null;
  if (posts.length === 0) {
    return (
      <EmptyState message={labels.empty ?? 'No news about this title yet.'} style={styles.empty} />
    );
  }
  return (
    <View style={styles.posts}>
      {posts.map((post) => (
        <NewsCard key={post.id} post={post} readMore={labels.readMore ?? 'Read more'} />
      ))}
      {list.loadMoreError !== null && <ErrorState inline message={list.loadMoreError} />}
      {list.hasMore && (
        <Button
          variant="outline"
          color="accent"
          label={labels.more ?? 'Load more'}
          busy={list.isLoadingMore}
          onPress={list.loadMore}
          style={styles.more}
        />
      )}
    </View>
  );
}

type NewsCardProps = { post: TitleNewsPost; readMore: string };

/** A post in short; a tap opens it on the blog. */
function NewsCard({ post, readMore }: NewsCardProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      accessibilityRole="link"
      hitSlop={0}
      scaleTo={1}
      dim={0.85}
      onPress={() => Linking.openURL(blogPostUrl(post.slug)).catch(() => {})}
    >
      <Card style={styles.card}>
        <Poster
          uri={post.cover_url}
          anyHost
          aspectRatio={16 / 9}
          radius={0}
          fallback={<View style={styles.noCover} />}
        />
        <View style={styles.texts}>
          <Text size={15} weight="800" style={styles.title} numberOfLines={2}>
            {post.title}
          </Text>
          <Text color="gray" style={styles.teaser} numberOfLines={2}>
            {blogTeaser(post)}
          </Text>
          <View style={styles.footer}>
            <Text variant="caption" color="gray">
              {formatBlogDate(post.published_at, post.locale)}
            </Text>
            <Text variant="caption" size={12.5} weight="800" color="accent">
              {readMore}
            </Text>
          </View>
        </View>
      </Card>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    posts: { gap: spacing.md + 2 },
    empty: { paddingTop: spacing.xl, paddingBottom: spacing.xl },
    more: { minHeight: 46, backgroundColor: colors.card },
    card: { padding: 0 },
    noCover: { ...StyleSheet.absoluteFill, backgroundColor: withAlpha(colors.accent, 0.133) },
    texts: { gap: 6, padding: spacing.md + 2 },
    title: { lineHeight: 21 },
    teaser: { lineHeight: 19 },
    footer: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      marginTop: 2,
    },
  });

import { useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import type { MediaType } from '@/catalog/tmdbRecords';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { NewsCard } from './NewsCard';
import { fetchTitleNews, TITLE_NEWS_PAGE_SIZE, type TitleNewsPost } from './titleNews';

type Props = {
  /** The first page; the section begins with it and takes over no later one. */
  initial: TitleNewsPost[] | null | undefined;
  tmdbId: number;
  mediaType: MediaType;
  labels?: { readMore?: string; more?: string; empty?: string };
};

/** The blog's posts about a title, page by page. */
export function TitleNewsSection({ initial, tmdbId, mediaType, labels = {} }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const [posts, setPosts] = useState(initial ?? []);
  const [isLoading, setIsLoading] = useState(false);
  const [hasMore, setHasMore] = useState(posts.length >= TITLE_NEWS_PAGE_SIZE);

  async function loadMore() {
    setIsLoading(true);
    const page = await fetchTitleNews({ tmdbId, mediaType, offset: posts.length });
    setIsLoading(false);
    if (page.length < TITLE_NEWS_PAGE_SIZE) setHasMore(false);
    setPosts((shown) => {
      const ids = new Set(shown.map((post) => post.id));
      return [...shown, ...page.filter((post) => !ids.has(post.id))];
    });
  }

  if (posts.length === 0) {
    return <Text style={styles.empty}>{labels.empty ?? 'No news about this title yet.'}</Text>;
  }
  return (
    <View style={styles.posts}>
      {posts.map((post) => (
        <NewsCard key={post.id} post={post} readMore={labels.readMore ?? 'Read more'} />
      ))}
      {hasMore && (
        <PressableScale
          accessibilityRole="button"
          accessibilityState={{ busy: isLoading }}
          disabled={isLoading}
          onPress={loadMore}
          style={styles.more}
        >
          {isLoading ? (
            <ActivityIndicator size="small" color={colors.accent} />
          ) : (
            <Text style={styles.moreLabel}>{labels.more ?? 'Load more'}</Text>
          )}
        </PressableScale>
      )}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    posts: { gap: spacing.md + 2 },
    empty: {
      ...typography.body,
      paddingVertical: spacing.xl,
      textAlign: 'center',
      color: colors.gray,
    },
    more: {
      minHeight: 46,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    moreLabel: { ...typography.body, fontWeight: '800', color: colors.accent },
  });

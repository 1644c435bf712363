import { Image } from 'expo-image';
import * as Linking from 'expo-linking';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';

import type { MediaType } from '@/core/database';
import { usePagedLoad } from '@/core/usePagedLoad';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { DURATION } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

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
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { items: posts, ...list } = usePagedLoad(
    async ({ offset }) =>
      offset ? fetchTitleNews({ tmdbId, mediaType, offset }) : (initial ?? []),
    { key: [tmdbId, mediaType], idOf: (post) => post.id, pageSize: TITLE_NEWS_PAGE_SIZE },
  );

  if (list.isLoading) return null;
  if (posts.length === 0) {
    return <Text style={styles.empty}>{labels.empty ?? 'No news about this title yet.'}</Text>;
  }
  return (
    <View style={styles.posts}>
      {posts.map((post) => (
        <NewsCard key={post.id} post={post} readMore={labels.readMore ?? 'Read more'} />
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
            <ActivityIndicator size="small" color={colors.accent} />
          ) : (
            <Text style={styles.moreLabel}>{labels.more ?? 'Load more'}</Text>
          )}
        </PressableScale>
      )}
    </View>
  );
}

type NewsCardProps = { post: TitleNewsPost; readMore: string };

/** A post in short; a tap opens it on the blog. */
function NewsCard({ post, readMore }: NewsCardProps) {
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  return (
    <Pressable
      accessibilityRole="link"
      onPress={() => Linking.openURL(blogPostUrl(post.slug)).catch(() => {})}
      style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    >
      {post.cover_url ? (
        <Image
          source={post.cover_url}
          contentFit="cover"
          transition={DURATION.base}
          style={styles.cover}
        />
      ) : (
        <View style={[styles.cover, styles.noCover]} />
      )}
      <View style={styles.texts}>
        <Text style={[styles.title, { textAlign }]} numberOfLines={2}>
          {post.title}
        </Text>
        <Text style={[styles.teaser, { textAlign }]} numberOfLines={2}>
          {blogTeaser(post)}
        </Text>
        <View style={styles.footer}>
          <Text style={styles.date}>{formatBlogDate(post.published_at, post.locale)}</Text>
          <Text style={styles.readMore}>{readMore}</Text>
        </View>
      </View>
    </Pressable>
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
    card: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    pressed: { opacity: 0.85 },
    cover: { width: '100%', aspectRatio: 16 / 9, backgroundColor: colors.cardAlt },
    noCover: { backgroundColor: `${colors.accent}22` },
    texts: { gap: 6, padding: spacing.md + 2 },
    title: { fontSize: 15, lineHeight: 21, fontWeight: '800', color: colors.ink },
    teaser: { ...typography.body, lineHeight: 19, color: colors.gray },
    footer: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'space-between',
      marginTop: 2,
    },
    date: { ...typography.caption, color: colors.gray },
    readMore: { ...typography.caption, fontSize: 12.5, fontWeight: '800', color: colors.accent },
  });

import { Image } from 'expo-image';
import * as Linking from 'expo-linking';
import { Pressable, StyleSheet, Text, View } from 'react-native';

import { useI18nLayout } from '@/i18n/useI18nLayout';
import { DURATION } from '@/ui/motion';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import { blogTeaser, formatBlogDate } from './newsTexts';
import { blogPostUrl, type TitleNewsPost } from './titleNews';

type Props = { post: TitleNewsPost; readMore: string };

/** A post in short; a tap opens it on the blog. */
export function NewsCard({ post, readMore }: Props) {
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

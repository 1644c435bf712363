import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import { mergeTitleVideos } from '@/catalog/titleVideos';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { VideoCard } from './VideoCard';

type Props = {
  details: TmdbTitleDetails | null;
  isLoading: boolean;
  featuredVideos: FeaturedVideoRow[];
};

/** Trailers and other videos of the title. */
export function VideosTab({ details, isLoading, featuredVideos }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const videos = mergeTitleVideos(featuredVideos, details?.videos?.results);
  if (!details && isLoading && !videos.length) {
    return <ActivityIndicator color={colors.ink} style={styles.spinner} />;
  }
  if (!videos.length) return <Text style={styles.empty}>No videos for this title yet.</Text>;
  return (
    <View style={styles.tab}>
      {videos.map((video) => (
        <VideoCard key={video.id} video={video} />
      ))}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    tab: { gap: spacing.xl - 2, padding: spacing.lg },
    spinner: { marginVertical: spacing.xl + spacing.lg },
    empty: {
      paddingHorizontal: spacing.lg,
      paddingVertical: spacing.xl + spacing.sm,
      fontSize: 13.5,
      textAlign: 'center',
      color: colors.gray,
    },
  });

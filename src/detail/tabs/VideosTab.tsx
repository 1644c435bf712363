import Ionicons from '@expo/vector-icons/Ionicons';
import { ActivityIndicator, Linking, StyleSheet, Text, View } from 'react-native';

import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import { youtubeThumbUrl } from '@/catalog/images';
import {
  mergeTitleVideos,
  videoCategoryLabel,
  type VideoEntry,
  youtubeWatchUrl,
} from '@/catalog/titleVideos';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { FrameImage } from '@/ui/FrameImage';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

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

/** Seconds as "2:05". */
function clock(seconds: number): string {
  return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
}

function openVideo({ youtube_key: key }: VideoEntry): void {
  if (key) Linking.openURL(youtubeWatchUrl(key)).catch(() => {});
}

/** One video; it plays on YouTube. */
function VideoCard({ video }: { video: VideoEntry }) {
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const thumbnail = youtubeThumbUrl(video.thumbnail_url, video.youtube_key);
  return (
    <View>
      <PressableScale
        accessibilityRole="button"
        accessibilityLabel={video.title || videoCategoryLabel(video.category)}
        onPress={() => openVideo(video)}
        style={styles.thumbnail}
      >
        {thumbnail ? (
          <FrameImage source={thumbnail} />
        ) : (
          <Ionicons name="film-outline" size={30} color="#FFFFFF" style={styles.noPicture} />
        )}
        <View style={styles.play}>
          <Ionicons name="play" size={22} color="#FFFFFF" />
        </View>
        {video.duration ? (
          <View style={styles.duration}>
            <Text style={styles.durationText}>{clock(video.duration)}</Text>
          </View>
        ) : null}
      </PressableScale>
      <Text style={[styles.category, { textAlign }]}>{videoCategoryLabel(video.category)}</Text>
      {video.title ? (
        <Text style={[styles.title, { textAlign }]} numberOfLines={2}>
          {video.title}
        </Text>
      ) : null}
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
    thumbnail: {
      aspectRatio: 16 / 9,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: radius.md,
      backgroundColor: '#5B4B8A',
    },
    noPicture: { position: 'absolute', top: 14 },
    play: {
      width: 52,
      height: 52,
      alignItems: 'center',
      justifyContent: 'center',
      paddingLeft: 3,
      borderRadius: 26,
      backgroundColor: 'rgba(0,0,0,0.6)',
    },
    duration: {
      position: 'absolute',
      bottom: 8,
      end: 8,
      paddingHorizontal: 6,
      paddingVertical: 2,
      borderRadius: 6,
      backgroundColor: 'rgba(0,0,0,0.75)',
    },
    durationText: { fontSize: 11, fontWeight: '700', color: '#FFFFFF' },
    category: {
      marginTop: 9,
      fontSize: 11.5,
      fontWeight: '700',
      textTransform: 'capitalize',
      color: colors.gray,
    },
    title: { marginTop: 2, fontSize: 14, lineHeight: 20, fontWeight: '700', color: colors.ink },
  });

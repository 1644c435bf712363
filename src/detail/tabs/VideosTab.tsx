import { Linking, StyleSheet, View } from 'react-native';

import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import { youtubeThumbUrl } from '@/catalog/images';
import {
  mergeTitleVideos,
  videoCategoryLabel,
  type VideoEntry,
  youtubeWatchUrl,
} from '@/catalog/titleVideos';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { TitlePoster } from '@/detail/TitlePoster';
import { Icon } from '@/ui/Icon';
import { PressableScale } from '@/ui/PressableScale';
import { Spinner } from '@/ui/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme';

type Props = {
  details: TmdbTitleDetails | null;
  isLoading: boolean;
  featuredVideos: FeaturedVideoRow[];
};

/** Trailers and other videos of the title. */
export function VideosTab({ details, isLoading, featuredVideos }: Props) {
  const videos = mergeTitleVideos(featuredVideos, details?.videos?.results);
  if (!details && isLoading && !videos.length) {
    return <Spinner color="ink" style={styles.spinner} />;
  }
  if (!videos.length)
    return (
      <Text weight="400" color="gray" align="center" style={styles.empty}>
        No videos for this title yet.
      </Text>
    );
  return (
    <View style={styles.tab}>
      {videos.map((video) => (
        <VideoCard key={video.id} video={video} />
      ))}
    </View>
  );
}

/** Seconds as "2:05". */
function formatDuration(seconds: number): string {
  return `${Math.floor(seconds / 60)}:${String(Math.floor(seconds % 60)).padStart(2, '0')}`;
}

function openVideo({ youtube_key: key }: VideoEntry): void {
  if (key) Linking.openURL(youtubeWatchUrl(key)).catch(() => {});
}

/** One video; it plays on YouTube. */
function VideoCard({ video }: { video: VideoEntry }) {
  const name = video.title || videoCategoryLabel(video.category);
  const duration = video.duration ? formatDuration(video.duration) : null;
  const thumbnail = youtubeThumbUrl(video.thumbnail_url, video.youtube_key);
  return (
    <View>
      <PressableScale
        accessibilityRole="button"
        accessibilityLabel={duration ? `${name}, ${duration}` : name}
        onPress={() => openVideo(video)}
      >
        <TitlePoster
          uri={thumbnail}
          aspectRatio={16 / 9}
          fallback={<Icon name="film-outline" size={30} color="#FFFFFF" style={styles.noPicture} />}
        >
          <View style={styles.play}>
            <Icon name="play" size={22} color="#FFFFFF" />
          </View>
          {duration ? (
            <View style={styles.duration}>
              <Text size={11} weight="700" color="#FFFFFF">
                {duration}
              </Text>
            </View>
          ) : null}
        </TitlePoster>
      </PressableScale>
      <Text size={11.5} weight="700" color="gray" style={styles.category}>
        {videoCategoryLabel(video.category)}
      </Text>
      {video.title ? (
        <Text size={14} weight="700" style={styles.title} numberOfLines={2}>
          {video.title}
        </Text>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  tab: { gap: spacing.xl - 2, padding: spacing.lg },
  spinner: { marginVertical: spacing.xl + spacing.lg },
  empty: { paddingHorizontal: spacing.lg, paddingVertical: spacing.xl + spacing.sm },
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
  category: { marginTop: 9, textTransform: 'capitalize' },
  title: { marginTop: 2, lineHeight: 20 },
});

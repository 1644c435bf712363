/*
 * Merges featured videos with those in the title's details and lists them, each with a button that
 * adds it to a playlist. The two sources load separately, so the early returns depend on whether
 * both have arrived and whether there is anything to show yet. One sheet serves all cards: a
 * card's button stores its video as the sheet's item, and closing clears it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import { youtubeThumbUrl } from '@/catalog/images';
import {
  mergeTitleVideos,
  videoCategoryLabel,
  type VideoEntry,
  formatDuration,
  openYoutubeVideo,
} from '@/catalog/titleVideos';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { useTranslation } from '@/i18n/useTranslation';
import { AddToPlaylistSheet } from '@/playlists/AddToPlaylistSheet';
import {
  type PlaylistVideoInput,
  playlistVideoInput,
  type VideoSource,
} from '@/playlists/videoPlaylists';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { VideoThumbnail } from '@/ui/pictures/VideoThumbnail';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

type Props = {
  details: TmdbTitleDetails | null;
  isLoading: boolean;
  /**
   * Undefined means not read yet, while an empty array means read and none found; the checks below
   * rely on the difference.
   */
  featuredVideos: FeaturedVideoRow[] | undefined;
  /** The title, as a playlist remembers it. */
  source: VideoSource;
  onRetry: () => void;
};

/** Trailers and other videos of the title. */
export function VideosTab({ details, isLoading, featuredVideos, source, onRetry }: Props) {
  const { t } = useTranslation();
  // Both the sheet's content and its visibility: it is open exactly while this is not null.
  const [sheetItem, setSheetItem] = useState<PlaylistVideoInput | null>(null);
  // Either source may still be missing, so videos from one can show before the other arrives.
  const videos = mergeTitleVideos(featuredVideos ?? [], details?.videos?.results);
  // An empty featured list is truthy and counts as arrived.
  const isComplete = details && featuredVideos;
  // The spinner shows only while there is nothing to list, so a reload doesn't hide videos already
  // on screen.
  if (!isComplete && isLoading && !videos.length) {
    return <Spinner color="ink" style={styles.spinner} />;
  }
  // Loading has ended here with a source missing and no videos, so the tab offers a retry instead
  // of claiming there are none.
  if (!isComplete && !videos.length) {
    return <ErrorState message={t('showDetail.about.loadError')} onRetry={onRetry} />;
  }
  // Both sources have arrived and the merged list is empty.
  if (!videos.length) {
    return <EmptyState message="No videos for this title yet." style={styles.empty} />;
  }
  return (
    <View style={styles.tab}>
      {videos.map((video) => (
        <VideoCard
          key={video.id}
          video={video}
          onAdd={() => setSheetItem(playlistVideoInput(video, source))}
        />
      ))}
      <AddToPlaylistSheet
        visible={!!sheetItem}
        item={sheetItem}
        onClose={() => setSheetItem(null)}
      />
    </View>
  );
}

/** One video; it plays on YouTube. */
function VideoCard({ video, onAdd }: { video: VideoEntry; onAdd: () => void }) {
  // Also serves as the accessibility hint of the add button, which tells apart buttons that share
  // one label.
  const name = video.title || videoCategoryLabel(video.category);
  // A missing or zero length becomes null, and the spoken label is then the name alone.
  const duration = video.duration ? formatDuration(video.duration) : null;
  const thumbnail = youtubeThumbUrl(video.thumbnail_url, video.youtube_key);
  return (
    <View>
      <PressableScale
        accessibilityRole="button"
        accessibilityLabel={duration ? `${name}, ${duration}` : name}
        onPress={() => openYoutubeVideo(video.youtube_key)}
      >
        <VideoThumbnail uri={thumbnail} playSize={52} duration={duration} />
      </PressableScale>
      <Text size={11.5} weight="700" color="gray" style={styles.category}>
        {videoCategoryLabel(video.category)}
      </Text>
      {video.title ? (
        <Text size={14} weight="700" style={styles.title} numberOfLines={2}>
          {video.title}
        </Text>
      ) : null}
      <Button
        variant="secondary"
        size="small"
        pill
        icon="add"
        label="Add to playlist"
        accessibilityHint={name}
        onPress={onAdd}
        style={styles.add}
      />
    </View>
  );
}

/**
 * The gap between cards is set on the list, so a card needs no outer margin.
 */
const styles = StyleSheet.create({
  tab: { gap: spacing.xl - 2, padding: spacing.lg },
  spinner: { marginVertical: spacing.xl + spacing.lg },
  empty: { paddingTop: spacing.xl, paddingBottom: spacing.xl },
  add: { alignSelf: 'flex-start', marginTop: spacing.sm },
  category: { marginTop: 9, textTransform: 'capitalize' },
  title: { marginTop: 2, lineHeight: 20 },
});

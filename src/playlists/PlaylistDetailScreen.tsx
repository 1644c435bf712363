import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { youtubeThumbUrl } from '@/catalog/images';
import { formatDuration, openYoutubeVideo, videoCategoryLabel } from '@/catalog/titleVideos';
import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { IconButton } from '@/ui/controls/IconButton';
import { PressableScale } from '@/ui/controls/PressableScale';
import { List } from '@/ui/list/List';
import { VideoThumbnail } from '@/ui/pictures/VideoThumbnail';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { confirmAction } from '@/ui/sheet/confirmAction';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { playlistMetaLine } from './playlistMetaLine';
import {
  deleteVideoPlaylist,
  getVideoPlaylist,
  type PlaylistItem,
  removeVideoFromPlaylist,
} from './videoPlaylists';

declare global {
  interface RouteParams {
    PlaylistDetail: { playlistId: string };
  }
}

async function loadPlaylist(playlistId: string) {
  const playlist = unwrap(await getVideoPlaylist(playlistId));
  return { playlist, items: playlist?.items ?? [] };
}

/** The videos of one playlist; they play on YouTube. */
export function PlaylistDetailScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { playlistId } = useRouteParams('PlaylistDetail');
  const load = useFocusLoad(() => loadPlaylist(playlistId), {
    tag: '[playlists] detail load failed:',
    key: playlistId,
    gate: { ttlMs: 0, domains: ['video_playlists'] },
    followsWrites: true,
  });
  const { playlist, items } = load.data ?? {};

  const deletion = useAction(async () => unwrap(await deleteVideoPlaylist(playlistId)), {
    onSuccess: () => navigation.goBack(),
    onError: (message) =>
      showDialog(t('explore.errors.title'), message || t('playlists.detail.deleteError')),
  });
  const removal = useAction(
    async (itemId: string) => unwrap(await removeVideoFromPlaylist(playlistId, itemId)),
    {
      keyOf: (itemId) => itemId,
      onSuccess: (_done, itemId) =>
        load.setData((shown) => ({
          ...shown,
          items: shown.items.filter(({ id }) => id !== itemId),
        })),
    },
  );

  const confirm = (title: string, message: string, confirmLabel: string) =>
    confirmAction({
      title,
      message,
      confirmLabel,
      cancelLabel: t('lists.cancel'),
      destructive: true,
    });

  async function askToDelete() {
    const name = playlist?.title || t('playlists.detail.deleteFallback');
    if (await confirm(t('playlists.detail.deleteTitle'), name, t('listDetail.actions.delete'))) {
      await deletion.run();
    }
  }

  async function askToRemove(item: PlaylistItem) {
    const name = item.title || t('playlists.detail.removeFallback');
    if (await confirm(t('playlists.detail.removeTitle'), name, t('listDetail.actions.remove'))) {
      await removal.run(item.id);
    }
  }

  return (
    <Screen>
      <ScreenHeader title={playlist?.title ?? t('playlists.detail.defaultTitle')} centered>
        <IconButton
          icon="trash-outline"
          label={t('listDetail.actions.delete')}
          background="card"
          busy={deletion.isBusy}
          onPress={askToDelete}
        />
      </ScreenHeader>
      {load.isLoading ? (
        <Spinner fill />
      ) : !items ? (
        <ErrorState message={t('trailers.loadError')} onRetry={load.reload} />
      ) : (
        <List
          data={items}
          refreshing={load.isRefreshing}
          onRefresh={load.refresh}
          contentContainerStyle={styles.cards}
          ListHeaderComponent={
            <View style={styles.summary}>
              {!!playlist?.description && <Text>{playlist.description}</Text>}
              <Text variant="caption" color="gray">
                {playlistMetaLine(t, playlist?.isPublic ?? false, items.length)}
              </Text>
            </View>
          }
          ListEmptyComponent={
            <EmptyState icon="videocam-outline" message={t('playlists.detail.empty')} />
          }
          renderItem={({ item }) => (
            <VideoCard
              item={item}
              isBusy={removal.busyKeys.includes(item.id)}
              onRemove={() => askToRemove(item)}
            />
          )}
        />
      )}
    </Screen>
  );
}

type CardProps = { item: PlaylistItem; isBusy: boolean; onRemove: () => void };

function VideoCard({ item, isBusy, onRemove }: CardProps) {
  const { t } = useTranslation();
  const category = [videoCategoryLabel(item.category), item.sourceTitle]
    .filter(Boolean)
    .join(' · ');
  const name = item.title || category;
  const duration = formatDuration(item.duration);
  return (
    <View>
      <PressableScale
        accessibilityRole="link"
        accessibilityLabel={duration ? `${name}, ${duration}` : name}
        onPress={() => openYoutubeVideo(item.youtubeKey)}
      >
        <VideoThumbnail
          uri={youtubeThumbUrl(item.thumbnailUrl, item.youtubeKey)}
          playSize={52}
          duration={duration}
        />
      </PressableScale>
      <View style={styles.footer}>
        <View style={styles.texts}>
          <Text variant="caption" color="gray" numberOfLines={1} style={styles.category}>
            {category}
          </Text>
          {!!item.title && (
            <Text size={14} weight="700" numberOfLines={2}>
              {item.title}
            </Text>
          )}
        </View>
        <IconButton
          icon="close-circle-outline"
          label={t('listDetail.actions.remove')}
          accessibilityHint={name}
          iconSize={22}
          color="gray"
          busy={isBusy}
          onPress={onRemove}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  cards: { gap: spacing.lg },
  summary: { gap: spacing.xs, paddingTop: spacing.sm },
  footer: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm, marginTop: spacing.sm },
  texts: { flex: 1, gap: 2 },
  category: { textTransform: 'capitalize' },
});

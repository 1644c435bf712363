import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { type FeaturedVideoRow, getTrailerHubVideos } from '@/catalog/featuredVideos';
import { markTrailersSeen } from '@/catalog/newTrailers';
import { getCurrentUserId } from '@/core/account/currentUser';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { logWarning } from '@/core/log';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { videoTitleParams } from '@/home/homeLinks';
import { useTranslation } from '@/i18n/useTranslation';
import { AddToPlaylistSheet } from '@/playlists/AddToPlaylistSheet';
import { type PlaylistVideoInput, playlistVideoInput } from '@/playlists/videoPlaylists';
import { DASHBOARD_CONFIG } from '@/tracking/dashboard/dashboardConfig';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { List } from '@/ui/list/List';
import { Rail } from '@/ui/list/Rail';
import { reconcileById } from '@/ui/list/reconcileById';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { FeaturedHero, VideoListItem } from './HubVideos';
import {
  passesFilter,
  TRAILER_FILTER_KEYS,
  type TrailerFilterKey,
  trailerFilterLabel,
} from './trailerLabels';

const TRAILER_HUB_PAGE_SIZE = 10;
const TRAILER_HUB_TTL_MS = 15 * MINUTE_MS;

/** Marks the trailers as seen once the user has stayed a moment. Returns the function that cancels it. */
function markSeenAfterStay(): () => void {
  let hasLeft = false;
  let timer: ReturnType<typeof setTimeout> | undefined;
  getCurrentUserId().then(
    (userId) => {
      if (!userId || hasLeft) return;
      timer = setTimeout(() => markTrailersSeen(userId), DASHBOARD_CONFIG.trailers.markSeenDelayMs);
    },
    (error) => logWarning('[TrailerHub] auth for mark-seen failed:', error),
  );
  return () => {
    hasLeft = true;
    clearTimeout(timer);
  };
}

/** All featured videos, with filters. A video opens its title, which plays it. */
export function TrailerHubScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [filterKey, setFilterKey] = useState<TrailerFilterKey>('all');
  const [visibleCount, setVisibleCount] = useState(TRAILER_HUB_PAGE_SIZE);
  const [sheetItem, setSheetItem] = useState<PlaylistVideoInput | null>(null);
  const load = useFocusLoad(() => getTrailerHubVideos(), {
    tag: '[TrailerHub] load failed:',
    gate: { ttlMs: TRAILER_HUB_TTL_MS, domains: ['trailers'] },
    merge: (shown, loaded) => reconcileById(shown, loaded),
  });
  useFocusEffect(markSeenAfterStay);

  const hero = load.data?.find((video) => video.featured);
  const filtered = load.data?.filter((video) => passesFilter(video, filterKey));

  function selectFilter(key: TrailerFilterKey) {
    if (key !== filterKey) setVisibleCount(TRAILER_HUB_PAGE_SIZE);
    setFilterKey(key);
  }

  function openTitle(video: FeaturedVideoRow) {
    const target = {
      screen: 'ShowDetail',
      params: videoTitleParams(video),
      initial: false,
    } as const;
    if (video.media_type === 'movie') navigation.navigate('Movies', target);
    else navigation.navigate('Library', target);
  }

  function offerToPlaylist(video: FeaturedVideoRow) {
    const source = { tmdbId: video.tmdb_id, mediaType: video.media_type, sourceTitle: null };
    setSheetItem(playlistVideoInput(video, source));
  }

  return (
    <Screen>
      <ScreenHeader title={t('trailers.title')} subtitle={t('trailers.subtitle')} />
      {load.isLoading || load.isRefreshing ? (
        <Spinner fill />
      ) : !filtered ? (
        <ErrorState message={t('trailers.loadError')} onRetry={load.reload} />
      ) : (
        <List
          data={filtered.slice(0, visibleCount)}
          onRefresh={load.refresh}
          contentContainerStyle={styles.rows}
          ListHeaderComponent={
            <View style={styles.header}>
              {hero && <FeaturedHero video={hero} onOpen={() => openTitle(hero)} />}
              <Rail
                role="tablist"
                aria-label={t('trailers.filterAria')}
                gap={spacing.sm}
                overhang={7}
                style={styles.chips}
              >
                {TRAILER_FILTER_KEYS.map((key) => (
                  <Chip
                    key={key}
                    accessibilityRole="tab"
                    label={trailerFilterLabel(t, key)}
                    selected={key === filterKey}
                    onPress={() => selectFilter(key)}
                  />
                ))}
              </Rail>
              <Text variant="section" heading={2}>
                {t('trailers.latest')}
              </Text>
            </View>
          }
          ListEmptyComponent={<EmptyState message={t('trailers.emptyFilter')} />}
          ListFooterComponent={
            filtered.length > visibleCount ? (
              <Button
                variant="secondary"
                pill
                icon="chevron-down"
                label={t('trailers.loadMore')}
                onPress={() => setVisibleCount(visibleCount + TRAILER_HUB_PAGE_SIZE)}
              />
            ) : null
          }
          renderItem={({ item }) => (
            <VideoListItem
              video={item}
              onOpen={() => openTitle(item)}
              onAdd={() => offerToPlaylist(item)}
            />
          )}
        />
      )}
      <AddToPlaylistSheet
        visible={!!sheetItem}
        item={sheetItem}
        onClose={() => setSheetItem(null)}
      />
    </Screen>
  );
}

const styles = StyleSheet.create({
  rows: { gap: spacing.md },
  header: { gap: spacing.lg, paddingTop: spacing.sm },
  chips: { marginHorizontal: -spacing.lg },
});

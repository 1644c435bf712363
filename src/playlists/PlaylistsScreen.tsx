import { useNavigation } from '@react-navigation/native';
import { StyleSheet } from 'react-native';

import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { useTranslation } from '@/i18n/useTranslation';
import { OptionRow } from '@/ui/controls/OptionRow';
import { List } from '@/ui/list/List';
import { reconcileById } from '@/ui/list/reconcileById';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { PlaylistCover } from './PlaylistCover';
import { playlistMetaLine } from './playlistMetaLine';
import { getVideoPlaylists, type PlaylistSummary } from './videoPlaylists';

async function loadEmptyLast(): Promise<PlaylistSummary[]> {
  const playlists = unwrap(await getVideoPlaylists());
  return playlists.sort((one, other) => Number(!one.itemCount) - Number(!other.itemCount));
}

/** The member's video playlists. */
export function PlaylistsScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const { data, error, isLoading, isRefreshing, refresh, reload } = useFocusLoad(loadEmptyLast, {
    tag: '[playlists] load failed:',
    gate: { ttlMs: 15 * MINUTE_MS, domains: ['video_playlists'] },
    followsWrites: true,
    merge: (shown, loaded) => reconcileById(shown, loaded),
  });

  return (
    <Screen>
      <ScreenHeader title={t('playlists.title')} centered />
      {error && <ErrorState inline={!!data} message={error} onRetry={reload} />}
      {isLoading ? (
        <SkeletonStack
          count={3}
          renderItem={() => <Skeleton height={64} borderRadius={radius.md} />}
          style={styles.skeleton}
        />
      ) : (
        <List
          data={data}
          refreshing={isRefreshing}
          onRefresh={refresh}
          contentContainerStyle={styles.rows}
          ListEmptyComponent={
            data && (
              <EmptyState
                icon="videocam-outline"
                title={t('playlists.emptyTitle')}
                message={t('playlists.empty')}
              />
            )
          }
          renderItem={({ item }) => (
            <OptionRow
              label={item.title}
              caption={playlistMetaLine(t, item.isPublic, item.itemCount)}
              leading={<PlaylistCover uri={item.coverThumbUrls[0]} size={56} />}
              chevron
              onPress={() => navigation.navigate('PlaylistDetail', { playlistId: item.id })}
              style={styles.row}
              labelStyle={styles.title}
              labelLines={1}
            />
          )}
        />
      )}
    </Screen>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    skeleton: { paddingHorizontal: spacing.lg, paddingTop: spacing.sm },
    rows: { gap: spacing.md, paddingTop: spacing.sm },
    row: { paddingVertical: 10, borderColor: colors.border, backgroundColor: colors.card },
    title: { fontWeight: '700' },
  });

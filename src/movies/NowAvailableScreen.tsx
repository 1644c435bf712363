import { StyleSheet, View } from 'react-native';

import { epCode } from '@/catalog/episodeKeys';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useTranslation } from '@/i18n/useTranslation';
import {
  fetchNowAvailableItems,
  mergeNowAvailable,
  type NowAvailableItem,
} from '@/tracking/dashboard/dashboard';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { Icon } from '@/ui/Icon';
import { List } from '@/ui/list/List';
import { CrossFade } from '@/ui/motion/CrossFade';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { ShowRowSkeleton } from '@/ui/skeleton/ShowRowSkeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { Badge } from './cards/cardParts';
import { TitleRow } from './cards/TitleRow';

/** Premieres and releases from the user's library that have just arrived. No screen opens it. */
export function NowAvailableScreen() {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const seen = useStaggerSeen();
  const { data, error, isLoading, isRefreshing, refresh, setData } = useFocusLoad(
    ({ isRefresh }) => fetchNowAvailableItems({ maxAgeMs: isRefresh ? 0 : undefined }),
    { tag: '[homeDashboard] now available failed:' },
  );
  useLibraryChanges((change) => setData((items) => mergeNowAvailable(items, change)));
  return (
    <Screen>
      <ScreenHeader centered title={t('nowAvailable.title')} />
      <CrossFade
        loading={isLoading}
        skeleton={
          <SkeletonStack gap={0} renderItem={() => <ShowRowSkeleton />} style={styles.skeleton} />
        }
        style={styles.content}
      >
        <List
          data={data}
          keyExtractor={(item) => item.key}
          renderItem={({ item, index }) => (
            <StaggerItem id={item.key} index={index} seen={seen} style={styles.row}>
              <AvailableRow item={item} />
            </StaggerItem>
          )}
          ListEmptyComponent={
            error === null ? (
              <EmptyState
                icon="hourglass-outline"
                title={t('nowAvailable.emptyTitle')}
                message={t('nowAvailable.emptySub')}
              />
            ) : (
              <ErrorState message={t('common.requestFailed')} onRetry={refresh} />
            )
          }
          refreshing={isRefreshing}
          onRefresh={refresh}
        />
      </CrossFade>
    </Screen>
  );
}

function AvailableRow({ item }: { item: NowAvailableItem }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const isFilm = item.media_type === 'movie';
  const episode = epCode(item.season, item.episode) ?? t('nowAvailable.newSeason');
  // The pill does what the row does, so it is part of the row's button.
  const watchNow = (
    <View style={styles.pill}>
      <Icon name="play" size={12} color="onPrimary" />
      <Text size={12} weight="800" color="onPrimary">
        {t('nowAvailable.watchNow')}
      </Text>
    </View>
  );
  return (
    <TitleRow item={item} subtitle={isFilm ? t('nowAvailable.movie') : episode} trailing={watchNow}>
      <Badge label={item.badge} tone={isFilm ? 'primary' : 'accent'} />
    </TitleRow>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    content: { flex: 1, paddingTop: spacing.sm },
    skeleton: { paddingHorizontal: spacing.lg },
    row: { marginBottom: 10 },
    pill: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.xs,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.sm,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
  });

import { View, StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { layout } from '@/together/layout';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { ScrollPage } from '@/ui/list/List';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { ErrorState } from '@/ui/states/ErrorState';
import { radius, spacing } from '@/ui/theme/theme';

import { DiscoverGroups } from './DiscoverGroups';
import { MyGroups } from './MyGroups';
import { useGroupsHome } from './useGroupsHome';

/** The groups segment of the Together tab. */
export function GroupsHome() {
  const { t } = useTranslation();
  const { load, mode, chooseMode, join, openDiscoverGroup } = useGroupsHome();
  const { myGroups, featured, popular } = load.data;
  const isShown = mode === 'mine' ? !!myGroups : !!(featured || popular);
  const failure = {
    message: load.error || t('together.errors.loadFailed'),
    retryLabel: t('together.actions.retry'),
    onRetry: load.reload,
  };

  function renderBody() {
    if (!isShown && load.isLoading) {
      return (
        <View style={layout.stack}>
          {[180, 64, 64].map((height, index) => (
            <Skeleton key={index} height={height} borderRadius={radius.lg} />
          ))}
        </View>
      );
    }
    if (!isShown) return <ErrorState title={t('together.errors.generic')} {...failure} />;
    return mode === 'mine' ? (
      <MyGroups groups={myGroups ?? []} />
    ) : (
      <DiscoverGroups
        featured={featured}
        popular={popular}
        failure={failure}
        joiningIds={join.busyKeys}
        onOpen={openDiscoverGroup}
        onJoin={join.run}
      />
    );
  }

  return (
    <ScrollPage
      tab="Together"
      refreshing={load.isRefreshing}
      onRefresh={load.refresh}
      contentContainerStyle={styles.page}
    >
      <SegmentedBar
        variant="capsule"
        label={t('together.sections.yourGroups')}
        segments={[
          { key: 'mine', label: t('together.groupsTabs.mine') },
          { key: 'discover', label: t('together.groupsTabs.discover') },
        ]}
        value={mode}
        onChange={chooseMode}
      />
      {isShown && load.error !== null && (
        <ErrorState inline {...failure} style={styles.staleNote} />
      )}
      {renderBody()}
    </ScrollPage>
  );
}

const styles = StyleSheet.create({
  page: { gap: spacing.lg },
  staleNote: { paddingHorizontal: 0, paddingBottom: 0 },
});

import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { JustReleasedTab } from '@/explore/JustReleasedTab';
import { openUpNextEpisode } from '@/tracking/openUpNextEpisode';
import { withEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { FeedbackToast } from '@/ui/FeedbackToast';
import { useScreenTopInset } from '@/ui/insets';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useStaggerSeen } from '@/ui/useStaggerEntrance';
import { useStyles } from '@/ui/useStyles';

import { ArrangeBySheet } from './arrange/ArrangeBySheet';
import { ShowCatalogFilterSheet } from './categories/ShowCatalogFilterSheet';
import { useClassifyEnrichment } from './categories/useClassifyEnrichment';
import { LibraryHeader } from './LibraryHeader';
import { useAirRefresh } from './refresh/useAirRefresh';
import { CategoryRow } from './segments/ArrangeRow';
import { ListedSegment } from './segments/ListedSegment';
import { SegmentBar } from './segments/SegmentBar';
import type { RowActions } from './segments/SegmentItem';
import { useInitialSegment } from './segments/useInitialSegment';
import { useSegmentControls } from './segments/useSegmentControls';
import { useLibraryArrangement } from './useLibraryArrangement';
import { usePlaybackMap } from './usePlaybackMap';
import { useQuickCheck } from './useQuickCheck';
import { useWatchlist } from './useWatchlist';

/** The Library tab: every series of the signed-in member, in eight segments. */
export function WatchlistScreen() {
  const styles = useStyles(getStyles);
  const paddingTop = useScreenTopInset();
  const navigation = useNavigation();
  const [toast, setToast] = useState('');

  const library = useWatchlist();
  const { rows, setRows } = library;
  const isChecking = useAirRefresh(rows, setRows);
  useClassifyEnrichment(rows, setRows);
  const { busyId, quickCheck } = useQuickCheck(setRows, setToast);
  const sessions = usePlaybackMap();

  const controls = useSegmentControls();
  const { segment, selectSegment } = controls;
  useInitialSegment(selectSegment);
  const arrangement = useLibraryArrangement();
  const { order, filter, openSheet, closeSheet } = arrangement;

  const seenCards = useStaggerSeen();
  const seenCompleted = useStaggerSeen();
  const seenOthers = useStaggerSeen();
  const seen = { continue: seenCards, completed: seenCompleted }[segment as string] ?? seenOthers;

  const actions: RowActions = {
    openShow: (row) => navigation.navigate('ShowDetail', { item: row }),
    openEpisode: (row) => void openUpNextEpisode(navigation, withEffectiveUpNext(row)),
    quickCheck,
    busyId,
    sessions,
    onTicked: library.reload,
  };

  return (
    <View style={[styles.screen, { paddingTop }]}>
      <LibraryHeader controls={controls} />
      <SegmentBar active={segment} onSelect={selectSegment} />
      {segment === 'new' ? (
        <>
          <View style={styles.category}>
            <CategoryRow arrangement={arrangement} />
          </View>
          <JustReleasedTab navigation={navigation} category={filter.category} />
        </>
      ) : (
        <ListedSegment
          segment={segment}
          library={library}
          controls={controls}
          arrangement={arrangement}
          actions={actions}
          seen={seen}
          isChecking={isChecking}
        />
      )}
      <ArrangeBySheet
        visible={openSheet === 'arrange'}
        activeKey={order.key}
        activeDir={order.dir}
        onSelect={(key) => {
          order.select(key);
          closeSheet();
        }}
        onToggleDirection={order.toggleDirection}
        onClose={closeSheet}
      />
      <ShowCatalogFilterSheet
        visible={openSheet === 'category'}
        options={filter.options}
        activeCategory={filter.category}
        onSelect={filter.choose}
        onClose={closeSheet}
      />
      {toast !== '' && <FeedbackToast message={toast} onHide={() => setToast('')} />}
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    screen: { flex: 1, backgroundColor: colors.bg },
    category: { paddingHorizontal: spacing.lg, paddingTop: spacing.xs },
  });

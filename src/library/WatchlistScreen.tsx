import { useNavigation } from '@react-navigation/native';
import { StyleSheet, View } from 'react-native';

import { type SegmentParams, useInitialSegment } from '@/core/hooks/useInitialSegment';
import { JustReleasedTab } from '@/explore/premieres/JustReleasedTab';
import { useQuickFeedback } from '@/feedback/quick/QuickFeedbackProvider';
import { useTranslation } from '@/i18n/useTranslation';
import { useSessionsOnFocus } from '@/playback/liveSessions';
import { useAskAiAccess } from '@/taste/ask/useAskAiAccess';
import { withEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { useEpisodeQuickCheck } from '@/tracking/ticks/useEpisodeQuickCheck';
import { ArrangeBySheet } from '@/ui/arrange/ArrangeBySheet';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { Screen } from '@/ui/screen/Screen';
import { useToast } from '@/ui/states/useToast';
import { spacing } from '@/ui/theme/theme';

import { ARRANGE_OPTIONS } from './arrange/arrangeOptions';
import { ShowCatalogFilterSheet } from './categories/ShowCatalogFilterSheet';
import { useClassifyEnrichment } from './categories/useClassifyEnrichment';
import { LibraryHeader } from './LibraryHeader';
import { openUpNextEpisode } from './openUpNextEpisode';
import { CategoryRow } from './segments/ArrangeRow';
import { ListedSegment } from './segments/ListedSegment';
import type { RowActions } from './segments/SegmentItem';
import { getWatchlistSegments, SHOW_SEGMENT_KEYS } from './segments/segments';
import { useSegmentControls } from './segments/useSegmentControls';
import { useLibraryArrangement } from './useLibraryArrangement';
import { useWatchlist } from './useWatchlist';

declare global {
  interface RouteParams {
    WatchlistHome: SegmentParams;
  }
}

/** The Library tab: every series of the signed-in member, in eight segments. */
export function WatchlistScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { toast, showToast } = useToast();

  const library = useWatchlist();
  const { rows, setRows } = library;
  useClassifyEnrichment(rows, setRows);
  const { busyId, quickCheck } = useEpisodeQuickCheck(rows, setRows, showToast, useQuickFeedback());
  useSessionsOnFocus();
  const askAi = useAskAiAccess();

  const controls = useSegmentControls();
  const { segment, selectSegment } = controls;
  useInitialSegment(SHOW_SEGMENT_KEYS, selectSegment);
  const arrangement = useLibraryArrangement();
  const { order, filter, openSheet, closeSheet } = arrangement;

  const seenCards = useStaggerSeen();
  const seenCompleted = useStaggerSeen();
  const seenOthers = useStaggerSeen();
  const seen = { continue: seenCards, completed: seenCompleted }[segment as string] ?? seenOthers;

  const actions: RowActions = {
    openShow: (row) => navigation.navigate('ShowDetail', { item: row }),
    openEpisode: (row) => openUpNextEpisode(navigation, withEffectiveUpNext(row)),
    quickCheck,
    askAi,
    onTicked: library.reloadChanged,
  };

  return (
    <Screen>
      <LibraryHeader controls={controls} />
      <View style={styles.segments}>
        <SegmentedBar
          label={t('watchlist.aria.shows')}
          segments={getWatchlistSegments(t).map(({ key, label }) => ({ key, label }))}
          value={segment}
          onChange={selectSegment}
        />
      </View>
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
          busyId={busyId}
          seen={seen}
        />
      )}
      <ArrangeBySheet
        visible={openSheet === 'arrange'}
        options={ARRANGE_OPTIONS}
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
      {toast}
    </Screen>
  );
}

const styles = StyleSheet.create({
  segments: { paddingBottom: spacing.sm },
  category: { paddingHorizontal: spacing.lg, paddingTop: spacing.xs },
});

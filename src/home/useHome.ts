import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef } from 'react';

import { getHomeFeaturedVideos } from '@/catalog/featuredVideos';
import { scheduleAfterUi } from '@/core/async/deferredWork';
import { useStableHandler } from '@/core/hooks/useStableHandler';
import type { GateOptions } from '@/core/loading/freshness';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';
import { navigationRef } from '@/core/navigation';
import { isExpired } from '@/core/values/calendarDay';
import { useQuickFeedback } from '@/feedback/quick/QuickFeedbackProvider';
import {
  type ActivityGroup,
  makeLocalActivity,
  prependActivity,
} from '@/gamification/activity/activityGroups';
import { getActiveGoal } from '@/goals/activeGoal';
import { goalProgress } from '@/goals/goalProgress';
import { useAskAiAccess } from '@/taste/ask/useAskAiAccess';
import { type HomeTasteState, loadHomeTasteState } from '@/taste/homeTaste';
import { selectActiveWatching } from '@/tracking/continue/selection';
import { readReleaseCounts, type ReleaseCounts } from '@/tracking/dashboard/dashboard';
import type { LibraryPatch, LibraryTvRow } from '@/tracking/libraryRow';
import { libraryFilms, librarySeries } from '@/tracking/libraryStore';
import { checkDueSeries } from '@/tracking/refresh/dueSeries';
import { useSeriesChecks } from '@/tracking/refresh/useSeriesChecks';
import { optimisticTick } from '@/tracking/ticks/optimisticTick';
import { useEpisodeQuickCheck } from '@/tracking/ticks/useEpisodeQuickCheck';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { reconcileById } from '@/ui/list/reconcileById';
import { animateListChange } from '@/ui/motion/motion';
import type { ShowToast } from '@/ui/states/useToast';
import { syncWidgets } from '@/widget/syncWidgets';

import {
  fetchHomeData,
  type HomeData,
  MAX_ACTIVITY,
  mergeHomeData,
  readHomeActivity,
  readRecentlyReleased,
  withLibraryChange,
  withRefreshedSeries,
} from './homeData';

const TTL_MS = 30_000;
/** A library read longer ago is compared with the backend again, also on the return from a prompt. */
const AFTER_TICK_MAX_AGE_MS = 600_000;
const LIBRARY_GATE: GateOptions = {
  ttlMs: TTL_MS,
  domains: ['watchlist', 'watchLog'],
  readAt: librarySeries.readAt,
};

const syncWidgetsLater = () => scheduleAfterUi(() => syncWidgets({ rebuild: false }));

async function loadGoal(reconcile: boolean) {
  const goal = await getActiveGoal({ reconcile });
  return { pct: goalProgress(goal).pct, hasGoal: goal !== null };
}

function predictTick(row: LibraryTvRow): LibraryPatch {
  const behind = row.behind_count ?? 0;
  return { ...optimisticTick(row), ...(behind > 0 && { behind_count: behind - 1 }) };
}

/** Home after a stored tick, which `useEpisodeQuickCheck` has merged into the rows already. */
function withTick(shown: HomeData, ticked: LibraryTvRow, updated: LibraryPatch): HomeData {
  const rows = shown.continueRows;
  const isShown = rows.some(({ id }) => id === ticked.id);
  return {
    ...shown,
    continueRows: selectActiveWatching(isShown ? rows : [{ ...ticked, ...updated }, ...rows]),
  };
}

/** The activity after the same tick. */
function withTickEntry(groups: ActivityGroup[], ticked: LibraryTvRow): ActivityGroup[] {
  const type = ticked.status === 'rewatching' ? 'rewatched_episode' : 'watched_episode';
  const entry = makeLocalActivity(type, ticked, {
    season: ticked.up_next_season,
    episode: ticked.up_next_episode,
    episode_name: ticked.up_next_episode_name,
  });
  return prependActivity(groups, entry).slice(0, MAX_ACTIVITY);
}

/** Home's data and its one-tap tick. Each part loads and fails by itself. */
export function useHome(showToast: ShowToast) {
  // A tick's feedback prompt is a route. The return from it reads only what a tick can have
  // changed; the gate still counts from the last full read.
  const isBehindPrompt = useRef(false);
  useFocusEffect(
    useCallback(() => {
      if (isExpired(librarySeries.readAt(), AFTER_TICK_MAX_AGE_MS)) isBehindPrompt.current = false;
      return () => {
        isBehindPrompt.current = navigationRef.getCurrentRoute()?.name === 'QuickFeedback';
      };
    }, []),
  );

  const main = useFocusLoad(() => fetchHomeData(TTL_MS, { afterTick: isBehindPrompt.current }), {
    tag: '[Home] load failed:',
    gate: LIBRARY_GATE,
    merge: mergeHomeData,
  });
  // A tick releases nothing, so the load after one does not count.
  const afterFullLoad = {
    enabled: !!main.data,
    key: main.data?.fullyLoadedAt,
    keepPrevious: true,
  };
  const recent = useLoad(readRecentlyReleased, {
    ...afterFullLoad,
    tag: '[Home] recently released failed:',
  });
  // After the first render of each load, the catalogue completes the rails.
  useLoad(checkDueSeries, {
    ...afterFullLoad,
    onLoad(hasRefreshed) {
      if (hasRefreshed) syncWidgetsLater();
    },
  });
  const { isCheckingFirst } = useSeriesChecks(() => {
    main.setData(withRefreshedSeries);
    void recent.reload();
  });
  const counts = useFocusLoad<ReleaseCounts>(
    ({ readParts }, getShown) =>
      (isBehindPrompt.current && getShown()) || readParts(readReleaseCounts()),
    { tag: '[Home] counts failed:', gate: { ttlMs: TTL_MS, domains: ['trailers'] } },
  );
  const activity = useFocusLoad(() => readHomeActivity(isBehindPrompt.current), {
    tag: '[Home] activity failed:',
    gate: { ttlMs: TTL_MS, domains: ['watchlist', 'watchLog', 'lists'] },
  });
  const videos = useFocusLoad(() => getHomeFeaturedVideos(10), {
    tag: '[Home] featured videos failed:',
    gate: { ttlMs: TTL_MS, domains: ['trailers'] },
  });
  // The return from the prompt needs no recount: the tick has refreshed the goal.
  const goal = useFocusLoad(({ isRefresh }) => loadGoal(isRefresh || !isBehindPrompt.current), {
    tag: '[Home] goal failed:',
    gate: { ttlMs: TTL_MS, domains: ['goals', 'watchLog'] },
    initial: { pct: 0, hasGoal: false },
  });
  const taste = useFocusLoad<HomeTasteState | null>(
    async (_, getShown) => {
      const shown = isBehindPrompt.current ? getShown() : undefined;
      return shown === undefined ? loadHomeTasteState() : shown;
    },
    { tag: '[Home] taste card failed:' },
  );
  const askAi = useAskAiAccess();
  useFocusEffect(syncWidgetsLater);
  // Must follow the loads above, which start on the same focus.
  useFocusEffect(
    useCallback(() => {
      isBehindPrompt.current = false;
    }, []),
  );

  function setContinueRows(change: (rows: LibraryTvRow[]) => LibraryTvRow[]): void {
    main.setData((shown) => ({
      ...shown,
      continueRows: reconcileById(shown.continueRows, change(shown.continueRows)),
    }));
  }

  const { busyId, quickCheck, isTicking } = useEpisodeQuickCheck(
    main.data?.continueRows ?? [],
    setContinueRows,
    showToast,
    useQuickFeedback(),
    {
      tag: '[Home] quickCheck failed:',
      predict: predictTick,
      onStored(ticked, updated) {
        if (!selectActiveWatching([{ ...ticked, ...updated }]).length) animateListChange();
        main.setData((shown) => withTick(shown, ticked, updated));
        activity.setData((groups) => withTickEntry(groups, ticked));
        // The tick starts a recount, which this shares.
        void goal.refresh();
        scheduleAfterUi(() => syncWidgets({ rebuild: true }));
      },
    },
  );
  useLibraryChanges((change) => {
    const written = change.written?.filter(({ id }) => !isTicking(id));
    main.setData((shown) => withLibraryChange(shown, { ...change, written }));
    const isRemoved = ({ key }: { key: string }) =>
      change.removedIds?.some((id) => key.endsWith(id)) === true;
    recent.setData((items) =>
      items.some(isRemoved) ? items.filter((item) => !isRemoved(item)) : items,
    );
  });

  return {
    main,
    /** Without the rest of what fills the first screen, the cards would jump. */
    isLoading: main.isLoading || counts.isLoading || activity.isLoading,
    counts: counts.data,
    activity,
    /** After a week away, the stored episodes are all out, and only the catalogue knows the next. */
    isUpNextLoading: isCheckingFirst,
    recent,
    videos,
    goal: goal.data,
    taste: taste.data,
    askAi,
    busyId,
    quickCheck,
    /** Pull to refresh and retry. */
    refresh() {
      librarySeries.invalidate();
      libraryFilms.invalidate();
      void main.refresh();
      for (const part of [counts, activity, videos, goal, taste]) void part.reload();
    },
    /** After a timed viewing has ticked its episode. */
    reloadAfterPlayback: useStableHandler(() => {
      for (const part of [main, activity, goal]) void part.reload();
      scheduleAfterUi(() => syncWidgets({ rebuild: true }));
    }),
    clearTrailerCount() {
      counts.setData((shown) => ({ ...shown, trailerCount: 0 }));
    },
  };
}

export type Home = ReturnType<typeof useHome>;

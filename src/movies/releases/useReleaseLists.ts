import { useEffect, useEffectEvent, useRef, useState } from 'react';

import {
  type BoxOfficeEntry,
  type BoxOfficeHeroStats,
  type BoxOfficePeriod,
  getBoxOfficeHeroStats,
  getBoxOfficePeriods,
  getBoxOfficeWeek,
  hydrateMovies,
} from '@/catalog/releases/boxOffice';
import { getDigitalReleases, getTrendingDigitalReleases } from '@/catalog/releases/digitalReleases';
import {
  getTheatricalReleases,
  hydrateTheatricalPopularity,
  type TheatricalReleaseRow,
} from '@/catalog/releases/theatricalReleases';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import type { Load } from '@/core/loading/useLoad';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { useSearchText } from '@/movies/useSearchText';
import { changeOfType } from '@/tracking/libraryChanges';
import { libraryFilms } from '@/tracking/libraryStore';
import { refreshTrackedKeys } from '@/tracking/trackedTitles';
import { fetchUpcomingMovies } from '@/tracking/upcoming/upcoming';
import { mergeUpcoming } from '@/tracking/upcoming/upNextItems';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { reconcileById } from '@/ui/list/reconcileById';

import { type ArrangeKey, listTheatricalMonths } from './theatricalArrange';
import { RELEASES_TTL_MS } from './useReleaseActions';

const UPCOMING_MOVIES_PAGE_SIZE = 30;
const MAX_BOX_OFFICE_PERIODS = 400;

const gate = { ttlMs: RELEASES_TTL_MS };

/** The user's films with a release still to come. */
export function useUpcomingFilms(ttlMs: number, isActive = true) {
  const pages = usePagedFocusLoad(
    ({ offset, isRefresh }) =>
      fetchUpcomingMovies({
        limit: UPCOMING_MOVIES_PAGE_SIZE,
        offset,
        maxAgeMs: isRefresh ? 0 : ttlMs,
      }),
    {
      tag: '[Movies] upcoming load failed:',
      isActive,
      gate: { ttlMs, domains: ['watchlist'], readAt: libraryFilms.readAt },
      idOf: (item) => item.key,
      merge: (shown, loaded) => reconcileById(shown, loaded, 'key'),
    },
  );
  useLibraryChanges((change) =>
    pages.setItems((items) => mergeUpcoming(items, changeOfType(change, 'movie'))),
  );
  return pages;
}

export function useDigital(isActive: boolean) {
  const search = useSearchText();
  const pages = usePagedFocusLoad(({ offset }) => getDigitalReleases({ offset }), {
    tag: '[Movies] digital load failed:',
    isActive,
    gate,
    idOf: (release) => release.id,
    merge: (shown, loaded) => reconcileById(shown, loaded),
  });
  const trending = useFocusLoad(() => getTrendingDigitalReleases(), {
    tag: '[Movies] digital trending load failed:',
    isActive,
  });
  return {
    search,
    pages,
    trending,
    refresh() {
      refreshTrackedKeys();
      void pages.refresh();
      void trending.reload();
    },
  };
}

type Chart = {
  periods: BoxOfficePeriod[];
  /** The week of the rows. */
  period?: BoxOfficePeriod;
  rows: BoxOfficeEntry[];
  stats: BoxOfficeHeroStats | null;
};

export const isSamePeriod = (one?: BoxOfficePeriod, other?: BoxOfficePeriod) =>
  one?.year === other?.year && one?.week === other?.week;

/** Without a chosen week, the newest. The week before is the next one listed, also across years. */
async function loadBoxOffice(chosen: BoxOfficePeriod | null): Promise<Chart> {
  const periods = await getBoxOfficePeriods(MAX_BOX_OFFICE_PERIODS);
  const period = chosen ?? periods[0];
  if (!period) return { periods, rows: [], stats: null };
  const index = periods.findIndex((listed) => isSamePeriod(listed, period));
  const [rows, stats] = await Promise.all([
    getBoxOfficeWeek(period),
    getBoxOfficeHeroStats(period, (index >= 0 && periods[index + 1]) || null),
  ]);
  return { periods, period, rows, stats };
}

export function useBoxOffice(isActive: boolean) {
  const [chosen, setChosen] = useState<BoxOfficePeriod | null>(null);
  const [openList, setOpenList] = useState<'year' | 'week' | null>(null);
  const { data, error, isLoading, isRefreshing, refresh, setData }: Load<Chart> = useFocusLoad(
    () => loadBoxOffice(chosen),
    {
      tag: '[Movies] box office load failed:',
      isActive,
      gate,
      key: chosen,
      keepPrevious: true,
      onLoad: ({ rows: stored }) => {
        void hydrateMovies(stored).then((completed) =>
          setData((chart) => (chart.rows === stored ? { ...chart, rows: completed } : chart)),
        );
      },
    },
  );
  const { periods = [] } = data ?? {};
  const period = chosen ?? periods[0];
  // The chart of the last week stays while another loads, but not once that has failed.
  const isOther = error !== null && !isSamePeriod(period, data?.period);
  const { rows = [], stats = null } = (!isOther && data) || {};
  return {
    periods,
    period,
    rows,
    stats,
    error,
    isLoading,
    /** Also while another week loads behind the rows of the last one. */
    isRefreshing: isRefreshing || (isLoading && data !== undefined),
    refresh,
    openList,
    toggleList: (list: 'year' | 'week') => setOpenList(openList === list ? null : list),
    choose(wanted: BoxOfficePeriod) {
      if (!isSamePeriod(wanted, period)) setChosen(wanted);
      setOpenList(null);
    },
    showPoster(tmdbId: number, poster_path: string) {
      setData((chart) => ({
        ...chart,
        rows: chart.rows.map((row) =>
          row.tmdb_id === tmdbId && row.movies
            ? { ...row, movies: { ...row.movies, poster_path } }
            : row,
        ),
      }));
    },
  };
}

/** Looks up the popularity of each new release that lacks one. */
function usePopularityFill(
  rows: TheatricalReleaseRow[],
  onFilled: (filled: TheatricalReleaseRow[]) => void,
) {
  const asked = useRef(new WeakSet<TheatricalReleaseRow>());
  const apply = useEffectEvent(onFilled);
  useEffect(() => {
    const page = rows.filter((row) => !asked.current.has(row));
    for (const row of page) asked.current.add(row);
    void hydrateTheatricalPopularity(page).then((filled) => filled !== page && apply(filled));
  }, [rows]);
}

export function useTheatrical(isActive: boolean) {
  const search = useSearchText();
  const [arrangeKey, setArrangeKey] = useState<ArrangeKey>('soonest');
  const [monthKey, setMonthKey] = useState<string | null>(null);
  const [isPanelOpen, setPanelOpen] = useState(false);
  const pages = usePagedFocusLoad(({ offset }) => getTheatricalReleases({ offset }), {
    tag: '[Movies] theatrical releases load failed:',
    isActive,
    gate,
    idOf: (release) => release.id,
    merge: (shown, loaded) => reconcileById(shown, loaded),
  });
  usePopularityFill(pages.items, (filled) =>
    pages.setItems((rows) => rows.map((row) => filled.find(({ id }) => id === row.id) ?? row)),
  );

  const months = listTheatricalMonths(pages.items);
  const month = months.find(({ key }) => key === monthKey);
  // Pull to refresh can drop the pages that held the chosen month.
  if (monthKey && !month) setMonthKey(null);
  return {
    search,
    pages,
    arrangeKey,
    setArrangeKey,
    months,
    month,
    toggleMonth: (key: string | null) => setMonthKey(key === monthKey ? null : key),
    isPanelOpen,
    togglePanel: () => setPanelOpen(!isPanelOpen),
  };
}

export type Digital = ReturnType<typeof useDigital>;
export type BoxOffice = ReturnType<typeof useBoxOffice>;
export type Theatrical = ReturnType<typeof useTheatrical>;

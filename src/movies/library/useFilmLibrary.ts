import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { MINUTE_MS } from '@/core/calendarDay';
import { getEpoch } from '@/core/epochs';
import { logWarning } from '@/core/log';
import { useFocusLoad } from '@/core/useFocusLoad';
import { usePagedFocusLoad } from '@/core/usePagedLoad';
import { isLibrarySegment, type LibrarySegmentKey, type MovieSegmentKey } from '@/movies/segments';
import { useSearchText } from '@/movies/useSearchText';
import { useAskAiAccess } from '@/taste/ask/useAskAiAccess';
import { usePlaybackMap } from '@/tracking/playback/usePlaybackMap';
import { reconcileById } from '@/ui/reconcileById';

import {
  backfillMovieWatchlistMetadata,
  fetchHeroStats,
  loadLibraryPage,
  LIBRARY_PAGE_SIZE,
  type LibraryMovieRow,
  MAX_BACKFILL_IDS,
  type MovieSortOption,
  sortOptionsOf,
} from './filmQueries';

const LIBRARY_TTL_MS = 10 * MINUTE_MS;
const HERO_TTL_MS = 5 * MINUTE_MS;

type RowPatch = Pick<LibraryMovieRow, 'id'> & Partial<LibraryMovieRow>;

const NO_CHOICES = {
  sortKey: null as MovieSortOption['key'] | null,
  decade: null as number | null,
  genre: null as string | null,
  isSortOpen: false,
  isFilterOpen: false,
};

function useLibraryFilters(segment: LibrarySegmentKey) {
  const search = useSearchText();
  const [choices, setChoices] = useState(NO_CHOICES);
  const sorts = sortOptionsOf(segment);
  return {
    ...choices,
    search,
    sorts,
    sort: sorts.find(({ key }) => key === choices.sortKey) ?? sorts[0],
    change: (patch: Partial<typeof NO_CHOICES>) => setChoices({ ...choices, ...patch }),
    reset() {
      setChoices(NO_CHOICES);
      search.reset();
    },
  };
}

/** The figures with the library's epoch at the start of their read: they hold all writes up to it. */
async function loadHeroStats() {
  const epoch = getEpoch('watchlist');
  return { ...(await fetchHeroStats()), epoch };
}

/** Fills in missing runtimes and genres. A row is asked about once, unless the request fails. */
function useMetadataBackfill(rows: LibraryMovieRow[], onFilled: (updates: RowPatch[]) => void) {
  const askedIds = useRef(new Set<string>());
  const apply = useEffectEvent(onFilled);
  useEffect(() => {
    const asked = askedIds.current;
    const lacking = rows
      .filter((row) => !(row.runtime && row.genres) && !asked.has(row.id))
      .slice(0, MAX_BACKFILL_IDS);
    for (const { id } of lacking) asked.add(id);
    backfillMovieWatchlistMetadata(lacking.map((row) => row.tmdb_id)).then(
      ({ updates }) => updates.length > 0 && apply(updates),
      (error) => {
        logWarning('[Movies] metadata backfill failed:', error);
        for (const { id } of lacking) asked.delete(id);
      },
    );
  }, [rows]);
}

/** The list, filters and watchlist figures of the segments that show the user's own films. */
export function useFilmLibrary(shownSegment: MovieSegmentKey) {
  const isShown = isLibrarySegment(shownSegment);
  const segment = isShown ? shownSegment : 'all';
  const filters = useLibraryFilters(segment);
  const { search, genre, decade, sort } = filters;
  const libraryLoadKey = [shownSegment, search.query, genre, decade, sort.key].join('::');

  // A new segment starts behind the placeholder; a new filter keeps the rows until others arrive.
  const [visit, setVisit] = useState({ segment: shownSegment, isSettled: false });
  if (visit.segment !== shownSegment) setVisit({ segment: shownSegment, isSettled: false });
  const isSettled = visit.segment === shownSegment && visit.isSettled;
  const settle = () => setVisit({ segment: shownSegment, isSettled: true });

  const pages = usePagedFocusLoad(
    ({ offset }) => loadLibraryPage({ segment, query: search.query, genre, decade, sort }, offset),
    {
      tag: '[Movies] load failed:',
      key: libraryLoadKey,
      enabled: isShown,
      keepPrevious: isSettled,
      gate: { ttlMs: LIBRARY_TTL_MS, domains: ['watchlist'] },
      idOf: (row) => row.id,
      pageSize: LIBRARY_PAGE_SIZE,
      merge: (shown, loaded) => reconcileById(shown, loaded),
      onLoad: settle,
      onError: settle,
    },
  );
  const isWatchlist = shownSegment === 'watchlist';
  const hero = useFocusLoad(loadHeroStats, {
    tag: '[Movies] hero stats failed:',
    isActive: isWatchlist,
    gate: { ttlMs: HERO_TTL_MS, domains: ['watchlist'] },
    initial: { count: 0, minutes: 0, epoch: 0 },
  });
  const sessions = usePlaybackMap();
  const askAi = useAskAiAccess();

  function patchRows(patches: RowPatch[]) {
    const byId = new Map(patches.map((patch) => [patch.id, patch]));
    pages.setItems((rows) =>
      rows.map((row) => (byId.has(row.id) ? { ...row, ...byId.get(row.id) } : row)),
    );
  }
  function reloadHero() {
    if (isWatchlist) void hero.reload();
  }
  useMetadataBackfill(pages.items, (updates) => {
    patchRows(updates);
    reloadHero();
  });

  return {
    filters,
    pages,
    hero,
    sessions,
    askAi,
    libraryLoadKey,
    isWatchlist,
    showsSkeleton: !isSettled,
    patchRows,
    refresh() {
      void pages.refresh();
      reloadHero();
    },
  };
}

export type FilmLibrary = ReturnType<typeof useFilmLibrary>;

import { useEffect, useEffectEvent, useRef, useState } from 'react';

import { chunk } from '@/core/backend/bulkReads';
import { getEpoch } from '@/core/loading/epochs';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { usePagedFocusLoad } from '@/core/loading/usePagedLoad';
import { logWarning } from '@/core/log';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { isLibrarySegment, type LibrarySegmentKey, type MovieSegmentKey } from '@/movies/segments';
import { useSearchText } from '@/movies/useSearchText';
import { useSessionsOnFocus } from '@/playback/liveSessions';
import { useAskAiAccess } from '@/taste/ask/useAskAiAccess';
import { backfillMovieWatchlistMetadata, MAX_BACKFILL_IDS } from '@/tracking/filmMetadata';
import { type LibraryChange, readBesideWrites } from '@/tracking/libraryChanges';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { reconcileById } from '@/ui/list/reconcileById';

import { mergeFilms } from './filmChanges';
import {
  DEFAULT_RUNTIME_MINUTES,
  fetchFilmsWithGaps,
  fetchHeroStats,
  loadLibraryPage,
  LIBRARY_PAGE_SIZE,
  type LibraryMovieRow,
  type LibraryQuery,
  type MovieHeroStats,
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

type HeroFigures = MovieHeroStats & {
  /** The library's epoch at the start of their read: they hold all writes up to it. */
  epoch: number;
  /** The films taken off since then. */
  leftIds: string[];
};

async function loadHeroStats(): Promise<HeroFigures> {
  const epoch = getEpoch('watchlist');
  const stats = await readBesideWrites<MovieHeroStats | null>(fetchHeroStats, () => null);
  // Whether they hold a write that ended meanwhile is not known.
  return stats ? { ...stats, epoch, leftIds: [] } : loadHeroStats();
}

/** Moves the figures by one film, unless they were read after the write at that epoch. */
function countFilm(
  hero: HeroFigures,
  { id, runtime }: LibraryMovieRow,
  sign: 1 | -1,
  epoch: number,
): HeroFigures {
  const hasLeft = hero.leftIds.includes(id);
  if (hero.epoch >= epoch || (hasLeft && sign < 0)) return hero;
  const minutes = runtime || DEFAULT_RUNTIME_MINUTES;
  return {
    ...hero,
    count: Math.max(0, hero.count + sign),
    minutes: Math.max(0, hero.minutes + sign * minutes),
    leftIds: sign < 0 ? [...hero.leftIds, id] : hero.leftIds.filter((one) => one !== id),
  };
}

type FilmIds = Pick<LibraryMovieRow, 'id' | 'tmdb_id'>;

/** Asks about the first films that are not in `asked`, which they join unless the request fails. */
async function fillMetadata(films: FilmIds[], asked: Set<string>): Promise<RowPatch[]> {
  const next = films.filter(({ id }) => !asked.has(id)).slice(0, MAX_BACKFILL_IDS);
  for (const { id } of next) asked.add(id);
  try {
    return (await backfillMovieWatchlistMetadata(next.map((film) => film.tmdb_id))).updates;
  } catch (error) {
    for (const { id } of next) asked.delete(id);
    throw error;
  }
}

const logFailure = (error: unknown) => logWarning('[Movies] metadata backfill failed:', error);

type BackfillOptions = {
  /** By genre or decade, which needs the metadata of all films and not only of those on screen. */
  isFiltered: boolean;
  onFilled: (updates: RowPatch[]) => void;
  reload: () => void;
};

/** Fills in missing runtimes, genres and release dates. */
function useMetadataBackfill(
  rows: LibraryMovieRow[],
  { isFiltered, onFilled, reload }: BackfillOptions,
) {
  const asked = useRef(new Set<string>());
  const apply = useEffectEvent(onFilled);
  const reloadList = useEffectEvent(reload);
  useEffect(() => {
    const lacking = rows.filter((row) => !(row.runtime && row.genres && row.release_date));
    fillMetadata(lacking, asked.current)
      .then((updates) => updates.length > 0 && apply(updates))
      .catch(logFailure);
  }, [rows]);

  useEffect(() => {
    if (!isFiltered) return;
    let isWanted = true;
    let isFilled = false;
    async function fillGaps() {
      for (const part of chunk(await fetchFilmsWithGaps(), MAX_BACKFILL_IDS)) {
        if (!isWanted) return;
        if ((await fillMetadata(part, asked.current)).length) isFilled = true;
      }
    }
    // After a failure the films that were filled before it still show.
    void fillGaps()
      .catch(logFailure)
      .then(() => isWanted && isFilled && reloadList());
    return () => {
      isWanted = false;
    };
  }, [isFiltered]);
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

  /** Films that an action of this screen is changing, and will take off the list or put back. */
  const heldIds = useRef(new Set<string>());
  const withoutHeld = ({ written, removedIds }: LibraryChange): LibraryChange => ({
    written: written?.filter(({ id }) => !heldIds.current.has(id)),
    removedIds: removedIds?.filter((id) => !heldIds.current.has(id)),
  });

  const query: LibraryQuery = { segment, query: search.query, genre, decade, sort };
  const pages = usePagedFocusLoad(
    ({ offset }) =>
      readBesideWrites(
        async () => {
          const items = await loadLibraryPage(query, offset);
          return { items, hasMore: items.length === LIBRARY_PAGE_SIZE };
        },
        ({ items, hasMore }, change) => ({
          items: mergeFilms(items, withoutHeld(change), query, hasMore),
          hasMore,
        }),
      ),
    {
      tag: '[Movies] load failed:',
      key: libraryLoadKey,
      enabled: isShown,
      keepPrevious: isSettled,
      gate: { ttlMs: LIBRARY_TTL_MS, domains: ['watchlist'] },
      idOf: (row) => row.id,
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
  });
  useSessionsOnFocus();
  const askAi = useAskAiAccess();

  function patchRows(patches: RowPatch[]) {
    const byId = new Map(patches.map((patch) => [patch.id, patch]));
    pages.setItems((rows) =>
      rows.map((row) => (byId.has(row.id) ? { ...row, ...byId.get(row.id) } : row)),
    );
  }
  function countInHero(row: LibraryMovieRow, sign: 1 | -1, epoch = getEpoch('watchlist')) {
    if (isWatchlist) hero.setData((figures) => countFilm(figures, row, sign, epoch));
  }
  useLibraryChanges((change) => {
    pages.setItems((rows) => {
      const merged = mergeFilms(rows, withoutHeld(change), query, pages.hasMore);
      for (const row of rows) if (!merged.some(({ id }) => id === row.id)) countInHero(row, -1);
      for (const row of merged) if (!rows.some(({ id }) => id === row.id)) countInHero(row, 1);
      return merged;
    });
  });
  function reloadHero() {
    if (isWatchlist) void hero.reload();
  }
  const isFiltered = isShown && !!(genre || decade);
  useMetadataBackfill(pages.items, {
    isFiltered,
    onFilled(updates) {
      patchRows(updates);
      reloadHero();
      // The films may match a filter that was chosen in the meantime.
      if (isFiltered) void pages.reload();
    },
    reload: () => void pages.reload(),
  });

  return {
    filters,
    pages,
    hero,
    askAi,
    libraryLoadKey,
    isWatchlist,
    showsSkeleton: !isSettled,
    patchRows,
    countInHero,
    /** Leaves a film's changes to an action of this screen. Returns what ends that. */
    hold(id: string) {
      heldIds.current.add(id);
      return () => void heldIds.current.delete(id);
    },
    endHold: (id: string) => void heldIds.current.delete(id),
    refresh() {
      void pages.refresh();
      reloadHero();
    },
  };
}

export type FilmLibrary = ReturnType<typeof useFilmLibrary>;

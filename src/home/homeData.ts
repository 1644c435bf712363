import { requireLocalUserId } from '@/core/account/currentUser';
import { readBeside } from '@/core/async/signal';
import { getActivityFeed, HOME_ACTIVITY_EXCLUDE_TYPES } from '@/gamification/activity/activityFeed';
import { getRecentlyReleased } from '@/tracking/continue/recentlyReleased';
import { byContinueRank, selectActiveWatching } from '@/tracking/continue/selection';
import { fetchHomeDashboard } from '@/tracking/dashboard/dashboard';
import { type LibraryChange, readBesideWrites } from '@/tracking/libraryChanges';
import { isAhead, type LibraryTvRow } from '@/tracking/libraryRow';
import { librarySeries } from '@/tracking/libraryStore';
import { mergeEntries } from '@/tracking/mergeEntries';
import { onSeriesRefreshed } from '@/tracking/refresh/dueSeries';
import {
  mergeUpcoming,
  sortByAirDay,
  upcomingEpisodes,
  type UpNextItem,
} from '@/tracking/upcoming/upNextItems';
import { reconcileById } from '@/ui/list/reconcileById';

export const MAX_UP_NEXT = 12;
export const MAX_ACTIVITY = 10;

export type HomeData = Awaited<ReturnType<typeof readHomeData>>;

/**
 * What Home shows of the library, with the checks and writes that end during the read. Throws when the library
 * could not be read whole.
 */
export const fetchHomeData = (maxAgeMs: number, options: { afterTick?: boolean } = {}) =>
  readBeside(
    onSeriesRefreshed,
    () => readBesideWrites(() => readHomeData(maxAgeMs, options), withLibraryChange),
    withRefreshedSeries,
  );

async function readHomeData(maxAgeMs: number, { afterTick = false }) {
  const { cutShort, total, seriesRows, upNextItems, lacksDigitalDates } = await fetchHomeDashboard({
    maxAgeMs,
    afterTick,
  });
  if (cutShort) throw new Error('The library could not be read.');
  return {
    total,
    /** Both are whole lists, of which the rails show the start. */
    continueRows: selectActiveWatching(seriesRows),
    upNextItems,
    lacksDigitalDates,
    afterTick,
    /** When the last load ended that did not just follow a tick. */
    fullyLoadedAt: Date.now(),
  };
}

/** The first cards of the rail of recent activity. */
export const readHomeActivity = async (afterTick: boolean) =>
  getActivityFeed(await requireLocalUserId(), {
    limit: MAX_ACTIVITY,
    excludeTypes: HOME_ACTIVITY_EXCLUDE_TYPES,
    afterTick,
  });

/** Home after a write that it did not make itself. Unchanged rows and rails keep their identity. */
export function withLibraryChange(shown: HomeData, change: LibraryChange): HomeData {
  return {
    ...shown,
    // Only whether there is any title matters.
    total: shown.total || (change.written?.length ?? 0),
    // The other rows are not selected again: one with a tick under way could leave before it is stored.
    continueRows: mergeEntries(shown.continueRows, change, {
      entryOf(written, held) {
        const rows = librarySeries.applyChange(held ? [held] : [], { written: [written] });
        return selectActiveWatching(rows)[0] ?? null;
      },
      compare: byContinueRank,
    }),
    upNextItems: reconcileById(shown.upNextItems, mergeUpcoming(shown.upNextItems, change), 'key'),
  };
}

/** The loaded rows, except where the screen shows a tick that is not stored yet. */
function keepTicks(shown: LibraryTvRow[], loaded: LibraryTvRow[]): LibraryTvRow[] {
  const shownById = new Map(shown.map((row) => [row.id, row]));
  return loaded.map((row) => {
    const held = shownById.get(row.id);
    return held && isAhead(held, row) ? held : row;
  });
}

/** The loaded titles, and the films whose digital dates could only be read before. */
function keepDigitalDates(shown: UpNextItem[], loaded: UpNextItem[]): UpNextItem[] {
  const held = shown.filter(({ releaseKind }) => releaseKind === 'digital');
  const others = loaded.filter(({ key }) => !held.some((film) => film.key === key));
  return sortByAirDay([...others, ...held]);
}

/** Keeps the identity of unchanged rows, so that their cards don't re-render. */
export function mergeHomeData(shown: HomeData, loaded: HomeData): HomeData {
  const upNextItems = loaded.lacksDigitalDates
    ? keepDigitalDates(shown.upNextItems, loaded.upNextItems)
    : loaded.upNextItems;
  return {
    ...loaded,
    fullyLoadedAt: loaded.afterTick ? shown.fullyLoadedAt : loaded.fullyLoadedAt,
    continueRows: reconcileById(
      shown.continueRows,
      keepTicks(shown.continueRows, loaded.continueRows),
    ),
    upNextItems: reconcileById(shown.upNextItems, upNextItems, 'key'),
  };
}

export const readRecentlyReleased = () =>
  getRecentlyReleased({ limit: 20, maxAgeMs: Infinity, heal: false });

/** Home with its series as the catalogue checks have left them. */
export function withRefreshedSeries(shown: HomeData): HomeData {
  const rows = librarySeries.getRows();
  const continueRows = keepTicks(shown.continueRows, selectActiveWatching(rows));
  const films = shown.upNextItems.filter(({ media_type }) => media_type === 'movie');
  const upNextItems = sortByAirDay([...upcomingEpisodes(rows), ...films]);
  return {
    ...shown,
    continueRows: reconcileById(shown.continueRows, continueRows),
    upNextItems: reconcileById(shown.upNextItems, upNextItems, 'key'),
  };
}

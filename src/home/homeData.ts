import { requireLocalUserId } from '@/core/account/currentUser';
import { createQueue } from '@/core/async/queue';
import { getActivityFeed, HOME_ACTIVITY_EXCLUDE_TYPES } from '@/gamification/activity/activityFeed';
import { getRecentlyReleased } from '@/tracking/continue/recentlyReleased';
import { byContinueRank, selectActiveWatching } from '@/tracking/continue/selection';
import { wakeAndHealRows } from '@/tracking/continue/wakeAndHeal';
import { fetchHomeDashboard } from '@/tracking/dashboard/dashboard';
import { type LibraryChange, readBesideWrites } from '@/tracking/libraryChanges';
import { isAhead, type LibraryTvRow } from '@/tracking/libraryRow';
import { librarySeries } from '@/tracking/libraryStore';
import { mergeEntries } from '@/tracking/mergeEntries';
import { repairUpcoming } from '@/tracking/upcoming/upcoming';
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

/** What Home shows of the library. Throws when that could not be read whole. */
export const fetchHomeData = (maxAgeMs: number, options: { afterTick?: boolean } = {}) =>
  readBesideWrites(() => readHomeData(maxAgeMs, options), withLibraryChange);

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
    loadedAt: Date.now(),
    /** When the last load ended that did not just follow a tick. */
    fullyLoadedAt: Date.now(),
    /** The time that relative labels count from. */
    now: new Date(),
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

/**
 * After a load, the catalogue completes the series: these repairs wait for each other. Side by side, each
 * would start from rows that another is changing, and the backend would refuse its writes.
 */
const enqueueRepair = createQueue();

/** Asks the catalogue about series that may have a new episode, and resolves with all rows. */
export const wakeAndHeal = (afterTick = false) =>
  enqueueRepair(() =>
    readBesideWrites(
      // The load before a tick has stored what its wake found.
      () => wakeAndHealRows(librarySeries.getRows(), { wake: !afterTick }),
      librarySeries.applyChange,
    ),
  );

export const readRecentlyReleased = () =>
  enqueueRepair(() => getRecentlyReleased({ limit: 20, maxAgeMs: Infinity }));

/** Asks the catalogue when the next episodes air, and resolves with all rows. */
export const completeUpNext = () => enqueueRepair(() => repairUpcoming(MAX_UP_NEXT));

/** Home with its series as a repair has left them. */
export function withSeries(shown: HomeData, rows: LibraryTvRow[]): HomeData {
  const continueRows = keepTicks(shown.continueRows, selectActiveWatching(rows));
  const films = shown.upNextItems.filter(({ media_type }) => media_type === 'movie');
  const upNextItems = sortByAirDay([...upcomingEpisodes(rows), ...films]);
  return {
    ...shown,
    continueRows: reconcileById(shown.continueRows, continueRows),
    upNextItems: reconcileById(shown.upNextItems, upNextItems, 'key'),
  };
}

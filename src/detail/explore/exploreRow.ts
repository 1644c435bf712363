import { countWatched, type EpisodeKey } from '@/catalog/episodeKeys';
import type { LibraryStatus } from '@/core/backend/database';
import { submitChange } from '@/detail/changeQueue';
import { progressPatch } from '@/detail/progressPatch';
import { writeRow } from '@/detail/rowWrites';
import { statusByCount, storedKeys } from '@/detail/seasonTicks';
import { askWatchDate } from '@/detail/watchDateQuestion';
import { watchColumns } from '@/detail/watchRecords';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { changeKeys, effectOn, type KeyChange } from '@/tracking/keyChange';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { seriesColumns } from '@/tracking/planToWatch';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';
import { unloggedTicks } from '@/tracking/watchLog/watchLog';

import { type ExplorePage, shownKeys, titleOf } from './exploreState';

export function askWhen(page: ExplorePage): Promise<WatchDateChoice | null> {
  return askWatchDate(page, titleOf(page.get()) ?? 'this');
}

/**
 * Shows changed ticks and stores them, after asking when new ones were watched. Without a row they stay on
 * the page until the title is added. Resolves with false when they were taken back.
 */
export async function changeTicks(page: ExplorePage, change: KeyChange): Promise<boolean> {
  // The date sheet is about to cover the page: this was a second tap on the same control.
  if (page.get().watchDateQuestion) return false;
  const shown = effectOn(shownKeys(page.get()), change);
  let choice: WatchDateChoice = {};
  return submitChange(page, {
    apply: (row) => ({ ...row, watchedKeys: changeKeys(row.watchedKeys, change) }),
    async confirm() {
      // A read or an addition in the queue may yet bring a row.
      if (!page.get().row.id) await page.enqueue(async () => {});
      if (!page.get().row.id || !shown.add.length) return true;
      const answer = await askWhen(page);
      if (answer) choice = answer;
      return answer !== null;
    },
    async write() {
      const { row, localKeys } = page.get();
      if (row.id) return persistExisting(page, change, choice);
      page.set({ localKeys: changeKeys(localKeys, change) });
      return true;
    },
    failure: 'save',
  });
}

async function persistExisting(
  page: ExplorePage,
  change: KeyChange,
  choice: WatchDateChoice,
): Promise<boolean> {
  const row = await writeRow(page, async (stored) => {
    if (!stored) return null;
    const before = storedKeys(page, stored);
    const keys = changeKeys(before.length ? before : page.get().localKeys, change);
    const effect = effectOn(before, { add: keys, remove: change.remove });
    const watches = await watchColumns(page, stored, effect, choice);
    const patch = await progressPatch(page, stored, keys);
    // By the stored total, for a film too.
    const total = stored.total_episodes ?? 0;
    const status = statusByCount('tv', patch.watched_count ?? 0, total, stored.status);
    return { ...patch, ...watches, status };
  });
  page.set({ localKeys: [] });
  return row !== null;
}

type Addition = {
  intentStatus: LibraryStatus;
  watchedKeys?: EpisodeKey[];
  favorite?: boolean;
  dateOpts?: WatchDateChoice | null;
};

function statusOf(intent: LibraryStatus, count: number, total: number): LibraryStatus {
  if (count > 0 && total > 0 && count >= total) return 'completed';
  return count > 0 && intent === 'planned' ? 'watching' : intent;
}

async function newRow(page: ExplorePage, addition: Addition): Promise<LibraryPatch> {
  const { intentStatus, watchedKeys = [], favorite = false, dateOpts } = addition;
  const state = page.get();
  const { result } = state;
  const isFilm = state.mediaType === 'movie';
  const columns = isFilm ? { total_episodes: 1 } : await seriesColumns(result.id);
  const filmKeys = intentStatus === 'completed' ? ['watched'] : [];
  const keys = isFilm ? filmKeys : watchedKeys;
  const status = statusOf(intentStatus, countWatched(keys), columns.total_episodes);
  const logged = { add: dateOpts ? keys : [], remove: [] };
  const watches = await watchColumns(page, null, logged, dateOpts ?? {});
  return {
    ...columns,
    ...(await progressPatch(page, null, keys)),
    ...watches,
    ...(!dateOpts && keys.length > 0 && unloggedTicks({ add: keys, remove: [] })),
    title: titleOf(state),
    poster_path: result.poster_path ?? null,
    total_episodes: columns.total_episodes,
    status,
    is_favorite: favorite,
    // A search result has an empty text for an unknown date, which the database refuses.
    release_date: (isFilm && result.release_date) || null,
    first_air_date: (!isFilm && result.first_air_date) || null,
    ...(status === 'planned' && { last_progress_at: null }),
  };
}

/** Adds the title to the library; false when nothing was added. One addition runs at a time. */
export async function addToLibrary(page: ExplorePage, addition: Addition): Promise<boolean> {
  const { isAdding, hasKeys } = page.get();
  if (isAdding || !hasKeys) return false;
  page.set({ isAdding: true });
  const isAdded = await submitChange(page, {
    apply: (row) => ({ ...row, watchedKeys: addition.watchedKeys ?? row.watchedKeys }),
    async write() {
      const row = await writeRow(page, (stored) => (stored ? null : newRow(page, addition)));
      if (row) {
        page.set({ localKeys: [] });
      } else {
        showDialog(
          translate('exploreDetail.alerts.alreadyAddedTitle'),
          translate('exploreDetail.alerts.alreadyAddedBody'),
        );
      }
      return row !== null;
    },
    failure: 'addTitle',
  });
  page.set({ isAdding: false });
  return isAdded;
}

import { getTvEpisodeCount } from '@/catalog/tmdb';
import { requireUserId } from '@/core/currentUser';
import type { LibraryStatus, NewRow } from '@/core/database';
import { bumpEpoch } from '@/core/epochs';
import { isDuplicate } from '@/core/isDuplicate';
import { supabase } from '@/core/supabase';
import { alertFailure } from '@/detail/alerts';
import { findLibraryRow } from '@/detail/findLibraryRow';
import { statusByCount } from '@/detail/progressPatch';
import type { KeyChange } from '@/detail/seasonTicks';
import { askWatchDate } from '@/detail/watchDate/watchDateQuestion';
import { recordWatches, watchedEntries, without } from '@/detail/watchRecords';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { changeProgress } from '@/tracking/progressWrites';
import {
  resolveLastProgressAt,
  WATCH_DATE_MODE,
  type WatchDateChoice,
} from '@/tracking/watchLog/watchDates';
import type { WatchedEntry } from '@/tracking/watchLog/watchLog';

import { type ExplorePage, ticksOf, titleOf } from './exploreState';

export function askWhen(page: ExplorePage): Promise<WatchDateChoice | null> {
  return askWatchDate(page, titleOf(page.get()) ?? 'this');
}

/** Reads the row as it is stored now. */
export async function readRow(page: ExplorePage, isWanted: () => boolean): Promise<void> {
  await page.inTurn(async () => {
    try {
      const row = await findLibraryRow(page.get());
      if (isWanted()) page.set({ row });
    } catch {
      // A row that is known stays, or its ticks would no longer be stored.
    }
    if (isWanted()) page.set({ isCheckingRow: false });
  });
}

/**
 * Stores changed ticks on the existing row, after asking when new ones were watched. Resolves with false
 * when nothing was stored.
 */
export async function persistExisting(
  page: ExplorePage,
  change: KeyChange,
  before: EpisodeKey[],
): Promise<boolean> {
  const { row, result } = page.get();
  if (!row) return false;
  const hasNewTicks = without(change(before), before).length > 0;
  const choice = hasNewTicks ? await askWhen(page) : null;
  if (hasNewTicks && !choice) return false;

  let entries: WatchedEntry[] = [];
  let old: EpisodeKey[] = [];
  const patchOf = async (stored: LibraryRow) => {
    old = stored.watched_episodes;
    const keys = change(ticksOf(stored, page.get().waiting));
    entries = await watchedEntries(page, without(keys, old), result.release_date);
    return {
      watched_episodes: keys,
      watched_count: keys.length,
      status: statusByCount('tv', keys.length, stored.total_episodes ?? 0, stored.status),
      last_progress_at: resolveLastProgressAt(choice?.mode ?? WATCH_DATE_MODE.JUST_NOW, {
        entries,
        otherDate: choice?.otherDate,
      }),
    };
  };
  try {
    const written = await page.inTurn(() => changeProgress(row.id, patchOf));
    if (!written) return false;
    const changed = { ...(page.get().row ?? row), ...written };
    page.set({ row: changed, waiting: [] });
    bumpEpoch('watchlist');
    const removed = without(old, written.watched_episodes);
    const ticks = { entries, removed, choice: choice ?? { mode: WATCH_DATE_MODE.JUST_NOW } };
    void page.inBackground(() => recordWatches(changed, ticks));
    return true;
  } catch {
    alertFailure('save');
    return false;
  }
}

/** Writes some fields of the row; what failed is said. */
export async function updateRow(
  page: ExplorePage,
  patch: LibraryPatch,
  failure: 'update' | 'updateFavorite' = 'update',
): Promise<boolean> {
  const id = page.get().row?.id;
  if (!id) return false;
  try {
    const { data } = await page.inTurn(async () =>
      supabase.from('watchlist').update(patch).eq('id', id).select().single().throwOnError(),
    );
    page.set({ row: data });
    bumpEpoch('watchlist');
    return true;
  } catch {
    alertFailure(failure);
    return false;
  }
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

async function newRow(page: ExplorePage, addition: Addition) {
  const { intentStatus, watchedKeys = [], favorite = false, dateOpts = null } = addition;
  const state = page.get();
  const { result, mediaType } = state;
  const userId = await requireUserId();
  const isFilm = mediaType === 'movie';
  const total = isFilm ? 1 : await getTvEpisodeCount(result.id);
  const seen = intentStatus === 'completed' ? ['watched'] : [];
  const keys = isFilm ? seen : watchedKeys;
  const status = statusOf(intentStatus, keys.length, total);
  const entries = dateOpts ? await watchedEntries(page, keys, result.release_date) : [];
  const entry: NewRow<'watchlist'> = {
    user_id: userId,
    tmdb_id: result.id,
    media_type: mediaType,
    title: titleOf(state),
    poster_path: result.poster_path ?? null,
    total_episodes: total,
    watched_episodes: keys,
    watched_count: keys.length,
    status,
    is_favorite: favorite,
    // A search result has an empty text for an unknown date, which is none to the database.
    release_date: (isFilm && result.release_date) || null,
    first_air_date: (!isFilm && result.first_air_date) || null,
  };
  if (status !== 'planned') {
    const otherDate = dateOpts?.otherDate;
    entry.last_progress_at = resolveLastProgressAt(dateOpts?.mode, { entries, otherDate });
  }
  return { entry, entries };
}

/** Adds the title to the library; null when nothing was added. One addition runs at a time. */
export async function addToLibrary(
  page: ExplorePage,
  addition: Addition,
): Promise<LibraryRow | null> {
  const { isAdding, isCheckingRow } = page.get();
  if (isAdding || isCheckingRow) return null;
  page.set({ isAdding: true });
  try {
    const { entry, entries } = await newRow(page, addition);
    const { data: row } = await supabase
      .from('watchlist')
      .insert(entry)
      .select()
      .single()
      .throwOnError();
    page.set({ row, waiting: [] });
    bumpEpoch('watchlist');
    const choice = addition.dateOpts;
    if (choice) void page.inBackground(() => recordWatches(row, { entries, removed: [], choice }));
    return row;
  } catch (error) {
    if (isDuplicate(error)) {
      showDialog(
        translate('exploreDetail.alerts.alreadyAddedTitle'),
        translate('exploreDetail.alerts.alreadyAddedBody'),
      );
    } else {
      alertFailure('addTitle');
    }
    return null;
  } finally {
    page.set({ isAdding: false });
  }
}

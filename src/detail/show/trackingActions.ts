import { alertFailure, confirmRemoval, type FailureAlert } from '@/detail/alerts';
import { ensureCatalogue } from '@/detail/catalogueState';
import { dropFailedChanges, type ShownRow, shownRow, submitChange } from '@/detail/changeQueue';
import { deleteRow, type PlanWrite, removeFavorite, writeRow } from '@/detail/rowWrites';
import { storedKeys } from '@/detail/seasonTicks';
import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import { askWatchDate } from '@/detail/watchDateQuestion';
import { watchColumns } from '@/detail/watchRecords';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { renumberedKeys, renumberedLastWatched } from '@/tracking/countedProgress';
import type { DisplayEpisode, ShownSeason } from '@/tracking/displaySeasons';
import {
  finishedRewatchUpdate,
  isSeen,
  type LibraryPatch,
  type LibraryRow,
  MAX_REWATCHES,
} from '@/tracking/libraryRow';
import { keepStoredSchedule } from '@/tracking/progress/airSchedule';
import { attachUpNextFromProgress } from '@/tracking/progress/attachUpNextFromProgress';
import { newPass } from '@/tracking/ticks/rewatchPass';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';
import { confirmAction } from '@/ui/sheet/confirmAction';

import { openMovieFeedback } from './filmFeedback';
import { closedPass, persist } from './ticks';
import { logStep, newRowColumns, type TitlePageStore, totalEpisodesOf } from './titleState';

/** Shows fields of the row at once and writes them. */
function changeTracking(
  page: TitlePageStore,
  shown: Partial<ShownRow>,
  plan: PlanWrite,
  failure: FailureAlert = 'update',
): Promise<boolean> {
  const planWithTitle: PlanWrite = async (stored) => {
    const patch = await plan(stored);
    if (stored || !patch) return patch;
    await ensureCatalogue(page);
    return { ...newRowColumns(page.get()), ...patch };
  };
  return submitChange(page, {
    setsStatus: 'status' in shown,
    apply: (row) => ({ ...row, ...shown }),
    write: async () => (await writeRow(page, planWithTitle)) !== null,
    failure,
  });
}

/** "Start Now". */
export async function startWatchingLater(page: TitlePageStore): Promise<void> {
  const now = new Date().toISOString();
  const wasRewatching = shownRow(page).status === 'rewatching';
  const plan: PlanWrite = async (stored) => {
    // A rewatch pass that another device has begun goes on: this would break it off.
    if (stored?.status === 'rewatching' && !wasRewatching) return null;
    const patch: LibraryPatch = { status: 'watching', last_progress_at: now };
    if (page.get().mediaType === 'movie') return patch;
    await ensureCatalogue(page);
    const { tmdbId, details, seasons } = page.get();
    const renumbered = stored && renumberedKeys(stored, details?.seasons);
    if (renumbered && renumbered !== stored.watched_episodes) {
      // `renumberedKeys` tells old numbers by the time of progress, which this write renews.
      patch.watched_episodes = renumbered;
      Object.assign(patch, renumberedLastWatched(stored, renumbered));
    }
    const keys = stored ? storedKeys(page, stored) : shownRow(page).watchedKeys;
    // Without seasons a bare count gives no keys, and the up next would start over.
    if (stored?.watched_count && !keys.length) return patch;
    await attachUpNextFromProgress(patch, tmdbId, details, seasons, keys);
    if (stored && 'next_air_date' in patch) keepStoredSchedule(patch, stored);
    return patch;
  };
  if (await changeTracking(page, { status: 'watching', lastProgressAt: now }, plan))
    logStep(page, 'start');
}

/** Drops the title; one that is not in the library is not added for that. */
export async function stopWatching(page: TitlePageStore): Promise<void> {
  const patch = { status: 'dropped' } as const;
  // Without this time, a check would take the row for an imported one, and complete it if all is watched.
  const next_checked_at = new Date().toISOString();
  const plan: PlanWrite = (stored) => stored && { ...patch, next_checked_at };
  if (await changeTracking(page, patch, plan)) logStep(page, 'dropped');
}

/** "Plan": a series that was begun is put on hold instead. */
export async function setPlanned(page: TitlePageStore): Promise<void> {
  const isSeries = page.get().mediaType === 'tv';
  const statusFor = (keys: string[]) => (isSeries && keys.length ? 'on_hold' : 'planned');
  const isWritten = await changeTracking(
    page,
    { status: statusFor(shownRow(page).watchedKeys) },
    (stored) => ({ status: statusFor(storedKeys(page, stored)) }),
  );
  if (isWritten) logStep(page, page.get().row.status === 'on_hold' ? 'on_hold' : 'plan');
}

export async function setOnHold(page: TitlePageStore): Promise<void> {
  const patch = { status: 'on_hold' } as const;
  if (await changeTracking(page, patch, () => patch)) logStep(page, 'on_hold');
}

/** Adds or removes the favourite mark; tracking is left alone. */
export async function toggleFavorite(page: TitlePageStore): Promise<void> {
  if (shownRow(page).isFavorite) return removeFavorite(page);
  const plan: PlanWrite = (stored) => ({ is_favorite: true, ...(!stored && { status: null }) });
  await changeTracking(page, { isFavorite: true }, plan, 'updateFavorite');
}

/** Opens a rewatch pass of a series; a film's rewatch is counted at once. */
export async function startRewatching(page: TitlePageStore): Promise<void> {
  const row = shownRow(page);
  if (row.rewatchPasses >= MAX_REWATCHES) {
    showDialog(
      translate('showDetail.alerts.rewatchLimitTitle'),
      translate('showDetail.alerts.rewatchLimitBody'),
    );
    return;
  }
  if (page.get().mediaType === 'movie') return rewatchFilm(page);
  if (row.status === 'rewatching') return;
  const plan: PlanWrite = async (stored) => {
    // A pass begun on another device goes on, and a title removed meanwhile stays removed.
    if (!stored || stored.status === 'rewatching') return null;
    if (!stored.watched_count) {
      // Another device has unticked the series. A pass over nothing would keep every tick to itself.
      alertFailure('update');
      return null;
    }
    await ensureCatalogue(page);
    return newPass(stored, storedKeys(page, stored));
  };
  if (await changeTracking(page, { status: 'rewatching', rewatchKeys: [] }, plan))
    logStep(page, 'rewatch');
}

async function filmRewatch(page: TitlePageStore, stored: LibraryRow, choice: WatchDateChoice) {
  const tick = { add: ['watched'], remove: [] };
  const watches = await watchColumns(page, stored, tick, { ...choice, isRewatch: true });
  return { ...watches, ...finishedRewatchUpdate(stored.rewatch_count) };
}

async function rewatchFilm(page: TitlePageStore): Promise<void> {
  const state = page.get();
  const hasDate = !state.details || Boolean(state.details.release_date || state.releaseDate);
  const choice = await askWatchDate(page, displayTitle(state) ?? 'this', hasDate);
  if (!choice) return;
  const { rewatchPasses } = shownRow(page);
  const plan: PlanWrite = (stored) => {
    // An attempt that seemed to fail was stored, as a higher count tells.
    if (!stored || stored.rewatch_count > rewatchPasses) return null;
    if (isSeen(stored)) return filmRewatch(page, stored, choice);
    // Another device has unticked the film.
    alertFailure('update');
    return null;
  };
  if (await changeTracking(page, closedPass(shownRow(page)), plan)) openMovieFeedback(page);
}

/** Closes a film's rewatch pass; a series closes its own with the last tick. */
function completeRewatchPass(page: TitlePageStore): Promise<boolean> {
  const plan: PlanWrite = (stored) =>
    stored?.status === 'rewatching' ? filmRewatch(page, stored, {}) : null;
  return changeTracking(page, closedPass(shownRow(page)), plan, 'finishRewatch');
}

/** A film's "Watched". */
export async function markMovieWatched(page: TitlePageStore): Promise<void> {
  const row = shownRow(page);
  const isRewatch = row.status === 'rewatching';
  if (page.get().watchDateQuestion || (!isRewatch && row.watchedKeys.length)) return;
  const isStored = isRewatch
    ? await completeRewatchPass(page)
    : await persist(page, { add: ['watched'], remove: [] });
  if (!isStored) return;
  logStep(page, 'finished');
  openMovieFeedback(page);
}

/** The parameters of an episode's page. Adds the series to the library first; null when that fails. */
export async function episodeDetailParams(
  page: TitlePageStore,
  season: ShownSeason,
  episode: DisplayEpisode,
) {
  if (!page.get().row.id) {
    const patch = { status: 'watching', last_progress_at: new Date().toISOString() } as const;
    await changeTracking(page, {}, (stored) => (stored ? null : patch));
  }
  const state = page.get();
  const row = shownRow(page);
  if (!row.id) return null;
  return {
    item: {
      ...state.record,
      ...row.stored,
      id: row.id,
      title: displayTitle(state),
      poster_path: posterPathOf(state),
      total_episodes: totalEpisodesOf(state),
      status: row.status,
      watched_episodes: row.watchedKeys,
      rewatch_episodes: row.rewatchKeys,
      rewatch_count: row.rewatchPasses,
      is_favorite: row.isFavorite,
    },
    seasonNumber: episode.season_number,
    seasonName: season.name || null,
    episode,
  };
}

/** A favourite keeps its row through a reset, but no progress. */
const NO_PROGRESS = {
  status: null,
  watched_episodes: [],
  watched_count: 0,
  rewatch_episodes: [],
  rewatch_count: 0,
  last_watched_season: null,
  last_watched_episode: null,
  last_watched_episode_name: null,
  up_next_season: null,
  up_next_episode: null,
  up_next_episode_name: null,
  up_next_remaining: null,
} satisfies LibraryPatch;

function shownTitle(page: TitlePageStore): string {
  return displayTitle(page.get()) ?? translate('showDetail.alerts.thisTitle');
}

async function writeReset(page: TitlePageStore): Promise<boolean> {
  if (!page.get().row.id) return false;
  const isKept = await writeRow(page, (stored) => (stored?.is_favorite ? NO_PROGRESS : null));
  if (isKept) dropFailedChanges(page);
  else await deleteRow(page);
  return true;
}

/** Clears all progress, after asking. */
export async function resetProgress(page: TitlePageStore): Promise<void> {
  const isConfirmed = await confirmAction({
    title: translate('showDetail.alerts.resetTitle'),
    message: translate('showDetail.alerts.resetBody', { title: shownTitle(page) }),
    confirmLabel: translate('showDetail.alerts.resetConfirm'),
    destructive: true,
  });
  if (!isConfirmed) return;
  const { id: watchlist_id } = page.get().row;
  if (await submitChange(page, { write: () => writeReset(page), failure: 'resetError' }))
    logStep(page, 'reset', { watchlist_id });
}

/** Removes the title from the library, after asking, and then leaves the page. */
export async function removeShow(page: TitlePageStore, leave: () => void): Promise<void> {
  if (!(await confirmRemoval(shownTitle(page)))) return;
  const { id: watchlist_id } = page.get().row;
  if (!(await submitChange(page, { write: () => deleteRow(page), failure: 'update' }))) return;
  logStep(page, 'remove', { watchlist_id });
  leave();
}

import { fetchCatalogue } from '@/detail/catalogueState';
import { displayTitle } from '@/detail/titleRecord';
import { askWatchDate } from '@/detail/watchDate/watchDateQuestion';
import { recordWatches, watchedEntries } from '@/detail/watchRecords';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import type { JourneyStep } from '@/tracking/activity/userActivity';
import {
  finishedRewatchUpdate,
  type LibraryPatch,
  type LibraryRow,
  MOST_REWATCHES,
} from '@/tracking/libraryRow';
import { attachUpNextFromProgress } from '@/tracking/progress/attachUpNextFromProgress';

import { changeTracking, type TrackingChange } from './changeTracking';
import { openMovieFeedback } from './filmFeedback';
import { logStep } from './logStep';
import { persist } from './persist';
import { closedPass, completeRewatchPass } from './rewatchPass';
import { shownRow } from './rowWrites';
import type { TitlePageStore } from './titleState';

async function changeStatus(
  page: TitlePageStore,
  change: TrackingChange,
  step: JourneyStep,
): Promise<void> {
  if (await changeTracking(page, change)) logStep(page, step);
}

/** The seasons tell the up next of a series that is started before its page has loaded. */
async function ensureCatalogue(page: TitlePageStore): Promise<void> {
  const { mediaType, tmdbId, details, seasons } = page.get();
  if (mediaType === 'movie' || (details && seasons.length)) return;
  const found = await fetchCatalogue(mediaType, tmdbId).catch(() => null);
  if (found)
    page.set({ details: found.details, ...(found.seasons.length && { seasons: found.seasons }) });
}

/** "Start Now". */
export function startWatchingLater(page: TitlePageStore): Promise<void> {
  const now = new Date().toISOString();
  const patch = async (stored: LibraryRow | null) => {
    const started: LibraryPatch = { status: 'watching', last_progress_at: now };
    await ensureCatalogue(page);
    const { mediaType, tmdbId, details, seasons } = page.get();
    if (mediaType === 'movie') return started;
    const keys = stored ? stored.watched_episodes : shownRow(page).watchedKeys;
    return attachUpNextFromProgress(started, tmdbId, details, seasons, keys);
  };
  return changeStatus(page, { shows: { status: 'watching', lastProgressAt: now }, patch }, 'start');
}

/** Drops the title; one that is not in the library is not added for that. */
export function stopWatching(page: TitlePageStore): Promise<void> {
  const patch = (stored: LibraryRow | null) => stored && { status: 'dropped' as const };
  return changeStatus(page, { shows: { status: 'dropped' }, patch }, 'dropped');
}

/** "Plan": a series that was begun is put on hold instead. */
export async function setPlanned(page: TitlePageStore): Promise<void> {
  const statusFor = (keys: string[]) => (keys.length ? 'on_hold' : 'planned');
  const row = await changeTracking(page, {
    shows: { status: statusFor(shownRow(page).watchedKeys) },
    patch: (stored) => ({ status: statusFor(stored?.watched_episodes ?? []) }),
  });
  if (row) logStep(page, row.status === 'on_hold' ? 'on_hold' : 'plan');
}

export function setOnHold(page: TitlePageStore): Promise<void> {
  const patch = () => ({ status: 'on_hold' as const });
  return changeStatus(page, { shows: { status: 'on_hold' }, patch }, 'on_hold');
}

/** Marks the title as a favourite or takes the mark back; tracking is left alone. */
export async function toggleFavorite(page: TitlePageStore): Promise<void> {
  const isFavorite = !shownRow(page).isFavorite;
  await changeTracking(page, {
    shows: { isFavorite },
    patch: (stored) => ({ is_favorite: isFavorite, ...(!stored && { status: null }) }),
    failure: 'updateFavorite',
  });
}

/** Opens a rewatch pass of a series; a film's rewatch is counted at once. */
export async function startRewatching(page: TitlePageStore): Promise<void> {
  const row = shownRow(page);
  if (row.rewatchPasses >= MOST_REWATCHES) {
    showDialog(
      translate('showDetail.alerts.rewatchLimitTitle'),
      translate('showDetail.alerts.rewatchLimitBody'),
    );
    return;
  }
  if (!row.id) return;
  if (page.get().mediaType === 'movie') return rewatchFilm(page);
  if (row.status === 'rewatching') return;
  const change: TrackingChange = {
    shows: { status: 'rewatching', rewatchKeys: [] },
    // A pass begun on another device goes on.
    patch: (stored) =>
      stored?.status === 'rewatching' ? null : { status: 'rewatching', rewatch_episodes: [] },
  };
  await changeStatus(page, change, 'rewatch');
}

async function rewatchFilm(page: TitlePageStore): Promise<void> {
  const state = page.get();
  const hasDate = Boolean(state.details?.release_date || state.record.release_date);
  const choice = await askWatchDate(page, displayTitle(state) ?? 'this', hasDate);
  if (!choice) return;
  const row = await changeTracking(page, {
    shows: closedPass(shownRow(page)),
    patch: (stored) => finishedRewatchUpdate(stored?.rewatch_count),
  });
  if (!row) return;
  const entries = await watchedEntries(page, ['watched'], state.record.release_date);
  await recordWatches(row, { entries, removed: [], choice: { ...choice, isRewatch: true } });
  openMovieFeedback(page);
}

/** A film's "Watched". */
export async function markMovieWatched(page: TitlePageStore): Promise<void> {
  const row = shownRow(page);
  const isRewatch = row.status === 'rewatching';
  if (page.get().watchDateQuestion || (!isRewatch && row.watchedKeys.length)) return;
  const isStored = isRewatch
    ? await completeRewatchPass(page)
    : await persist(page, () => ['watched']);
  if (!isStored) return;
  logStep(page, 'finished');
  openMovieFeedback(page);
}

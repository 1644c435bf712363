import { tmdbImagePath } from '@/catalog/images';
import { getPosterPath, getTvEpisodeCount, getTvShowRecord } from '@/catalog/tmdb';
import { requireUserId } from '@/core/account/currentUser';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { bumpEpoch } from '@/core/loading/epochs';
import { type LogTag, logWarning } from '@/core/log';
import { requestBadgeEvaluation } from '@/core/rewardSignals';
import { yearOf } from '@/core/values/calendarDay';

import type { WriteOptions } from './libraryChanges';
import { isTracked, type LibraryPatch } from './libraryRow';
import {
  addPlannedRow,
  type LibraryKey,
  removeUnusedRow,
  setFavoritePlanned,
} from './libraryWrites';
import { applyAirSchedule } from './progress/airSchedule';

/**
 * `duplicate` means that the library tracks the title and was left as it is: an add found it there, a remove
 * found it in a status other than planned, or with watched marks.
 */
export type PlanToWatchResult =
  | { ok: true; duplicate: boolean; error?: undefined }
  | { ok: false; error: unknown; duplicate?: undefined };

export type PlannedTitle = {
  tmdbId: number;
  mediaType: string | null | undefined;
  title: string | null | undefined;
  /** Undefined when it is not known yet: it is then looked up. */
  posterPath?: string | null;
  releaseDate?: string | null;
  firstAirDate?: string | null;
};

export const toMediaType = (type: string | null | undefined): MediaType =>
  type === 'movie' ? 'movie' : 'tv';

/** Runs a write for the signed-in user. The work returns `duplicate`; a failure is logged. */
export async function toPlanResult(
  tag: LogTag,
  work: (userId: string) => Promise<boolean>,
): Promise<PlanToWatchResult> {
  try {
    return { ok: true, duplicate: await work(await requireUserId()) };
  } catch (error) {
    logWarning(tag, error);
    // The write may have arrived although its response did not.
    bumpEpoch('watchlist');
    return { ok: false, error };
  }
}

/**
 * The episode count of a series that is added without its page, and the air schedule by which Upcoming
 * lists it. Throws without a count.
 */
export async function seriesColumns(tmdbId: number) {
  const [total_episodes, details] = await Promise.all([
    getTvEpisodeCount(tmdbId),
    getTvShowRecord(tmdbId).catch(() => null),
  ]);
  const schedule: LibraryPatch = {};
  if (details) applyAirSchedule(schedule, details, null);
  return { ...schedule, total_episodes };
}

async function columnsOf({ tmdbId, mediaType, releaseDate, firstAirDate }: PlannedTitle) {
  if (mediaType === 'movie') return { total_episodes: 1, release_date: releaseDate || null };
  const date = firstAirDate || releaseDate || null;
  return {
    ...(await seriesColumns(tmdbId).catch(() => ({ total_episodes: 1 }))),
    first_air_date: date,
    first_air_year: yearOf(date),
  };
}

async function posterOf({ tmdbId, mediaType, posterPath }: PlannedTitle) {
  if (posterPath === null || posterPath === '') return null;
  const known = tmdbImagePath(posterPath);
  return known ?? getPosterPath(toMediaType(mediaType), tmdbId).catch(() => null);
}

export function addTitleToPlanToWatch(title: PlannedTitle): Promise<PlanToWatchResult> {
  return toPlanResult('[planToWatch] add failed:', async (userId) => {
    const duplicate = await addPlannedRow({
      user_id: userId,
      tmdb_id: title.tmdbId,
      media_type: toMediaType(title.mediaType),
      title: title.title || 'Untitled',
      poster_path: await posterOf(title),
      watched_episodes: [],
      watched_count: 0,
      last_progress_at: new Date().toISOString(),
      ...(await columnsOf(title)),
    });
    if (!duplicate) requestBadgeEvaluation();
    return duplicate;
  });
}

/**
 * Takes a title off the plan. A favourite stays as such; a title with watched marks or in another status is
 * left as it is. Returns whether it is still tracked.
 */
export async function removeIfPlanned(key: LibraryKey, options: WriteOptions = {}) {
  const read = async () =>
    (
      await supabase
        .from('watchlist')
        .select('id, status, is_favorite')
        .match(key)
        .maybeSingle()
        .throwOnError()
    ).data;
  const row = await read();
  // Another device was quicker: cached rows are out of date.
  if (!row && options.bump !== false) bumpEpoch('watchlist');
  if (row?.status !== 'planned') return isTracked(row);
  const isRemoved = row.is_favorite
    ? await setFavoritePlanned(row.id, false, options)
    : await removeUnusedRow({ ...key, id: row.id }, 'planned', options);
  return !isRemoved && isTracked(await read());
}

/** A title in any other status stays in the library: the result then says `duplicate`. */
export function removeTitleFromPlanToWatch(
  tmdbId: number,
  mediaType: string | null | undefined,
): Promise<PlanToWatchResult> {
  return toPlanResult('[planToWatch] remove failed:', (userId) =>
    removeIfPlanned({ user_id: userId, tmdb_id: tmdbId, media_type: toMediaType(mediaType) }),
  );
}

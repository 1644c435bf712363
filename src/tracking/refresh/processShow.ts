import { type EpisodeAirOverride, fetchEpisodeAirOverrides } from '@/catalog/airOverrides';
import { placeOf } from '@/catalog/episodeKeys';
import { genreIdsFromDetails, type TitleOrigin } from '@/catalog/titleKind';
import { getExternalIds, getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { isTitleError } from '@/catalog/tmdbRequest';
import { type EpisodeAirInfo, getEpisodeAirInfo } from '@/catalog/tvmaze';
import { withTimeout } from '@/core/async/timeout';
import { logWarning } from '@/core/log';
import { DAY_MS, daysUntil } from '@/core/values/calendarDay';
import { healFinishedRewatchPass } from '@/tracking/continue/healFinishedRewatchPass';
import { parkStaleContinueRowPatch } from '@/tracking/continue/repairRules';
import { keysForProgress } from '@/tracking/countedProgress';
import { holdsPatch, type LibraryPatch, type LibraryTvRow } from '@/tracking/libraryRow';
import { updateLibraryRow, updateLibraryRows } from '@/tracking/libraryWrites';
import { keepAirInstant } from '@/tracking/progress/airSchedule';
import {
  isRewatchPassFinished,
  isStaleCaughtUpWithUpNext,
} from '@/tracking/progress/progressState';
import { repairToStore, writeRepair } from '@/tracking/progressWrites';
import { missingNameAndPoster } from '@/tracking/seriesFields';
import { type EpisodeFacts, positionOf, regularSeasons } from '@/tracking/showFacts';
import { resolveUpNextEpisode, type UpNextEpisode } from '@/tracking/upNext';

import { withAirOverride, withLastAired, withPreciseTimes } from './preciseTimes';
import { catalogueFields, refreshedStatus, refreshPatch, schedulePatch } from './refreshPatch';

/** The columns that were stored, and the genre ids, which have no column. */
type RefreshPatch = Partial<LibraryTvRow> & Pick<TitleOrigin, 'genre_ids'>;

export type RefreshedRow = {
  /** As it was before the refresh. */
  row: LibraryTvRow;
  /** For the copy on screen. */
  patch: RefreshPatch;
  /** Nothing is new, and `markChecked` has to store that the row was checked. */
  isUnchanged?: boolean;
  /** TVmaze could not be asked for the exact hours yet. */
  lacksAirTimes?: boolean;
};

/** How long what is known already may wait for the exact hours. */
const AIR_TIMES_WAIT_MS = 3_000;
const NEAR_DAYS = 7;

/**
 * Whether TVmaze has its last episode under another number than TMDB, which may have merged seasons:
 * TMDB then dates others to that day. It may also be the day after, as TVmaze gives what airs after
 * midnight, as many anime do, the date of the day before. Specials don't tell.
 */
function isNumberedOtherwise({ last }: EpisodeAirInfo, listed: EpisodeFacts[]): boolean {
  if (!last?.airdate || !last.episode) return false;
  const airedAt = Date.parse(last.airdate);
  const places = listed.flatMap((episode) => {
    const difference = Date.parse(episode.air_date ?? '') - airedAt;
    return difference === 0 || difference === DAY_MS ? (positionOf(episode) ?? []) : [];
  });
  return places.length > 0 && !places.some((place) => placeOf(place) === placeOf(last));
}

/** Whether an exact hour matters: an episode airs about now, or the up next is still to come. */
function hasNearEpisode(
  { last_episode_to_air: last, next_episode_to_air: next }: TmdbTitleDetails,
  upNext: UpNextEpisode | null,
): boolean {
  const isNear = [last, next].some(
    (episode) => Math.abs(daysUntil(episode?.air_date) ?? Infinity) <= NEAR_DAYS,
  );
  return isNear || placeOf(upNext) > placeOf(positionOf(last));
}

/** The exact hours; null without any, undefined when TVmaze has to be asked later. */
async function readAirTimes(
  row: LibraryTvRow,
  details: TmdbTitleDetails,
  upNext: UpNextEpisode | null,
  overrides: EpisodeAirOverride[],
  maxWaitMs: number,
): Promise<EpisodeAirInfo | null | undefined> {
  if (!hasNearEpisode(details, upNext)) return null;
  // After an import there are hundreds, and what TMDB knows of them comes first.
  if (!row.next_checked_at && (!row.show_status || row.aired_episodes === null)) return undefined;
  try {
    const { imdb_id: imdbId } = await getExternalIds(row.tmdb_id);
    if (!imdbId) return null;
    return await withTimeout(maxWaitMs, () => getEpisodeAirInfo(imdbId, overrides));
  } catch {
    return undefined;
  }
}

function scheduleWithoutProgress(
  row: LibraryTvRow,
  details: TmdbTitleDetails,
  overrides: EpisodeAirOverride[],
): LibraryPatch {
  const schedule = withLastAired(withAirOverride(schedulePatch(details), overrides), details);
  keepAirInstant(schedule, row);
  return schedule;
}

async function refresh(
  row: LibraryTvRow,
  airTimesWaitMs: number,
): Promise<Omit<RefreshedRow, 'row'>> {
  const details = await getTvShowRecord(row.tmdb_id);
  // The category follows the ids, for which the row has no column.
  const genre_ids = genreIdsFromDetails(details);
  const nameAndPoster = missingNameAndPoster(row, details);
  const overrides = await fetchEpisodeAirOverrides(row.tmdb_id);
  const keys = keysForProgress(row, details.seasons);
  if (keys) {
    const upNext = resolveUpNextEpisode(regularSeasons(details.seasons), keys, details);
    const [episodes, times] = await Promise.all([
      upNext && getSeasonEpisodes(row.tmdb_id, upNext.season).catch(() => null),
      readAirTimes(row, details, upNext, overrides, airTimesWaitMs),
    ]);
    const lacksAirTimes = times === undefined;
    const patch = { ...refreshPatch(row, keys, details, upNext, episodes), ...nameAndPoster };
    const { last_episode_to_air: last, next_episode_to_air: next } = details;
    const listed = [last, next, ...(episodes ?? [])].flatMap((episode) => episode ?? []);
    const isUsable = times && !isNumberedOtherwise(times, listed);
    const precise = isUsable ? withPreciseTimes(patch, times) : patch;
    const timed = withLastAired(withAirOverride(precise, overrides), details);
    keepAirInstant(timed, row);
    Object.assign(timed, refreshedStatus(row, timed, keys, upNext));
    // Otherwise the next load would park the row again.
    Object.assign(timed, parkStaleContinueRowPatch({ ...row, ...timed, watched_episodes: keys }));
    const { next_checked_at, ...columns } = timed;
    if (holdsPatch(row, columns)) return { patch: { genre_ids }, lacksAirTimes, isUnchanged: true };
    const written = await writeRepair(row, timed, { bump: false });
    if (written) return { patch: { ...written, genre_ids }, lacksAirTimes };
  }
  // Progress that has changed during the catalogue request brought a newer schedule with it.
  const facts = keys ? catalogueFields(details) : scheduleWithoutProgress(row, details, overrides);
  const unsaved = repairToStore(row, { ...facts, ...nameAndPoster });
  if (!unsaved) return { patch: { genre_ids } };
  // If saving fails, the new values still show and the row is due again at the next visit.
  await updateLibraryRow(row.id, unsaved, { bump: false, isRepair: true }).catch(() => {});
  return { patch: { ...unsaved, genre_ids } };
}

/**
 * Brings one row up to date with the catalogue, on the backend too. Resolves with null when that
 * failed and never rejects.
 */
export async function processShow(
  row: LibraryTvRow,
  airTimesWaitMs = AIR_TIMES_WAIT_MS,
): Promise<RefreshedRow | null> {
  try {
    const needsHealing = isRewatchPassFinished(row) || isStaleCaughtUpWithUpNext(row);
    const healed = needsHealing ? await healFinishedRewatchPass(row) : null;
    const refreshed = await refresh({ ...row, ...healed }, airTimesWaitMs);
    return { ...refreshed, row, patch: { ...healed, ...refreshed.patch } };
  } catch (error) {
    logWarning(`[Shows] refreshUpcoming failed for ${row.title}:`, error);
    // Unchecked, it would come first again at every visit.
    return isTitleError(error) ? { row, patch: {}, isUnchanged: true } : null;
  }
}

/** Stores for all these rows in one request that the catalogue had nothing new. Never rejects. */
export async function markChecked(rows: LibraryTvRow[]): Promise<void> {
  const time = { next_checked_at: new Date().toISOString() };
  const ids = rows.filter((row) => repairToStore(row, time)).map(({ id }) => id);
  await updateLibraryRows(ids, time, { bump: false, isRepair: true }).catch(() => {});
}

import { resolveEpisodeAirstamp } from '@/catalog/airStamps';
import { countWatched, watchedKeyIncludes } from '@/catalog/episodeKeys';
import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { captureUser } from '@/core/account/userChange';
import { inBatches } from '@/core/async/inBatches';
import { logWarning } from '@/core/log';
import { localToday } from '@/core/values/calendarDay';
import { takeTurns } from '@/core/values/takeTurns';
import { parkStaleContinueRowPatch } from '@/tracking/continue/repairRules';
import { byLastProgress } from '@/tracking/continue/selection';
import { findWakePatch } from '@/tracking/continue/wakeRefresh';
import { isFollowed, type LibraryPatch, type LibraryTvRow } from '@/tracking/libraryRow';
import { updateLibraryRows } from '@/tracking/libraryWrites';
import {
  applyAirSchedule,
  findNextUnairedAfterUpNext,
  keepAirInstant,
} from '@/tracking/progress/airSchedule';
import { computeAiredStats } from '@/tracking/progress/statusRules';
import { writeRepair } from '@/tracking/progressWrites';
import { watchedCount } from '@/tracking/rowFields';
import { positionOf, regularSeasons } from '@/tracking/showFacts';

import type { UpNextItem } from './upNextItems';

const AIRSTAMP_HYDRATE_LIMIT = 8;
const NEXT_AIR_BACKFILL_LIMIT = 20;
const REPAIRS_AT_ONCE = 8;
const SILENT_REPAIR = { isRepair: true, bump: false } as const;

async function hydrateAirstamp(item: UpNextItem): Promise<void> {
  const episodes = await getSeasonEpisodes(item.tmdb_id, item.next_season ?? 0).catch(() => []);
  const episode = episodes.find(({ episode_number: number }) => number === item.next_episode);
  const stamp = resolveEpisodeAirstamp(episode?.airstamp, null, episode?.air_date || item.dateISO);
  if (!stamp) return;
  item.airstamp = stamp;
  await updateLibraryRows([item.id], { next_air_stamp: stamp }, SILENT_REPAIR).catch((error) =>
    logWarning('[upcoming] airstamp persist failed:', error),
  );
}

/** Looks up the instant of the first episodes that have only a date. Changes the items in place. */
export async function hydrateMissingAirstamps(items: UpNextItem[]): Promise<void> {
  const lacking = items.filter((item) => !item.airstamp && item.next_season && item.next_episode);
  await Promise.all(lacking.slice(0, AIRSTAMP_HYDRATE_LIMIT).map(hydrateAirstamp));
}

/** Such a date is shown, but an admin may have corrected it. */
const hasUncheckedDate = (row: LibraryTvRow) => Boolean(row.next_air_date && !row.next_checked_at);

function hasOutdatedSchedule(row: LibraryTvRow, today: string): boolean {
  if (!isFollowed(row)) return false;
  if (row.status === 'completed' && row.up_next_season === null) return true;
  return hasUncheckedDate(row) || !row.next_air_date || row.next_air_date <= today;
}

const byUrgency = (one: LibraryTvRow, other: LibraryTvRow) =>
  Number(hasUncheckedDate(other)) - Number(hasUncheckedDate(one)) || byLastProgress(one, other);

/** Points a caught-up row at the announced episode, but never past one that aired unwatched. */
function movedUpNext(row: LibraryTvRow, details: TmdbTitleDetails): LibraryPatch {
  const next = positionOf(details.next_episode_to_air);
  if (!next || (row.status !== 'completed' && row.up_next_season)) return {};
  const last = positionOf(details.last_episode_to_air);
  const hasSeenLast = row.watched_episodes?.length
    ? watchedKeyIncludes(row.watched_episodes, last?.season, last?.episode)
    : row.status === 'completed';
  if (last && !hasSeenLast) return {};
  // TMDB may still name an episode as next after it has aired.
  if (watchedKeyIncludes(row.watched_episodes, next.season, next.episode)) return {};
  return {
    up_next_season: next.season,
    up_next_episode: next.episode,
    up_next_episode_name: details.next_episode_to_air?.name || null,
  };
}

/** Whether a series went on after the member had caught up with it. The schedule alone would hide that. */
function hasGoneOn(row: LibraryTvRow, details: TmdbTitleDetails): boolean {
  const last = positionOf(details.last_episode_to_air);
  const { watched_episodes: keys } = row;
  const watched = countWatched(keys) || watchedCount(row);
  if (!last || !watched || row.status !== 'completed' || row.up_next_season) return false;
  if (watchedKeyIncludes(keys, last.season, last.episode)) return false;
  // With as many watched as aired, only the numbering differs, as after TMDB has merged two seasons.
  const { airedTotal } = computeAiredStats(details, regularSeasons(details.seasons), keys);
  return (airedTotal ?? 0) > watched;
}

async function readUpNextSeason(row: LibraryTvRow) {
  if (!row.up_next_season || !row.up_next_episode) return [];
  return getSeasonEpisodes(row.tmdb_id, row.up_next_season).catch((error) => {
    logWarning('[upcoming] season fetch failed:', row.title, error);
    return [];
  });
}

async function wake(row: LibraryTvRow): Promise<void> {
  const patch = await findWakePatch(row);
  // Otherwise the next load would park the row again.
  Object.assign(patch, parkStaleContinueRowPatch({ ...row, ...patch }));
  await writeRepair(row, patch);
}

async function repairSchedule(row: LibraryTvRow, today: string): Promise<void> {
  const { up_next_season: season, up_next_episode: number } = row;
  const details = await getTvShowRecord(row.tmdb_id);
  if (hasGoneOn(row, details)) {
    await wake(row);
    return;
  }
  const episodes = await readUpNextSeason(row);
  const upNext = episodes.find(({ episode_number }) => episode_number === number);
  const patch: LibraryPatch = {};
  applyAirSchedule(patch, details, upNext, findNextUnairedAfterUpNext(episodes, season, number));
  Object.assign(patch, movedUpNext(row, details));
  keepAirInstant(patch, row);
  const isAhead = Boolean(patch.next_air_date && patch.next_air_date >= today);
  if (!isAhead && !hasUncheckedDate(row)) return;
  await writeRepair(row, patch, { bump: false }).catch((error) =>
    logWarning('[upcoming] next_air persist failed:', error),
  );
}

/**
 * Recomputes missing, past and unchecked schedules. Of the rows that are listed, only those with an unchecked
 * date need that.
 */
export async function backfillMissingNextAir(
  rows: LibraryTvRow[],
  listedIds: Set<string>,
): Promise<void> {
  const isSameUser = captureUser();
  const today = localToday();
  const outdated = rows
    .filter((row) => hasOutdatedSchedule(row, today))
    .filter((row) => !listedIds.has(row.id) || hasUncheckedDate(row))
    .sort(byUrgency);
  const taken = takeTurns(outdated, NEXT_AIR_BACKFILL_LIMIT);
  await inBatches(taken, REPAIRS_AT_ONCE, async (row) => {
    if (!isSameUser()) return;
    await repairSchedule(row, today).catch((error) =>
      logWarning('[upcoming] next_air backfill failed:', row.title, error),
    );
  });
}

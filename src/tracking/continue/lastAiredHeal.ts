import { fetchEpisodeAirOverrides } from '@/catalog/airOverrides';
import { episodePos } from '@/catalog/episodeKeys';
import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import { inBatches } from '@/core/async/inBatches';
import { logWarning } from '@/core/log';
import type { LibraryPatch, LibraryTvRow, ProgressRow } from '@/tracking/libraryRow';
import { isPlaceStillToAir } from '@/tracking/progress/airInstant';
import { isWeeklyDropContinueEligible } from '@/tracking/progress/weeklyDrop';
import { writeRepair } from '@/tracking/progressWrites';
import type { EpisodeFacts } from '@/tracking/showFacts';

import {
  buildLastAiredHealPatch,
  isInWindow,
  isLastAiredStale,
  type LastAired,
  preferEpisode,
  recentReleaseWindow,
  type ReleaseWindow,
} from './lastAired';
import { type RepairLimits, withRepaired } from './repairs';
import { byLastProgress } from './selection';

const MAX_SEASONS = 2;

function hasAiredInWindow(
  row: LibraryTvRow,
  episode: EpisodeFacts,
  window: ReleaseWindow,
): boolean {
  const place = episodePos(episode.season_number, episode.episode_number);
  return isInWindow(episode.air_date, window) && !isPlaceStillToAir(row, place);
}

async function latestAiredInSeason(
  row: LibraryTvRow,
  season: number,
  window: ReleaseWindow,
): Promise<EpisodeFacts | null> {
  const episodes: EpisodeFacts[] = await getSeasonEpisodes(row.tmdb_id, season);
  return episodes
    .map((episode) => ({ ...episode, season_number: season }))
    .filter((episode) => hasAiredInWindow(row, episode, window))
    .reduce<EpisodeFacts | null>(preferEpisode, null);
}

async function latestAired(
  row: LibraryTvRow,
  seasons: (number | null | undefined)[],
  window: ReleaseWindow,
): Promise<EpisodeFacts | null> {
  const candidates = [...new Set(seasons.flatMap((season) => season || []))];
  if (!candidates.length) candidates.push(1);
  let latest: EpisodeFacts | null = null;
  for (const season of candidates.sort((one, other) => other - one).slice(0, MAX_SEASONS)) {
    try {
      latest = preferEpisode(latest, await latestAiredInSeason(row, season, window));
    } catch (error) {
      logWarning('[recentlyReleased] season episodes failed:', row.title, season, error);
    }
  }
  return latest;
}

function lastAiredFrom(episode: EpisodeFacts): LastAired {
  return {
    last_aired_at: episode.air_date ?? '',
    last_aired_season: episode.season_number ?? 0,
    last_aired_episode: episode.episode_number ?? 0,
    last_aired_episode_name: episode.name || null,
  };
}

/**
 * Finds the episode of a series that aired last within the window; null when there is none. `persist`
 * says whether it may be stored: a premiere known from the row's own date alone may not. Rejects when the
 * admins' air dates can't be read.
 */
export async function resolveLastAiredEpisode(
  row: LibraryTvRow,
  window: ReleaseWindow,
): Promise<{ lastAired: LastAired; persist: boolean } | null> {
  // Without the admins' corrections the seasons may give an episode the wrong date.
  await fetchEpisodeAirOverrides(row.tmdb_id);
  const details = await getTvShowRecord(row.tmdb_id).catch(() => null);
  const last = details?.last_episode_to_air;
  const next = details?.next_episode_to_air;
  const nextNumbers = {
    season: row.next_season || next?.season_number,
    episode: row.next_episode || next?.episode_number,
  };

  const seasons = [
    last?.season_number,
    next?.season_number,
    row.next_season,
    row.last_aired_season,
    row.up_next_season,
  ];
  const found = await latestAired(row, seasons, window);
  if (found) return { lastAired: lastAiredFrom(found), persist: true };

  const lastNumbers = { season: last?.season_number, episode: last?.episode_number };
  if (last && hasAiredInWindow(row, last, window) && !isLastAiredStale(lastNumbers, nextNumbers)) {
    return { lastAired: lastAiredFrom(last), persist: true };
  }

  const isBeginning =
    !nextNumbers.season ||
    !nextNumbers.episode ||
    (nextNumbers.season === 1 && nextNumbers.episode <= 2);
  const premiere = { air_date: row.first_air_date, season_number: 1, episode_number: 1 };
  if (!isBeginning || !hasAiredInWindow(row, premiere, window)) return null;
  return { lastAired: lastAiredFrom(premiere), persist: false };
}

/** Whether a row waits for a weekly episode whose release its stored schedule hides. */
function shouldSyncHealContinueRow(row: ProgressRow, now?: Date): boolean {
  return isWeeklyDropContinueEligible(row, now);
}

/** A row with its last aired episode up to date, and whether that may be stored. */
type ContinueHeal = { row: LibraryTvRow; patch: LibraryPatch; persist: boolean };

async function findHeal(row: LibraryTvRow, window: ReleaseWindow): Promise<ContinueHeal | null> {
  try {
    const resolved = await resolveLastAiredEpisode(row, window);
    if (!resolved) return null;
    const patch = buildLastAiredHealPatch(row, resolved.lastAired);
    return { row, patch, persist: resolved.persist };
  } catch (error) {
    logWarning('[recentlyReleased] continue heal failed:', row.title, error);
    return null;
  }
}

/** Looks up the last aired episode of the rows that wait for one, latest progress first. */
async function findContinueHeals(
  rows: LibraryTvRow[],
  { concurrency = 4, maxRows = 8 }: RepairLimits = {},
): Promise<ContinueHeal[]> {
  const now = new Date();
  const waiting = rows
    .filter((row) => shouldSyncHealContinueRow(row, now))
    .sort(byLastProgress)
    .slice(0, maxRows);
  const window = recentReleaseWindow(now);
  const heals = await inBatches(waiting, concurrency, (row) => findHeal(row, window));
  return heals.filter((heal) => heal !== null);
}

/** Synchronises the last aired episode of such rows with the catalogue. */
export async function syncHealContinueRows(
  rows: LibraryTvRow[],
  limits?: RepairLimits,
): Promise<LibraryTvRow[]> {
  const heals = await findContinueHeals(rows, limits);
  const healed = heals.map(async ({ row, patch, persist }) => {
    const written = persist && (await writeRepair(row, patch).catch(logFailedHeal));
    // The caller gets the repaired values even when they could not be stored.
    return { ...row, ...patch, ...written };
  });
  return withRepaired(rows, await Promise.all(healed));
}

function logFailedHeal(error: unknown): null {
  logWarning('[recentlyReleased] continue heal persist failed:', error);
  return null;
}

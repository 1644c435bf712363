import { onUserChange } from '@/core/account/userChange';
import { readAllPages } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { datePart } from '@/core/values/calendarDay';

import { dateOnlyAirStamp, knownHourStamp } from './airStamps';
import { episodePos } from './episodeKeys';
import type { TmdbAiringEpisode, TmdbEpisode, TmdbTitleDetails } from './tmdbRecords';

/** An admin's correction of one episode's air date and, where known, its time. */
export type EpisodeAirOverride = {
  tmdb_id: number;
  season_number: number;
  episode_number: number;
  air_date: string | null;
  airstamp: string | null;
  reason: string | null;
};

type Id = number | string | null | undefined;

const ALL = 'all';

/** Admins enter corrections by hand, so there are few: one read serves every series. */
const cache = createMemoryCache<Promise<EpisodeAirOverride[]>>({ ttlMs: 300_000 });
/** The last answer, for an open page while a newer one can't be read. */
let lastKnown: EpisodeAirOverride[] = [];

export function clearEpisodeAirOverrideCache(): void {
  cache.clear();
  lastKnown = [];
}

// A read without a session returns no corrections, and that result must not be kept.
onUserChange(clearEpisodeAirOverrideCache);

async function readAllOverrides(): Promise<EpisodeAirOverride[]> {
  const rows = await readAllPages((from, to) =>
    supabase
      .from('tmdb_episode_air_overrides')
      .select('tmdb_id, season_number, episode_number, air_date, airstamp, reason')
      .order('tmdb_id')
      .order('season_number')
      .order('episode_number')
      .range(from, to),
  );
  return rows.map((row) => ({
    ...row,
    air_date: datePart(row.air_date),
    airstamp: row.airstamp && knownHourStamp(row.airstamp),
  }));
}

/** A show's corrections. Rejects when they can't be read; the next call asks again. */
export async function fetchEpisodeAirOverrides(tmdbId: Id): Promise<EpisodeAirOverride[]> {
  const id = Number(tmdbId);
  if (!id) return [];
  let all = cache.get(ALL);
  if (!all) cache.set(ALL, (all = readAllOverrides()));
  try {
    lastKnown = await all;
    return lastKnown.filter((row) => row.tmdb_id === id);
  } catch (error) {
    if (cache.get(ALL) === all) cache.delete(ALL);
    throw error;
  }
}

function rowOf(
  rows: EpisodeAirOverride[],
  episode: TmdbAiringEpisode | null | undefined,
): EpisodeAirOverride | undefined {
  return rows.find(
    (row) =>
      row.season_number === episode?.season_number &&
      row.episode_number === episode?.episode_number,
  );
}

/** Applies the corrections to the episodes; returns the same array when none applies. */
export function applyEpisodeAirOverrideRows(
  episodes: TmdbEpisode[] | null | undefined,
  rows: EpisodeAirOverride[] | null | undefined,
): TmdbEpisode[] {
  if (!episodes?.length || !rows?.length) return episodes ?? [];
  let changed = false;
  const corrected = episodes.map((episode) => {
    const row = rowOf(rows, episode);
    const airDate = datePart(row?.air_date);
    if (!row || !airDate) return episode;
    const airstamp = row.airstamp || dateOnlyAirStamp(airDate);
    if (episode.air_date === airDate && (episode.airstamp ?? null) === airstamp) return episode;
    changed = true;
    return { ...episode, air_date: airDate, airstamp };
  });
  return changed ? corrected : episodes;
}

/** The same with the show's corrections, or with those known before while they can't be read. */
export async function applyEpisodeAirOverrides(
  tmdbId: Id,
  episodes: TmdbEpisode[] | null | undefined,
): Promise<TmdbEpisode[]> {
  if (!tmdbId || !episodes?.length) return episodes ?? [];
  const rows = await fetchEpisodeAirOverrides(tmdbId).catch(() =>
    lastKnown.filter((row) => row.tmdb_id === Number(tmdbId)),
  );
  return applyEpisodeAirOverrideRows(episodes, rows);
}

type Dated = EpisodeAirOverride & { air_date: string };

/** Specials (season 0) do not count towards progress, so they are never the next episode. */
const regularPlaceOf = (episode: TmdbAiringEpisode | null | undefined) =>
  episode?.season_number && episode.episode_number
    ? episodePos(episode.season_number, episode.episode_number)
    : Infinity;

function isAhead(row: EpisodeAirOverride, now: number): row is Dated {
  return Boolean(row.air_date) && Date.parse(row.airstamp || `${row.air_date}T00:00:00Z`) > now;
}

const airingOf = ({ air_date, airstamp }: EpisodeAirOverride) => ({
  air_date,
  ...(airstamp && { airstamp }),
});

/** The first corrected episode that has not aired yet. */
function firstAhead(rows: EpisodeAirOverride[], now: number): Dated | undefined {
  return rows
    .filter((row) => isAhead(row, now))
    .sort((a, b) => regularPlaceOf(a) - regularPlaceOf(b))[0];
}

/** A series' details with the next and the last episode as corrected. Rejects like the read. */
export async function applyTvDetailsAirOverrides(
  tmdbId: Id,
  details: TmdbTitleDetails,
): Promise<TmdbTitleDetails> {
  if (!tmdbId || !details) return details;
  const rows = await fetchEpisodeAirOverrides(tmdbId);
  if (rows.length === 0) return details;

  function redated(episode: TmdbAiringEpisode | null | undefined) {
    const row = rowOf(rows, episode);
    const isSame = !row?.air_date || (!row.airstamp && row.air_date === episode?.air_date);
    return episode && !isSame ? { ...episode, ...airingOf(row) } : episode;
  }
  const now = Date.now();
  const lastRow = rowOf(rows, details.last_episode_to_air);
  const last = lastRow && isAhead(lastRow, now) ? null : redated(details.last_episode_to_air);
  let next = redated(details.next_episode_to_air);
  const ahead = firstAhead(rows, now);
  if (ahead && regularPlaceOf(ahead) < regularPlaceOf(next)) {
    // This is not TMDB's next episode, so none of that one's fields may carry over.
    const { season_number, episode_number } = ahead;
    next = { season_number, episode_number, ...airingOf(ahead), name: null };
  }
  const same = next === details.next_episode_to_air && last === details.last_episode_to_air;
  return same ? details : { ...details, next_episode_to_air: next, last_episode_to_air: last };
}

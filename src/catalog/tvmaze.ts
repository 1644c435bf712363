import { pause } from '@/core/async/pause';
import { withTimeout } from '@/core/async/timeout';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { settings } from '@/core/settings';
import { utcDate } from '@/core/values/calendarDay';

import {
  applyEpisodeAirOverrideRows,
  applyEpisodeAirOverrides,
  type EpisodeAirOverride,
} from './airOverrides';
import { type AirStamp, isOtherEpisode, preciseTvMazeAirstamp } from './airStamps';
import { getExternalIds, type TmdbId } from './tmdb';
import type { TmdbEpisode } from './tmdbRecords';

const TIMEOUT_MS = 8_000;
const REFUSED_PAUSE_MS = 2_000;
/** For checks in the background, which ask about many series at once. */
const BACKGROUND_REPEATS = 8;

type TvMazeEpisode = {
  season?: number | null;
  number?: number | null;
  name?: string | null;
  airstamp?: string | null;
  airtime?: string | null;
  airdate?: string | null;
};

type TvMazeShow = {
  id?: number;
  _embedded?: { previousepisode?: TvMazeEpisode; nextepisode?: TvMazeEpisode };
};

/** "S1E3" to the instant at which the episode airs. */
type StampMap = Map<string, AirStamp>;

/**
 * Requests a TVmaze path; null on any failure, so that callers fall back to TMDB's dates. TVmaze answers a device about
 * 20 times in 10 seconds; a refused request is repeated as often as `repeats` says.
 */
async function tvMazeFetch<Payload>(path: string, repeats = 0): Promise<Payload | null> {
  let isRefused = false;
  const payload = await withTimeout(TIMEOUT_MS, async (signal) => {
    const response = await fetch(settings.tvmazeBaseUrl + path, { signal });
    isRefused = response.status === 429;
    return response.ok ? ((await response.json()) as Payload) : null;
  }).catch(() => null);
  if (!isRefused || repeats === 0) return payload;
  await pause(REFUSED_PAUSE_MS);
  return tvMazeFetch(path, repeats - 1);
}

export async function getTvMazeShowByImdb(
  imdbId: string | null | undefined,
  repeats = 0,
): Promise<TvMazeShow | null> {
  return imdbId ? tvMazeFetch(`/lookup/shows?imdb=${encodeURIComponent(imdbId)}`, repeats) : null;
}

function airInfo(episode: TvMazeEpisode | undefined, overrides: EpisodeAirOverride[]) {
  if (!episode) return null;
  const { season, number, name, airtime, airdate } = episode;
  const airstamp = preciseTvMazeAirstamp(episode.airstamp, airtime, airdate);
  const listed = { season_number: season ?? 0, episode_number: number ?? 0 };
  const [dated] = applyEpisodeAirOverrideRows(
    [{ ...listed, air_date: airdate || null, airstamp }],
    overrides,
  );
  return {
    season,
    episode: number,
    name,
    airstamp: dated?.airstamp ?? null,
    airdate: dated?.air_date ?? null,
  };
}

export type EpisodeAirInfo = {
  last: ReturnType<typeof airInfo>;
  next: ReturnType<typeof airInfo>;
};

/** The last and the next episode as corrected; one that airs today counts as the last. */
export async function getEpisodeAirInfo(
  imdbId: string,
  overrides: EpisodeAirOverride[],
): Promise<EpisodeAirInfo | null> {
  const show = await getTvMazeShowByImdb(imdbId, BACKGROUND_REPEATS);
  const full =
    show &&
    (await tvMazeFetch<TvMazeShow>(
      `/shows/${show.id}?embed[]=previousepisode&embed[]=nextepisode`,
      BACKGROUND_REPEATS,
    ));
  if (!full) return null;
  const last = airInfo(full._embedded?.previousepisode, overrides);
  const next = airInfo(full._embedded?.nextepisode, overrides);
  const today = utcDate(new Date());
  const isAhead = (episode: typeof last) => (episode?.airdate?.slice(0, 10) ?? '') > today;
  // A correction can postpone an episode that TVmaze counts as aired.
  if (isAhead(last)) return { last: null, next: last };
  return next?.airdate && !isAhead(next) ? { last: next, next: null } : { last, next };
}

const stampMaps = createMemoryCache<StampMap>({ ttlMs: 1_800_000 });

/** The air instants of a show's episodes; empty if TVmaze lacks the show or the request fails. */
export async function getShowEpisodeAirstamps(
  imdbId: string | null | undefined,
): Promise<StampMap> {
  const stamps: StampMap = new Map();
  if (!imdbId) return stamps;
  const cached = stampMaps.get(imdbId);
  if (cached) return cached;
  const show = await getTvMazeShowByImdb(imdbId);
  const episodes = show?.id && (await tvMazeFetch<TvMazeEpisode[]>(`/shows/${show.id}/episodes`));
  for (const { season, number, airstamp, airtime, airdate } of Array.isArray(episodes)
    ? episodes
    : []) {
    const stamp = preciseTvMazeAirstamp(airstamp, airtime, airdate);
    if (season && number && stamp) stamps.set(`S${season}E${number}`, stamp);
  }
  stampMaps.set(imdbId, stamps);
  return stamps;
}

export function attachEpisodeAirstamps(
  episodes: TmdbEpisode[] | null | undefined,
  stamps: StampMap | null | undefined,
): TmdbEpisode[] {
  if (!episodes?.length || !stamps?.size) return episodes ?? [];
  return episodes.map((episode) => {
    const airstamp = stamps.get(`S${episode.season_number}E${episode.episode_number}`);
    if (!airstamp || isOtherEpisode(airstamp, episode.air_date)) return episode;
    return { ...episode, airstamp };
  });
}

/** Gives episodes their precise air times: TVmaze's first, then the admins', which win. */
export async function enrichEpisodesWithAirStamps(
  tvId: TmdbId | null | undefined,
  episodes: TmdbEpisode[] | null | undefined,
): Promise<TmdbEpisode[]> {
  if (!tvId || !episodes?.length) return episodes ?? [];
  const ids = await getExternalIds(tvId).catch(() => null);
  const stamps = await getShowEpisodeAirstamps(ids?.imdb_id);
  return applyEpisodeAirOverrides(tvId, attachEpisodeAirstamps(episodes, stamps));
}

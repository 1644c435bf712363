import { pause } from '@/core/async/pause';
import { withTimeout } from '@/core/async/timeout';
import { deviceStorage } from '@/core/deviceStorage';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { settings } from '@/core/settings';
import { isExpired, MINUTE_MS, utcDate } from '@/core/values/calendarDay';
import { listOf, parsedRecordOf } from '@/core/values/jsonValues';

import {
  applyEpisodeAirOverrideRows,
  applyEpisodeAirOverrides,
  type EpisodeAirOverride,
} from './airOverrides';
import { type AirStamp, isOtherEpisode, preciseTvMazeAirstamp } from './airStamps';
import { getExternalIds, type TmdbId } from './tmdb';
import type { TmdbEpisode } from './tmdbRecords';

const TIMEOUT_MS = 8_000;
/**
 * TVmaze answers a device about 20 times in 10 seconds, then again after a short pause. Work in the
 * background takes only some of these calls, so that pages and ticks find some left.
 */
const WINDOW_MS = 10_000;
const BACKGROUND_CALLS = 12;
const REFUSED_PAUSE_MS = 2_000;
/** How long the background leaves TVmaze alone that doesn't answer at all. */
const SILENT_PAUSE_MS = 5 * MINUTE_MS;

const SHOW_IDS_KEY = 'vondrel_tvmaze_ids';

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

/** When the last calls were sent, oldest first. */
let sentAt: number[] = [];
let refusedAt = 0;
let silentAt = 0;

function hasRoom(): boolean {
  const isFull = sentAt.length === BACKGROUND_CALLS && !isExpired(sentAt[0]!, WINDOW_MS);
  return !isFull && isExpired(refusedAt, REFUSED_PAUSE_MS);
}

/** Resolves once TVmaze takes calls from the background again. */
export async function untilTvMazeHasRoom(): Promise<void> {
  while (!hasRoom()) await pause(500);
}

/**
 * Requests a TVmaze path; null on any failure, so that callers fall back to TMDB's dates. Undefined
 * when there were too many calls, and it can be asked again shortly.
 */
async function tvMazeFetch<Payload>(
  path: string,
  inBackground = false,
): Promise<Payload | null | undefined> {
  if (inBackground && !isExpired(silentAt, SILENT_PAUSE_MS)) return null;
  if (inBackground && !hasRoom()) return undefined;
  sentAt = [...sentAt, Date.now()].slice(-BACKGROUND_CALLS);
  try {
    return await withTimeout(TIMEOUT_MS, async (signal) => {
      const response = await fetch(settings.tvmazeBaseUrl + path, { signal });
      if (response.status !== 429) return response.ok ? ((await response.json()) as Payload) : null;
      refusedAt = Date.now();
      return undefined;
    });
  } catch {
    silentAt = Date.now();
    return null;
  }
}

export async function getTvMazeShowByImdb(
  imdbId: string | null | undefined,
  inBackground = false,
): Promise<TvMazeShow | null | undefined> {
  if (!imdbId) return null;
  return tvMazeFetch(`/lookup/shows?imdb=${encodeURIComponent(imdbId)}`, inBackground);
}

let showIds: Promise<Map<string, unknown>> | undefined;

/** TVmaze's ids by IMDb's. They never change, so a device looks each up only once. */
function readShowIds() {
  return (showIds ??= deviceStorage
    .getItem(SHOW_IDS_KEY)
    .catch(() => null)
    .then((text) => new Map(Object.entries(parsedRecordOf(text)))));
}

/** Requests what TVmaze has at a path of a show. */
async function fetchOfShow<Payload>(imdbId: string, path: string, inBackground?: boolean) {
  const ids = await readShowIds();
  if (!ids.has(imdbId)) {
    const show = await getTvMazeShowByImdb(imdbId, inBackground);
    if (!show?.id) return show === undefined ? undefined : null;
    ids.set(imdbId, show.id);
    void deviceStorage.setItem(SHOW_IDS_KEY, JSON.stringify(Object.fromEntries(ids)));
  }
  const found = await tvMazeFetch<Payload>(`/shows/${ids.get(imdbId)}${path}`, inBackground);
  // TVmaze may have joined the show with another.
  if (found === null) ids.delete(imdbId);
  return found;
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
  /** The episode before `last`, if TVmaze still lists that one as the next. */
  previous?: ReturnType<typeof airInfo>;
};

/**
 * The last and the next episode as corrected; one that airs today counts as the last. For work in
 * the background: undefined when TVmaze has no room for it now.
 */
export async function getEpisodeAirInfo(
  imdbId: string,
  overrides: EpisodeAirOverride[],
): Promise<EpisodeAirInfo | null | undefined> {
  const path = '?embed[]=previousepisode&embed[]=nextepisode';
  const full = await fetchOfShow<TvMazeShow>(imdbId, path, true);
  if (!full) return full;
  const last = airInfo(full._embedded?.previousepisode, overrides);
  const next = airInfo(full._embedded?.nextepisode, overrides);
  const today = utcDate(new Date());
  const isAhead = (episode: typeof last) => (episode?.airdate?.slice(0, 10) ?? '') > today;
  // A correction can postpone an episode that TVmaze counts as aired.
  if (isAhead(last)) return { last: null, next: last };
  return next?.airdate && !isAhead(next)
    ? { last: next, next: null, previous: last }
    : { last, next };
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
  const episodes = await fetchOfShow<TvMazeEpisode[]>(imdbId, '/episodes');
  if (episodes === undefined) return stamps;
  for (const { season, number, airstamp, airtime, airdate } of listOf<TvMazeEpisode>(episodes)) {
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

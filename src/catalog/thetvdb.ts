import { withTimeout } from '@/core/async/timeout';
import { logWarning } from '@/core/log';
import { settings } from '@/core/settings';

import { isOtherEpisode } from './airStamps';

const TIMEOUT_MS = 8_000;

let token: string | null = null;

/** The time limit covers the body too. The payload is null unless the request succeeded. */
function request<Payload>(path: string, options: RequestInit) {
  return withTimeout(TIMEOUT_MS, async (signal) => {
    const response = await fetch(settings.thetvdbBaseUrl + path, { ...options, signal });
    const payload = response.ok ? ((await response.json()) as Payload) : null;
    return { status: response.status, payload };
  });
}

async function login(): Promise<string | null> {
  try {
    const { status, payload } = await request<{ data?: { token?: string } }>('/login', {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ apikey: settings.thetvdbApiKey }),
    });
    if (!payload) throw new Error(`TVDB login failed (${status})`);
    token = payload.data?.token ?? null;
    return token;
  } catch (error) {
    logWarning('[tvdb] login failed:', error);
    return null;
  }
}

/** Requests a TheTVDB path; null on any failure. A rejected token is renewed once. */
async function tvdbFetch<Payload>(path: string): Promise<Payload | null> {
  const get = (bearer: string) =>
    request<Payload>(path, { headers: { Authorization: `Bearer ${bearer}` } });
  try {
    const bearer = token ?? (await login());
    if (!bearer) return null;
    let response = await get(bearer);
    if (response.status === 401) {
      token = null;
      const renewed = await login();
      if (!renewed) return null;
      response = await get(renewed);
    }
    return response.payload;
  } catch (error) {
    logWarning('[tvdb] request failed:', error, 'path:', path);
    return null;
  }
}

type TvdbEpisode = {
  seasonNumber: number;
  number: number;
  aired?: string | null;
  image?: string | null;
};

type EpisodesPayload = {
  data?: { episodes?: TvdbEpisode[] };
  links?: { next?: string | null };
};

/** All episodes of a series in TheTVDB's own numbers; null on any failure. */
export async function getTvdbEpisodes(tvdbId: number): Promise<TvdbEpisode[] | null> {
  const episodes: TvdbEpisode[] = [];
  for (let page = 0; ; page += 1) {
    const path = `/series/${tvdbId}/episodes/default?page=${page}`;
    const payload = await tvdbFetch<EpisodesPayload>(path);
    if (!payload?.data?.episodes) return null;
    episodes.push(...payload.data.episodes);
    if (!payload.links?.next) return episodes;
  }
}

/** TheTVDB's own picture of an episode that TMDB has at this date. */
export async function getTvdbEpisodeStill(
  tvdbId: number | string | null | undefined,
  season: number,
  episode: number,
  airDate?: string | null,
): Promise<string | null> {
  if (!tvdbId || !season || !episode) return null;
  const payload = await tvdbFetch<EpisodesPayload>(
    `/series/${tvdbId}/episodes/default?season=${season}`,
  );
  const found = payload?.data?.episodes?.find(
    ({ seasonNumber, number }) => seasonNumber === season && number === episode,
  );
  return (!isOtherEpisode(found?.aired, airDate) && found?.image) || null;
}

import { logWarning } from '@/core/log';
import { settings } from '@/core/settings';

let token: string | null = null;

async function login(): Promise<string | null> {
  try {
    const response = await fetch(`${settings.thetvdbBaseUrl}/login`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/json' },
      body: JSON.stringify({ apikey: settings.thetvdbApiKey }),
    });
    if (!response.ok) throw new Error(`TVDB login failed (${response.status})`);
    const { data } = (await response.json()) as { data?: { token?: string } };
    token = data?.token ?? null;
    return token;
  } catch (error) {
    logWarning('[tvdb] login failed:', error);
    return null;
  }
}

/** Requests a TheTVDB path; null on any failure. A rejected token is renewed once. */
async function tvdbFetch<Payload>(path: string): Promise<Payload | null> {
  const get = (bearer: string) =>
    fetch(settings.thetvdbBaseUrl + path, { headers: { Authorization: `Bearer ${bearer}` } });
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
    return response.ok ? ((await response.json()) as Payload) : null;
  } catch (error) {
    logWarning('[tvdb] request failed:', error, 'path:', path);
    return null;
  }
}

type EpisodesPayload = {
  data?: { episodes?: { seasonNumber: number; number: number; image?: string | null }[] };
};

/** TheTVDB's own picture of an episode. */
export async function getTvdbEpisodeStill(
  tvdbId: number | string | null | undefined,
  season: number,
  episode: number,
): Promise<string | null> {
  if (!tvdbId || !season || !episode) return null;
  const payload = await tvdbFetch<EpisodesPayload>(
    `/series/${tvdbId}/episodes/default?season=${season}`,
  );
  const found = payload?.data?.episodes?.find(
    ({ seasonNumber, number }) => seasonNumber === season && number === episode,
  );
  return found?.image ?? null;
}

import { tmdbUrl } from './tmdbUrl.ts';

const TIMEOUT_MS = 8000;

/** When a request that starts now has to end, with all that it needs from TMDB. */
export const tmdbDeadline = () => Date.now() + TIMEOUT_MS;

/** Retries stop once TMDB has refused everything for this long: they alone could keep the key over its limit. */
const MAX_REFUSED_MS = 2000;

/** After this long they start again: a function that was idle doesn't know whether TMDB still refuses. */
const RETRY_PAUSE_MS = 60_000;

/** The time of the first of these refusals; 0 while TMDB answers. */
let refusedSince = 0;

/**
 * TMDB's response for a path with its query, or null for an invalid path. All members share one key,
 * so a request over its rate limit is sent again while there is time.
 */
export async function fetchTmdb(
  path: unknown,
  deadline = tmdbDeadline(),
): Promise<Response | null> {
  const address = tmdbUrl(Deno.env.get('TMDB_API_URL') || 'https://api.themoviedb.org/3', path);
  if (!address) return null;
  address.searchParams.set('api_key', Deno.env.get('TMDB_API_KEY') ?? '');
  for (;;) {
    const response = await send(address, deadline);
    if (response.status !== 429) {
      refusedSince = 0;
      return response;
    }
    if (Date.now() - refusedSince > RETRY_PAUSE_MS) refusedSince = Date.now();
    if (Date.now() - refusedSince >= MAX_REFUSED_MS) return response;
    const seconds = Number(response.headers.get('retry-after')) || 1;
    // Not all at once, or the next burst is refused too.
    const delay = (seconds + Math.random() / 2) * 1000;
    if (Date.now() + delay >= deadline) return response;
    await new Promise((resolve) => setTimeout(resolve, delay));
  }
}

async function send(address: URL, deadline: number): Promise<Response> {
  try {
    const response = await fetch(address, {
      headers: { accept: 'application/json' },
      signal: AbortSignal.timeout(Math.max(0, deadline - Date.now())),
    });
    // Read here, so that the deadline covers the body too.
    return new Response(await response.text(), response);
  } catch (error) {
    // The runtime's error message may contain the URL, and with it the key.
    throw new Error(`TMDB did not respond (${error instanceof Error ? error.name : 'unknown'})`);
  }
}

export type TmdbTitle = {
  id: number;
  name?: string;
  title?: string;
  original_name?: string;
  original_title?: string;
  media_type?: string;
  backdrop_path?: string | null;
  poster_path?: string | null;
  first_air_date?: string;
  release_date?: string;
  original_language?: string;
};

/** The parsed response; null when TMDB does not know the path. */
export async function readTmdb<Body>(path: string): Promise<Body | null> {
  const response = await fetchTmdb(path);
  if (!response || response.status === 404) return null;
  if (!response.ok) throw new Error(`TMDB returned ${response.status}`);
  return (await response.json()) as Body;
}

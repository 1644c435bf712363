import { tmdbUrl } from './tmdbUrl.ts';

const TIMEOUT_MS = 8000;

/** TMDB's response for a path with its query, or null for an invalid path. */
export async function fetchTmdb(path: unknown): Promise<Response | null> {
  const address = tmdbUrl(Deno.env.get('TMDB_API_URL') || 'https://api.themoviedb.org/3', path);
  if (!address) return null;
  address.searchParams.set('api_key', Deno.env.get('TMDB_API_KEY') ?? '');
  try {
    const response = await fetch(address, {
      headers: { accept: 'application/json' },
      signal: AbortSignal.timeout(TIMEOUT_MS),
    });
    return new Response(await response.text(), { status: response.status });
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

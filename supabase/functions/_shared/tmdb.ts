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

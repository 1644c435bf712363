import { tmdbAddress } from './tmdbAddress.ts';

const TIME_LIMIT_MS = 8000;

/** TMDB's answer to a path with its query, or null for a path that is none. */
export async function askTmdb(path: unknown): Promise<Response | null> {
  const address = tmdbAddress(Deno.env.get('TMDB_API_URL') || 'https://api.themoviedb.org/3', path);
  if (!address) return null;
  address.searchParams.set('api_key', Deno.env.get('TMDB_API_KEY') ?? '');
  try {
    const response = await fetch(address, {
      headers: { accept: 'application/json' },
      signal: AbortSignal.timeout(TIME_LIMIT_MS),
    });
    return new Response(await response.text(), { status: response.status });
  } catch (error) {
    // The runtime's own message may hold the address, and with it the key.
    throw new Error(`TMDB did not answer (${error instanceof Error ? error.name : 'unknown'})`);
  }
}

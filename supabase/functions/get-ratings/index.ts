import { isFresh, renewRatings, type RatingsRow } from './renewRatings.ts';
import { backend } from '../_shared/backend.ts';
import { forMembers } from '../_shared/members.ts';
import { jsonResponse } from '../_shared/responses.ts';

/** The outside ratings of a title, looked up at most once a day. */
Deno.serve(
  forMembers(async (body) => {
    const tmdbId = Number(body.tmdb_id);
    const mediaType = body.media_type;
    if (!Number.isInteger(tmdbId) || tmdbId <= 0 || (mediaType !== 'movie' && mediaType !== 'tv')) {
      return jsonResponse({ error: 'A title needs tmdb_id and media_type.' }, 400);
    }
    const [stored, cinemascore] = await Promise.all([
      readStored(tmdbId, mediaType),
      mediaType === 'movie' ? readCinemascore(tmdbId) : null,
    ]);
    const row = isFresh(stored) ? stored : await renewRatings(tmdbId, mediaType, stored);
    return jsonResponse({
      imdb_rating: row?.imdb_rating ?? null,
      imdb_votes: row?.imdb_votes ?? null,
      rt_critic: row?.rt_critic ?? null,
      rt_audience: row?.rt_audience ?? null,
      metacritic: row?.metacritic ?? null,
      // Stored out of 10, returned out of 5: the app would mistake a low value for one out of 5.
      letterboxd: row?.letterboxd ? row.letterboxd / 2 : null,
      cinemascore,
    });
  }),
);

async function readStored(tmdbId: number, mediaType: string): Promise<RatingsRow | null> {
  const { data, error } = await backend
    .from('ratings_cache')
    .select('*')
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType)
    .maybeSingle();
  if (error) throw error;
  return data;
}

async function readCinemascore(tmdbId: number): Promise<string | null> {
  const { data } = await backend
    .from('cinemascore_films')
    .select('grade')
    .eq('tmdb_id', tmdbId)
    .order('matched_at', { ascending: false, nullsFirst: false })
    .order('cinemascore_id')
    .limit(1);
  return data?.[0]?.grade ?? null;
}

import { backend } from '../_shared/backend.ts';
import { later } from '../_shared/later.ts';
import { nameTitle } from '../_shared/nameTitle.ts';
import { readSource } from '../_shared/sources.ts';
import { fetchTmdb } from '../_shared/tmdb.ts';

export type RatingsRow = {
  tmdb_id: number;
  media_type: string;
  title?: string | null;
  poster_path?: string | null;
  year?: number | null;
  release_date?: string | null;
  genre_ids?: number[] | null;
  imdb_rating?: number | null;
  imdb_votes?: number | null;
  rt_critic?: number | null;
  rt_audience?: number | null;
  metacritic?: number | null;
  letterboxd?: number | null;
  sync_status: string;
  updated_at: string;
};

type Ratings = Pick<
  RatingsRow,
  'imdb_rating' | 'imdb_votes' | 'rt_critic' | 'rt_audience' | 'metacritic' | 'letterboxd'
>;

const DAY_MS = 24 * 60 * 60 * 1000;

/** A row that waits for its first look-up is never fresh. */
export function isFresh(row: RatingsRow | null): boolean {
  return !!row && row.sync_status !== 'pending' && Date.now() - Date.parse(row.updated_at) < DAY_MS;
}

/** Fetches and stores a title's ratings. When the source fails, the stale row is returned. */
export async function renewRatings(
  tmdbId: number,
  mediaType: string,
  stored: RatingsRow | null,
): Promise<RatingsRow | null> {
  const source = Deno.env.get('RATINGS_URL');
  if (!source) return stored;
  const [ratings, facts] = await Promise.all([
    readSource<Ratings>(`${source}/${mediaType}/${tmdbId}`, { key: Deno.env.get('RATINGS_KEY') }),
    readFacts(`/${mediaType}/${tmdbId}`),
  ]).catch((error) => {
    if (!stored) throw error;
    console.warn('[get-ratings]', error);
    return [];
  });
  if (ratings === undefined) return stored;

  const { names, ...columns } = facts ?? {};
  // Neither source knows the id: members can send any.
  if (!stored && !ratings && !names) return null;
  const key = { tmdb_id: tmdbId, media_type: mediaType };
  const renewed = {
    ...columns,
    ...(ratings && rowRatings(ratings)),
    ...key,
    sync_status: ratings || stored?.sync_status === 'ok' ? 'ok' : 'failed',
    updated_at: new Date().toISOString(),
  };
  const { error } = await backend
    .from('ratings_cache')
    .upsert(renewed, { onConflict: 'tmdb_id,media_type' });
  if (error) console.warn('[get-ratings]', error.message);
  // The catalogue proxy stores the name in the app's language, perhaps at this very moment.
  if (names && !stored?.title) later(nameTitle(key, names));
  return { ...stored, ...renewed };
}

function rowRatings(ratings: Ratings): Ratings {
  return {
    imdb_rating: ratings.imdb_rating ?? null,
    imdb_votes: ratings.imdb_votes ?? null,
    rt_critic: ratings.rt_critic ?? null,
    rt_audience: ratings.rt_audience ?? null,
    metacritic: ratings.metacritic ?? null,
    letterboxd: ratings.letterboxd ? ratings.letterboxd * 2 : null,
  };
}

/** The fields that browsing by rating filters on and displays. */
async function readFacts(path: string) {
  const response = await fetchTmdb(path);
  if (!response?.ok) return null;
  const details = await response.json();
  const date: string | null = details.release_date || details.first_air_date || null;
  return {
    names: { title: details.title ?? details.name, poster_path: details.poster_path ?? null },
    year: date ? Number(date.slice(0, 4)) : null,
    release_date: date,
    genre_ids: (details.genres ?? []).map((genre: { id: number }) => genre.id),
  };
}

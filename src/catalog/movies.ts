import { queryInChunks } from '@/core/bulkReads';
import type { Row } from '@/core/database';
import { logWarning } from '@/core/log';
import { supabase } from '@/core/supabase';

import { getMovieDetails } from './tmdb';
import type { TmdbSearchResult, TmdbTitleDetails } from './tmdbRecords';
import { hitName } from './tmdbSearch';

/** A row of the film catalogue that all members share. */
export type MovieCacheRow = Row<'movies'>;

type Film = Partial<TmdbTitleDetails> & Pick<TmdbSearchResult, 'genre_ids'>;
type Id = number | null | undefined;

function genreIdsOf(film: Film): number[] | null {
  const ids = (film.genres ?? film.genre_ids ?? [])
    .map((genre) => (typeof genre === 'object' ? genre?.id : genre))
    .filter(Boolean);
  return ids.length > 0 ? ids : null;
}

/** Saves a film's TMDB details. An existing row is overwritten, even by missing fields. */
export async function ensureMovie(tmdbId: Id, film?: Film | null): Promise<MovieCacheRow | null> {
  if (!tmdbId || !film) return null;
  const now = new Date().toISOString();
  const { data, error } = await supabase
    .from('movies')
    .upsert(
      {
        tmdb_id: tmdbId,
        title: hitName(film),
        poster_path: film.poster_path || null,
        backdrop_path: film.backdrop_path || null,
        overview: film.overview || null,
        release_date: film.release_date || null,
        runtime: film.runtime || null,
        genre_ids: genreIdsOf(film),
        popularity: film.popularity ?? null,
        vote_average: film.vote_average ?? null,
        last_tmdb_sync: now,
        updated_at: now,
      },
      { onConflict: 'tmdb_id' },
    )
    .select()
    .single();
  if (error) logWarning('[movies] ensureMovie failed:', error);
  return data;
}

export async function ensureMovieById(tmdbId: Id): Promise<MovieCacheRow | null> {
  if (!tmdbId) return null;
  try {
    return await ensureMovie(tmdbId, await getMovieDetails(tmdbId));
  } catch (error) {
    logWarning('[movies] ensureMovieById failed:', error);
    return null;
  }
}

export async function getMovie(tmdbId: Id): Promise<MovieCacheRow | null> {
  if (!tmdbId) return null;
  const { data, error } = await supabase
    .from('movies')
    .select()
    .eq('tmdb_id', tmdbId)
    .maybeSingle();
  if (error) logWarning('[movies] getMovie failed:', error);
  return data;
}

/** Rows by their TMDB id; films without one are absent. */
export async function getMoviesByIds(ids: Id[]): Promise<Map<number, MovieCacheRow>> {
  const rows = await queryInChunks(
    ids.filter((id): id is number => Boolean(id)),
    (part) => supabase.from('movies').select().in('tmdb_id', part),
  ).catch((error) => {
    logWarning('[movies] getMoviesByIds failed:', error);
    return [];
  });
  return new Map(rows.map((row) => [row.tmdb_id, row]));
}

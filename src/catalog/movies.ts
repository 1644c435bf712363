import { queryInChunks } from '@/core/backend/bulkReads';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { type LogTag, logWarning } from '@/core/log';

import { getMovieDetails } from './tmdb';
import type { TmdbTitleDetails } from './tmdbRecords';

/** A row of the film catalogue that all members share. */
export type MovieCacheRow = Row<'movies'>;

type Id = number | null | undefined;

async function readMovie(tag: LogTag, tmdbId: number): Promise<MovieCacheRow | null> {
  const { data, error } = await supabase
    .from('movies')
    .select()
    .eq('tmdb_id', tmdbId)
    .maybeSingle();
  if (error) logWarning(tag, error);
  return data;
}

/** A film's row, which the backend has stored before it returned these details. */
async function ensureMovie(
  tmdbId: Id,
  film?: TmdbTitleDetails | null,
): Promise<MovieCacheRow | null> {
  return tmdbId && film ? readMovie('[movies] ensureMovie failed:', tmdbId) : null;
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
  return tmdbId ? readMovie('[movies] getMovie failed:', tmdbId) : null;
}

/** Rows by their TMDB id; films without one are absent. No screen calls this. @public */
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

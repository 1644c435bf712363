import { queryInChunks } from '@/core/backend/bulkReads';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';

/** The critic scores of one film. */
export type MovieScores = Pick<Row<'ratings_cache'>, 'imdb_rating' | 'rt_critic' | 'metacritic'>;

/** Scores by TMDB id. A failure is logged and returns an empty map. */
export async function fetchMovieScoresByTmdbIds(ids: number[]): Promise<Map<number, MovieScores>> {
  const rows = await queryInChunks(
    ids.filter((id) => id > 0),
    (part) =>
      supabase
        .from('ratings_cache')
        .select('tmdb_id, imdb_rating, rt_critic, metacritic')
        .eq('media_type', 'movie')
        .in('tmdb_id', part),
  ).catch((error) => {
    logWarning('[movieScores] ratings_cache:', error);
    return [];
  });
  return new Map(rows.map(({ tmdb_id: id, ...scores }) => [id, scores]));
}

/** The rows with their scores; a row's own value stays where the scores have none. */
export function mergeMovieScores<Film extends { tmdb_id: number } & Partial<MovieScores>>(
  rows: Film[],
  scoresById: Map<number, MovieScores>,
): (Film & Partial<MovieScores>)[] {
  return rows.map((row) => {
    const scores = scoresById.get(row.tmdb_id);
    if (!scores) return row;
    return {
      ...row,
      imdb_rating: scores.imdb_rating ?? row.imdb_rating ?? null,
      rt_critic: scores.rt_critic ?? row.rt_critic ?? null,
      metacritic: scores.metacritic ?? row.metacritic ?? null,
    };
  });
}

/** "Meta 74 · Rotten 91% · IMDb 7.3"; null without any score. */
export function formatMovieScoresLine(scores: Partial<MovieScores> | null): string | null {
  const { metacritic, rt_critic: rotten, imdb_rating: imdb } = scores ?? {};
  const parts = [
    metacritic != null && `Meta ${Math.round(metacritic)}`,
    rotten != null && `Rotten ${Math.round(rotten)}%`,
    imdb != null && `IMDb ${imdb.toFixed(1)}`,
  ];
  return parts.filter(Boolean).join(' · ') || null;
}

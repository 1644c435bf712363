import { supabase } from '@/core/backend/supabase';

import { isRefusal, requireRows, sendImport } from './requests';

export type FilmScore = { tmdbId: number; title: string; posterPath: string | null; score: number };

/** Season 0 with episode 0 rates the series as a whole. */
export type EpisodeScore = { tmdbId: number; season: number; episode: number; score: number };

type Target = { tmdbId: number; season?: number; episode?: number };

export function scoreKey({ tmdbId, season, episode }: Target): string {
  return [tmdbId, season, episode].join('|');
}

/**
 * What the user has scored, of some titles or of all. A series has its score in a review, or in a rating
 * without an episode.
 */
export async function readScored(userId: string, tmdbIds?: number[]) {
  const [reviews, ratings] = await Promise.all([
    requireRows(() => {
      const query = supabase
        .from('reviews')
        .select('tmdbId:tmdb_id, media_type')
        .eq('user_id', userId)
        .not('score', 'is', null)
        .order('id');
      return tmdbIds ? query.in('tmdb_id', tmdbIds) : query;
    }),
    requireRows(() => {
      const query = supabase
        .from('episode_activity')
        .select('tmdbId:tmdb_id, season:season_number, episode:episode_number')
        .eq('user_id', userId)
        .eq('media_type', 'tv')
        .not('rating', 'is', null)
        .order('id');
      return tmdbIds ? query.in('tmdb_id', tmdbIds) : query;
    }),
  ]);
  const reviewed = reviews.map(({ tmdbId, media_type }) =>
    scoreKey(media_type === 'tv' ? { tmdbId, season: 0, episode: 0 } : { tmdbId }),
  );
  return { reviewed: new Set(reviewed), rated: new Set(ratings.map(scoreKey)) };
}

export type Scored = Awaited<ReturnType<typeof readScored>>;

export function hasScore({ reviewed, rated }: Scored, target: Target): boolean {
  return reviewed.has(scoreKey(target)) || rated.has(scoreKey(target));
}

type ReviewScore = Pick<EpisodeScore, 'tmdbId' | 'score'> & Partial<FilmScore>;

/** Saves scores; a review keeps its text, and its poster where none is known. Returns any refusal. */
async function writeReviews(userId: string, mediaType: 'movie' | 'tv', scores: ReviewScore[]) {
  const now = new Date().toISOString();
  // The rows of one request must have the same columns.
  const groups = [
    scores.filter((title) => title.posterPath),
    scores.filter((title) => !title.posterPath),
  ];
  for (const group of groups.filter(({ length }) => length)) {
    const rows = group.map(({ tmdbId, title, posterPath, score }) => ({
      user_id: userId,
      tmdb_id: tmdbId,
      media_type: mediaType,
      ...(title && { title }),
      ...(posterPath && { poster_path: posterPath }),
      score,
      updated_at: now,
    }));
    const written = await sendImport(
      supabase.from('reviews').upsert(rows, { onConflict: 'user_id,tmdb_id,media_type' }),
    );
    if (isRefusal(written)) return written;
  }
  return undefined;
}

export const writeFilmScores = (userId: string, scores: FilmScore[]) =>
  writeReviews(userId, 'movie', scores);

/**
 * Saves ratings and leaves the other feedback of their rows alone. A series that was scored on its own
 * page gets the score there. Returns any refusal.
 */
export async function writeEpisodeScores(
  userId: string,
  scores: EpisodeScore[],
  { reviewed, rated }: Scored,
) {
  const inReview = scores.filter((target) => reviewed.has(scoreKey(target)));
  const refusal = await writeReviews(userId, 'tv', inReview);
  if (refusal) return refusal;
  const rows = scores
    .filter((target) => !inReview.includes(target) || rated.has(scoreKey(target)))
    .map(({ tmdbId, season, episode, score }) => ({
      user_id: userId,
      tmdb_id: tmdbId,
      media_type: 'tv' as const,
      season_number: season,
      episode_number: episode,
      rating: score,
    }));
  if (!rows.length) return undefined;
  const written = await sendImport(
    supabase
      .from('episode_activity')
      .upsert(rows, { onConflict: 'user_id,tmdb_id,media_type,season_number,episode_number' }),
  );
  return isRefusal(written) ? written : undefined;
}

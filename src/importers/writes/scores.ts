import { supabase } from '@/core/backend/supabase';

import { isRefusal, requireRows, sendImport, writeInChunks } from './requests';

export type FilmScore = { tmdbId: number; title: string; posterPath: string | null; score: number };

/** Season 0 with episode 0 rates the series as a whole. */
export type EpisodeScore = { tmdbId: number; season: number; episode: number; score: number };

type Target = { tmdbId: number; season?: number; episode?: number };

export function scoreKey({ tmdbId, season, episode }: Target): string {
  return [tmdbId, season, episode].join('|');
}

/** What the user has scored. A series has its score in a review, or in a rating without an episode. */
async function readScored(userId: string, tmdbIds: number[]) {
  const [reviews, ratings] = await Promise.all([
    requireRows(() =>
      supabase
        .from('reviews')
        .select('tmdbId:tmdb_id, media_type')
        .eq('user_id', userId)
        .in('tmdb_id', tmdbIds)
        .not('score', 'is', null)
        .order('id'),
    ),
    requireRows(() =>
      supabase
        .from('episode_activity')
        .select('tmdbId:tmdb_id, season:season_number, episode:episode_number')
        .eq('user_id', userId)
        .eq('media_type', 'tv')
        .in('tmdb_id', tmdbIds)
        .not('rating', 'is', null)
        .order('id'),
    ),
  ]);
  const reviewed = reviews.map(({ tmdbId, media_type }) =>
    scoreKey(media_type === 'tv' ? { tmdbId, season: 0, episode: 0 } : { tmdbId }),
  );
  return { reviewed: new Set(reviewed), rated: new Set(ratings.map(scoreKey)) };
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

/** Saves ratings and leaves the other feedback of their rows alone. Returns any refusal. */
async function writeRatings(userId: string, scores: EpisodeScore[]) {
  const rows = scores.map(({ tmdbId, season, episode, score }) => ({
    user_id: userId,
    tmdb_id: tmdbId,
    media_type: 'tv' as const,
    season_number: season,
    episode_number: episode,
    rating: score,
  }));
  return sendImport(
    supabase
      .from('episode_activity')
      .upsert(rows, { onConflict: 'user_id,tmdb_id,media_type,season_number,episode_number' }),
  );
}

export type ScoreOutcome = 'added' | 'replaced' | 'kept' | 'refused';

/**
 * Saves scores and tells what became of each. Whether there is one already is read each time: an import takes
 * minutes, in which the member may score on another device.
 */
export async function saveScores(
  userId: string,
  scores: (FilmScore | EpisodeScore)[],
  { replaceExisting }: { replaceExisting: boolean },
): Promise<ScoreOutcome[]> {
  if (!scores.length) return [];
  const { reviewed, rated } = await readScored(
    userId,
    scores.map(({ tmdbId }) => tmdbId),
  );
  const known = new Set([...reviewed, ...rated]);
  const outcomes = scores.map((score): ScoreOutcome => {
    const key = scoreKey(score);
    if (known.has(key)) return replaceExisting ? 'replaced' : 'kept';
    known.add(key);
    return 'added';
  });

  const writes = scores.filter((_, index) => outcomes[index] !== 'kept');
  const films = writes.filter((score) => !('season' in score));
  const others = writes.filter((score) => 'season' in score);
  // A series that was scored on its own page has its score there.
  const series = others.filter((score) => reviewed.has(scoreKey(score)));
  const ratings = others.filter((score) => !series.includes(score) || rated.has(scoreKey(score)));
  const size = scores.length;
  const refused: (FilmScore | EpisodeScore)[] = [
    ...(await writeInChunks(films, size, (part) => writeReviews(userId, 'movie', part))),
    ...(await writeInChunks(series, size, (part) => writeReviews(userId, 'tv', part))),
    ...(await writeInChunks(ratings, size, (part) => writeRatings(userId, part))),
  ];
  return scores.map((score, index) => (refused.includes(score) ? 'refused' : outcomes[index]!));
}

import { supabase } from '@/core/backend/supabase';

/** The members' average score of a title; null without votes. */
export type CommunityScore = { score: number | null; voteCount: number };

const VONDREL_SCORE_MIN = 1;
export const VONDREL_SCORE_MAX = 10;

export const VONDREL_SCORE_LABELS: Readonly<Record<number, string>> = {
  1: 'Awful',
  2: 'Bad',
  3: 'Poor',
  4: 'Weak',
  5: 'Average',
  6: 'Okay',
  7: 'Good',
  8: 'Great',
  9: 'Excellent',
  10: 'Masterpiece',
};

const NO_SCORE: CommunityScore = { score: null, voteCount: 0 };

export function parseVondrelScoreRow(row: unknown): CommunityScore {
  const { score, vote_count } = (row ?? {}) as { score?: unknown; vote_count?: unknown };
  const voteCount = Number(vote_count) || 0;
  const average = Number(score);
  if (voteCount <= 0 || score == null || !Number.isFinite(average)) return { ...NO_SCORE };
  return { score: average, voteCount };
}

/** Never cached, because the user may just have voted. Throws. */
export async function fetchVondrelScore(
  tmdbId: number,
  mediaType: string,
): Promise<CommunityScore> {
  const request = supabase.rpc('get_vondrel_score', {
    p_tmdb_id: tmdbId,
    p_media_type: mediaType,
  });
  const { data } = await request.throwOnError();
  return parseVondrelScoreRow(Array.isArray(data) ? data[0] : data);
}

/** A valid score (a whole number from 1 to 10), or null. */
export function clampVondrelScore(value: unknown): number | null {
  const score = Math.round(Number(value));
  return score >= VONDREL_SCORE_MIN && score <= VONDREL_SCORE_MAX ? score : null;
}

export function formatVondrelScore(value: unknown): string | null {
  const score = value == null || value === '' ? NaN : Number(value);
  return Number.isFinite(score) ? score.toFixed(1) : null;
}

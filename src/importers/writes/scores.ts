import { supabase } from '@/core/supabase';

import { isRefusal, readRows, sendImport } from './requests';

export type FilmScore = { tmdbId: number; title: string; posterPath: string | null; score: number };

/** Season 0 with episode 0 rates the series as a whole. */
export type EpisodeScore = { tmdbId: number; season: number; episode: number; score: number };

export function scoreKey(target: { tmdbId: number; season?: number; episode?: number }): string {
  return [target.tmdbId, target.season, target.episode].join('|');
}

/** The keys of everything the user has scored, and the refusal if some could not be read. */
export async function readScored(userId: string) {
  const [films, episodes] = await Promise.all([
    readRows(() =>
      supabase
        .from('reviews')
        .select('tmdbId:tmdb_id')
        .match({ user_id: userId, media_type: 'movie' })
        .not('score', 'is', null)
        .order('id'),
    ),
    readRows(() =>
      supabase
        .from('episode_activity')
        .select('tmdbId:tmdb_id, season:season_number, episode:episode_number')
        .eq('user_id', userId)
        .not('rating', 'is', null)
        .order('id'),
    ),
  ]);
  const rows = [...(isRefusal(films) ? [] : films), ...(isRefusal(episodes) ? [] : episodes)];
  return { scored: new Set(rows.map(scoreKey)), refusal: [films, episodes].find(isRefusal) };
}

/** Saves scores; a review keeps its text, and its poster where none is known. Returns any refusal. */
export async function writeFilmScores(userId: string, scores: FilmScore[]) {
  const now = new Date().toISOString();
  // The rows of one request must have the same columns.
  const groups = [
    scores.filter((film) => film.posterPath),
    scores.filter((film) => !film.posterPath),
  ];
  for (const group of groups.filter(({ length }) => length)) {
    const rows = group.map(({ tmdbId, title, posterPath, score }) => ({
      user_id: userId,
      tmdb_id: tmdbId,
      media_type: 'movie' as const,
      title,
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
export async function writeEpisodeScores(userId: string, scores: EpisodeScore[]) {
  const rows = scores.map(({ tmdbId, season, episode, score }) => ({
    user_id: userId,
    tmdb_id: tmdbId,
    media_type: 'tv' as const,
    season_number: season,
    episode_number: episode,
    rating: score,
  }));
  const written = await sendImport(
    supabase
      .from('episode_activity')
      .upsert(rows, { onConflict: 'user_id,tmdb_id,season_number,episode_number' }),
  );
  return isRefusal(written) ? written : undefined;
}

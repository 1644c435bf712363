import { supabase } from '@/core/backend/supabase';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { trimmedTextOrNull } from '@/core/values/jsonValues';

import { titleKey } from './titleKey';

/** The response of the ratings function. */
type RatingsBundle = {
  imdb_rating?: number | null;
  imdb_votes?: number | null;
  rt_critic?: number | null;
  rt_audience?: number | null;
  metacritic?: number | null;
  letterboxd?: number | string | null;
  cinemascore?: string | null;
};

/** The same, rounded and labelled as the ratings row shows it. */
export type RatingsDisplay = {
  imdb: string | null;
  imdbVotes: number | null;
  rtCritic: number | null;
  rtAudience: number | null;
  metacritic: number | null;
  letterboxd: string | null;
  cinemascore: string | null;
};

export type RatedTitle = { tmdbId?: number | string | null; mediaType?: string | null };

/** Ratings are cached for half an hour. */
export const RATINGS_TTL_MS = 30 * MINUTE_MS;

const ratings = createMemoryCache<RatingsDisplay>({ ttlMs: RATINGS_TTL_MS + 1 });

/** Letterboxd rates out of 5; some sources double the value. */
export function formatLetterboxdScore(value: unknown): string | null {
  const score = Number(value);
  if (!Number.isFinite(score) || score <= 0) return null;
  return Math.min(score > 5 ? score / 2 : score, 5).toFixed(1);
}

function toDisplay(bundle: RatingsBundle): RatingsDisplay {
  return {
    imdb: bundle.imdb_rating == null ? null : Number(bundle.imdb_rating).toFixed(1),
    imdbVotes: bundle.imdb_votes ?? null,
    rtCritic: bundle.rt_critic ?? null,
    rtAudience: bundle.rt_audience ?? null,
    metacritic: bundle.metacritic ?? null,
    letterboxd: formatLetterboxdScore(bundle.letterboxd),
    cinemascore: trimmedTextOrNull(bundle.cinemascore),
  };
}

async function cinemaScoreGrade(tmdbId: number | string): Promise<string | null> {
  try {
    const { data } = await supabase.rpc('get_cinemascore_grade', { p_tmdb_id: Number(tmdbId) });
    return trimmedTextOrNull(data);
  } catch {
    return null;
  }
}

/** A title's ratings. A failure returns all null and is not cached. */
export async function getRatings(
  title: RatedTitle & { releaseDate?: string | null },
): Promise<RatingsDisplay> {
  const { tmdbId, mediaType, releaseDate } = title;
  if (!tmdbId || !mediaType) return toDisplay({});
  const cached = ratings.get(titleKey(title.mediaType, title.tmdbId));
  if (cached) return cached;

  const { data, error } = await supabase.functions.invoke<RatingsBundle>('get-ratings', {
    body: { tmdb_id: tmdbId, media_type: mediaType, release_date: releaseDate || null },
  });
  if (error || !data) return toDisplay({});
  const display = toDisplay(data);
  if (!display.cinemascore && mediaType === 'movie') {
    display.cinemascore = await cinemaScoreGrade(tmdbId);
  }
  ratings.set(titleKey(title.mediaType, title.tmdbId), display);
  return display;
}

export function getCachedRatings(title: RatedTitle): RatingsDisplay | undefined {
  return ratings.get(titleKey(title.mediaType, title.tmdbId));
}

import { datePart, localToday } from '@/core/values/calendarDay';

export type RatingSource = 'imdb' | 'tmdb';

export type EpisodeRatingEntry = {
  seasonNumber: number;
  episodeNumber: number;
  title: string | null;
  airDate: string | null;
  /** 0 to 10, unrounded. */
  rating: number | null;
  source: RatingSource | null;
};

export type SeasonRatings = {
  seasonNumber: number;
  name: string;
  average: number | null;
  episodes: EpisodeRatingEntry[];
};

export type EpisodeRatingsPayload = {
  /** The source of at least half of the ratings. */
  source: RatingSource;
  seasons: SeasonRatings[];
  ratedCount: number;
  episodeCount: number;
  /** The episodes of all seasons in order. */
  flat: EpisodeRatingEntry[];
  imdbId: string | null;
};

/** Highest first. `ink` is the colour of text on `color`. */
export const RATING_TIERS = [
  { key: 'cinema', label: 'Absolute Cinema', min: 9, color: '#0F6E6A', ink: '#FFFFFF' },
  { key: 'awesome', label: 'Awesome', min: 8.5, color: '#1F9E6A', ink: '#FFFFFF' },
  { key: 'great', label: 'Great', min: 8, color: '#3DCB82', ink: '#0A0A0C' },
  { key: 'good', label: 'Good', min: 7, color: '#F7C81D', ink: '#131316' },
  { key: 'regular', label: 'Regular', min: 6, color: '#FF8A3D', ink: '#0A0A0C' },
  { key: 'poor', label: 'Rough', min: 0, color: '#5C4638', ink: '#FFFFFF' },
] as const;

const UNRATED_TIER = {
  key: 'none',
  label: 'NR',
  min: null,
  color: '#1D1D25',
  ink: '#8E8E99',
} as const;

export type RatingTier = (typeof RATING_TIERS)[number] | typeof UNRATED_TIER;

const isRating = (rating: number | null): rating is number => Number.isFinite(rating);

export function tierForRating(rating: number | null): RatingTier {
  return (isRating(rating) && RATING_TIERS.find((tier) => rating >= tier.min)) || UNRATED_TIER;
}

export function formatEpisodeRating(rating: number | null): string {
  return isRating(rating) ? rating.toFixed(1) : 'NR';
}

/** Identifies an episode among those of its series. */
export function epKey(episode: Pick<EpisodeRatingEntry, 'seasonNumber' | 'episodeNumber'>): string {
  return `${episode.seasonNumber}-${episode.episodeNumber}`;
}

/** A source's value as a rating; 0 and "N/A" mean none. */
export function parseRating(value: unknown): number | null {
  const rating = Number(value);
  return Number.isFinite(rating) && rating > 0 ? rating : null;
}

function isUnairedEpisode(airDate: string | null | undefined, now = new Date()): boolean {
  return (datePart(airDate) ?? '') > localToday(now);
}

/** A single vote of exactly 1 is somebody's placeholder, not a score. */
function isJunkPlaceholderRating(rating: number | null, voteCount?: number | null): boolean {
  return rating !== null && Math.abs(rating - 1) <= 1e-9 && (voteCount ?? 0) <= 1;
}

type Vote = { airDate?: string | null; rating: number | null; voteCount?: number | null };

function isUnusable({ airDate, rating, voteCount }: Vote): boolean {
  return isUnairedEpisode(airDate) || isJunkPlaceholderRating(rating, voteCount);
}

/** Drops the rating of an unaired episode, and a placeholder. */
export function sanitizeEpisodeRating(
  entry: EpisodeRatingEntry,
  voteCount?: number,
): EpisodeRatingEntry {
  return isUnusable({ ...entry, voteCount }) ? { ...entry, rating: null, source: null } : entry;
}

/** An episode's TMDB vote, when it may be shown. */
export function displayTmdbEpisodeVote(
  vote: Omit<Vote, 'rating'> & { voteAverage?: number | null },
) {
  const rating = parseRating(vote.voteAverage);
  return isUnusable({ ...vote, rating }) ? null : rating;
}

function averageOf(episodes: EpisodeRatingEntry[]): number | null {
  const ratings = episodes.flatMap((episode) => episode.rating ?? []);
  return ratings.length ? ratings.reduce((sum, rating) => sum + rating) / ratings.length : null;
}

/** Adds the averages, counts and dominant source; `fallback` is the source when nothing is rated. */
export function toPayload(
  seasons: Omit<SeasonRatings, 'average'>[],
  imdbId: string | null,
  fallback: RatingSource = 'tmdb',
): EpisodeRatingsPayload {
  const flat = seasons.flatMap((season) => season.episodes);
  const ratedCount = flat.filter((episode) => episode.rating !== null).length;
  const imdbCount = flat.filter((episode) => episode.source === 'imdb').length;
  const dominant = imdbCount * 2 >= ratedCount ? 'imdb' : 'tmdb';
  return {
    source: ratedCount ? dominant : fallback,
    seasons: seasons.map((season) => ({ ...season, average: averageOf(season.episodes) })),
    ratedCount,
    episodeCount: flat.length,
    flat,
    imdbId,
  };
}

/** A cleaned copy. A payload has no vote counts, so every rating of exactly 1 is dropped. */
export function sanitizeEpisodeRatingsPayload(
  payload: EpisodeRatingsPayload,
): EpisodeRatingsPayload {
  const seasons = payload.seasons.map((season) => ({
    ...season,
    episodes: season.episodes.map((episode) => sanitizeEpisodeRating(episode)),
  }));
  return toPayload(seasons, payload.imdbId, payload.source);
}

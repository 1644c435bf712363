import { getCachedTvRecord, getExternalIds, getSeasonEpisodes } from '@/catalog/tmdb';
import type { TmdbEpisode, TmdbSeason } from '@/catalog/tmdbRecords';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { HOUR_MS } from '@/core/values/calendarDay';
import { regularSeasons } from '@/tracking/showFacts';

import { type ImdbEpisodeScore, loadImdbEpisodeScores } from './imdbScores';
import {
  type EpisodeRatingEntry,
  type EpisodeRatingsPayload,
  parseRating,
  sanitizeEpisodeRating,
  sanitizeEpisodeRatingsPayload,
  toPayload,
} from './ratingRules';

export type RatedSeries = {
  tmdbId: number | null | undefined;
  /** In TMDB's numbering. */
  seasons?: TmdbSeason[] | null;
  imdbId?: string | null;
};

const cache = createMemoryCache<EpisodeRatingsPayload>({ ttlMs: HOUR_MS });

export function getCachedEpisodeRatings(tmdbId: RatedSeries['tmdbId']) {
  const payload = cache.get(String(tmdbId));
  return payload && sanitizeEpisodeRatingsPayload(payload);
}

const numberOf = ({ episodeNumber }: ImdbEpisodeScore) => episodeNumber;

/** The episodes that either source lists, rated by IMDb where it has a score and else by TMDB. */
function seasonEntries(
  { season_number: seasonNumber, episode_count }: TmdbSeason,
  episodes: TmdbEpisode[],
  scores: ImdbEpisodeScore[],
): EpisodeRatingEntry[] {
  const onTmdb = new Map(episodes.map((episode) => [episode.episode_number, episode]));
  const ofSeason = scores.filter((score) => score.seasonNumber === seasonNumber);
  // IMDb counts some anime on from season to season, the app counts each from 1.
  const earlier = scores.filter((score) => score.seasonNumber < seasonNumber).map(numberOf);
  const first = Math.min(...ofSeason.map(numberOf));
  const skipped = earlier.length > 0 && first > Math.max(...earlier) ? first - 1 : 0;
  const onImdb = new Map(ofSeason.map((score) => [score.episodeNumber - skipped, score]));
  const listed = [...new Set([...onTmdb.keys(), ...onImdb.keys()])].filter(Boolean);
  const numbers = listed.length
    ? listed.sort((one, other) => one - other)
    : Array.from({ length: episode_count ?? 0 }, (_, index) => index + 1);

  return numbers.map((episodeNumber) => {
    const tmdb = onTmdb.get(episodeNumber);
    const imdb = onImdb.get(episodeNumber);
    const rating = imdb?.rating ?? parseRating(tmdb?.vote_average);
    const source = imdb?.rating ? 'imdb' : 'tmdb';
    const entry: EpisodeRatingEntry = {
      seasonNumber,
      episodeNumber,
      title: tmdb?.name || imdb?.title || null,
      airDate: tmdb?.air_date || null,
      rating,
      source: rating === null ? null : source,
    };
    return sanitizeEpisodeRating(
      entry,
      (imdb?.rating ? imdb.votes : null) ?? tmdb?.vote_count ?? 0,
    );
  });
}

/**
 * The ratings of all regular episodes. Throws when neither source can tell those of a season. Cached for
 * an hour when TMDB could be read.
 */
export async function getEpisodeRatings(series: RatedSeries): Promise<EpisodeRatingsPayload> {
  const { tmdbId } = series;
  if (!tmdbId) return toPayload([], null);
  const cached = getCachedEpisodeRatings(tmdbId);
  if (cached) return cached;

  const given = regularSeasons(series.seasons);
  const plan = given.length ? given : regularSeasons(getCachedTvRecord(tmdbId)?.seasons);
  const imdbId = series.imdbId || (await getExternalIds(tmdbId).catch(() => null))?.imdb_id || null;
  const scores = [...(await loadImdbEpisodeScores(imdbId)).values()];
  let isComplete = true;
  const seasons = await Promise.all(
    plan.map(async (season) => {
      const seasonNumber = season.season_number;
      const episodes = await getSeasonEpisodes(tmdbId, seasonNumber).catch((error) => {
        const isUnknown = error.status === 404;
        if (!isUnknown && !scores.some((one) => one.seasonNumber === seasonNumber)) throw error;
        isComplete &&= isUnknown;
        return [];
      });
      const name = season.name || `Season ${seasonNumber}`;
      return { seasonNumber, name, episodes: seasonEntries(season, episodes, scores) };
    }),
  );
  const payload = toPayload(seasons, imdbId);
  if (isComplete) cache.set(String(tmdbId), payload);
  return payload;
}

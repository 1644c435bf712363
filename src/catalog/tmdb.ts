import type { MediaType } from '@/core/backend/database';
import { createInFlight, createMemoryCache } from '@/core/loading/memoryCache';
import { HOUR_MS } from '@/core/values/calendarDay';

import { applyEpisodeAirOverrides, applyTvDetailsAirOverrides } from './airOverrides';
import { storedGenres } from './genreNames';
import { titleKey } from './titleKey';
import type {
  ExternalIds,
  TmdbCastMember,
  TmdbCredits,
  TmdbEpisode,
  TmdbImage,
  TmdbImages,
  TmdbSearchResult,
  TmdbTitleDetails,
} from './tmdbRecords';
import { TMDB_IMAGE_LANGUAGES, TMDB_LANGUAGE, tmdbFetch } from './tmdbRequest';

/** A number, or its string form from a route or a stored row. */
export type TmdbId = number | string;

const LANGUAGE = `language=${TMDB_LANGUAGE}`;
const DETAILS_QUERY = `${LANGUAGE}&append_to_response=videos,credits,images,recommendations&include_image_language=${TMDB_IMAGE_LANGUAGES}`;

const CACHED = { capacity: 200, ttlMs: 12 * HOUR_MS };
const details = createMemoryCache<TmdbTitleDetails>(CACHED);
const seriesRecords = createMemoryCache<TmdbTitleDetails>(CACHED);

/**
 * The full details of a series, its next and last episode at their corrected dates. When the
 * corrections can't be read, TMDB's dates are returned for the page to open, but marked and not
 * cached.
 */
export async function getTvShowDetails(tvId: TmdbId): Promise<TmdbTitleDetails> {
  const payload = await tmdbFetch<TmdbTitleDetails>(`/tv/${tvId}?${DETAILS_QUERY}`);
  const corrected = await applyTvDetailsAirOverrides(tvId, payload).catch(() => null);
  if (!corrected) return { ...payload, lacks_air_overrides: true };
  details.set(titleKey('tv', tvId), corrected);
  seriesRecords.set(`${tvId}`, corrected);
  return corrected;
}

/**
 * The same without videos, credits, images and recommendations, which make up nine tenths of it.
 * For progress and schedules, so it rejects when the corrections can't be read.
 */
export async function getTvShowRecord(tvId: TmdbId): Promise<TmdbTitleDetails> {
  const payload = await tmdbFetch<TmdbTitleDetails>(`/tv/${tvId}?${LANGUAGE}`);
  const corrected = await applyTvDetailsAirOverrides(tvId, payload);
  seriesRecords.set(`${tvId}`, corrected);
  return corrected;
}

export async function getMovieDetails(movieId: TmdbId): Promise<TmdbTitleDetails> {
  const payload = await tmdbFetch<TmdbTitleDetails>(`/movie/${movieId}?${DETAILS_QUERY}`);
  details.set(titleKey('movie', movieId), payload);
  return payload;
}

/** Cached details, so that a title can render before any request. */
export function getCachedDetails(mediaType: string, id: TmdbId): TmdbTitleDetails | null {
  return details.get(titleKey(mediaType, id)) ?? null;
}

/** The last record of a series that was read, with or without its details. */
export function getCachedTvRecord(tvId: TmdbId): TmdbTitleDetails | null {
  return seriesRecords.get(`${tvId}`) ?? null;
}

/** Looks a title up by type and id; null if there is none or the request fails. */
export async function lookupTitleById(
  mediaType: string,
  id: TmdbId,
): Promise<TmdbTitleDetails | null> {
  const number = Number(id);
  if (!Number.isInteger(number) || number <= 0) return null;
  if (mediaType !== 'movie' && mediaType !== 'tv') return null;
  try {
    const payload = await tmdbFetch<TmdbTitleDetails>(`/${mediaType}/${id}?${LANGUAGE}`);
    return typeof payload.id === 'number' ? { ...payload, media_type: mediaType } : null;
  } catch {
    return null;
  }
}

export async function getPosterPath(mediaType: string, id: TmdbId): Promise<string | null> {
  const kind = mediaType === 'tv' ? 'tv' : 'movie';
  const { poster_path } = await tmdbFetch<TmdbTitleDetails>(`/${kind}/${id}?${LANGUAGE}`);
  return typeof poster_path === 'string' ? poster_path : null;
}

const backdrops = new Map<TmdbId, string | null>();
const backdropInFlight = createInFlight<string | null>();

/** A series' backdrop, requested once. Throws, and the next call asks again. */
export async function getTvBackdropPath(tvId: TmdbId | null | undefined): Promise<string | null> {
  if (!tvId) return null;
  const cached = backdrops.get(tvId);
  if (cached !== undefined) return cached;
  return backdropInFlight(`${typeof tvId}:${tvId}`, async () => {
    const known = getCachedTvRecord(tvId);
    const source =
      known && 'backdrop_path' in known
        ? known
        : await tmdbFetch<TmdbTitleDetails>(`/tv/${tvId}?${LANGUAGE}`);
    const path = source.backdrop_path || null;
    backdrops.set(tvId, path);
    return path;
  });
}

/** The fields that decide a series' category: language, countries and genres. */
export async function getTvClassifyMeta(tvId: TmdbId) {
  const show = await tmdbFetch<TmdbTitleDetails>(`/tv/${tvId}?${LANGUAGE}`);
  return {
    original_language: show.original_language ?? null,
    origin_country: show.origin_country ?? [],
    genres: storedGenres(show),
    genre_ids: (show.genres ?? []).map((genre) => Number(genre.id)).filter(Number.isFinite),
  };
}

export async function getTvEpisodeCount(tvId: TmdbId): Promise<number> {
  return (await tmdbFetch<TmdbTitleDetails>(`/tv/${tvId}`)).number_of_episodes || 1;
}

const byVote = (images: TmdbImage[] = []) =>
  [...images].sort((a, b) => (b.vote_average ?? 0) - (a.vote_average ?? 0));

/** A title's images, highest rated first. */
export async function getTitleImages(mediaType: string, id: TmdbId): Promise<TmdbImages> {
  const kind = mediaType === 'movie' ? 'movie' : 'tv';
  const images = await tmdbFetch<Partial<TmdbImages>>(
    `/${kind}/${id}/images?include_image_language=en,null`,
  );
  return {
    backdrops: byVote(images.backdrops),
    posters: byVote(images.posters),
    logos: byVote(images.logos),
  };
}

export async function getTitleCredits(mediaType: MediaType, id: TmdbId): Promise<TmdbCredits> {
  const { cast = [], crew = [] } = await tmdbFetch<Partial<TmdbCredits>>(
    `/${mediaType}/${id}/credits?${LANGUAGE}`,
  );
  return { cast, crew };
}

export async function getTitleRecommendations(
  mediaType: MediaType,
  id: TmdbId,
  page = 1,
): Promise<TmdbSearchResult[]> {
  const { results = [] } = await tmdbFetch<{ results?: TmdbSearchResult[] }>(
    `/${mediaType}/${id}/recommendations?${LANGUAGE}&page=${page}`,
  );
  return results.map((hit) => ({ ...hit, media_type: hit.media_type ?? mediaType }));
}

/**
 * The ids of a series elsewhere. They come with its record, so one that was read needs no request.
 */
export async function getExternalIds(tvId: TmdbId): Promise<ExternalIds> {
  return getCachedTvRecord(tvId)?.external_ids ?? tmdbFetch(`/tv/${tvId}/external_ids`);
}

const fetchSeason = (tvId: TmdbId, season: TmdbId) =>
  tmdbFetch<{ episodes?: TmdbEpisode[]; first_tmdb_number?: number }>(
    `/tv/${tvId}/season/${season}?${LANGUAGE}`,
  );

/** The episodes of a season at their corrected air times. */
export async function getSeasonEpisodes(
  tvId: TmdbId,
  seasonNumber: TmdbId,
): Promise<TmdbEpisode[]> {
  const { episodes = [] } = await fetchSeason(tvId, seasonNumber);
  return applyEpisodeAirOverrides(tvId, episodes);
}

/**
 * The number that TMDB itself gives a season's first episode, which is 1 everywhere in the app.
 * Services that take over TMDB's numbers know the season by these.
 */
export async function getFirstTmdbNumber(tvId: TmdbId, season: TmdbId): Promise<number> {
  return (await fetchSeason(tvId, season)).first_tmdb_number ?? 1;
}

const episodePath = (tvId: TmdbId, season: TmdbId, episode: TmdbId) =>
  `/tv/${tvId}/season/${season}/episode/${episode}`;

/** No screen calls this. @public */
export function getEpisodeDetails(
  tvId: TmdbId,
  season: TmdbId,
  episode: TmdbId,
): Promise<TmdbEpisode> {
  return tmdbFetch(`${episodePath(tvId, season, episode)}?${LANGUAGE}`);
}

export async function getEpisodeCredits(tvId: TmdbId, season: TmdbId, episode: TmdbId) {
  const credits = await tmdbFetch<Partial<TmdbCredits> & { guest_stars?: TmdbCastMember[] }>(
    `${episodePath(tvId, season, episode)}/credits`,
  );
  const { cast = [], crew = [], guest_stars: guestStars = [] } = credits;
  return { cast, crew, guestStars };
}

export async function getEpisodeImages(
  tvId: TmdbId,
  season: TmdbId,
  episode: TmdbId,
): Promise<TmdbImage[]> {
  const { stills = [] } = await tmdbFetch<{ stills?: TmdbImage[] }>(
    `${episodePath(tvId, season, episode)}/images`,
  );
  return stills;
}

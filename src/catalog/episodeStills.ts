import { createInFlight, createMemoryCache } from '@/core/loading/memoryCache';

import { posterUrl } from './images';
import { getTvdbEpisodeStill } from './thetvdb';
import {
  getExternalIds,
  getSeasonEpisodes,
  getTvBackdropPath,
  getTvShowRecord,
  type TmdbId,
} from './tmdb';

const stills = createMemoryCache<string | null>({ capacity: 200 });
const inFlight = createInFlight<string | null>();

/** Tries each source in order until one has an image. `skip` handles one that fails. */
async function findStill(tmdbId: TmdbId, season: number, episode: number, skip: () => null) {
  const episodes = await getSeasonEpisodes(tmdbId, season).catch(skip);
  const own = episodes?.find(({ episode_number }) => Number(episode_number) === Number(episode));
  if (own?.still_path) return posterUrl(own.still_path, 'w300');

  // The ids and the backdrop come with the record, so one request serves both.
  await getTvShowRecord(tmdbId).catch(skip);
  const ids = await getExternalIds(tmdbId).catch(skip);
  const still = await getTvdbEpisodeStill(ids?.tvdb_id, season, episode, own?.air_date);
  return still || posterUrl(await getTvBackdropPath(tmdbId).catch(skip), 'w780');
}

/** An episode's image, falling back to the series' image, then to null. Asks again after a failure. */
export async function getEpisodeStill(
  tmdbId: TmdbId | null | undefined,
  season: number | null | undefined,
  episode: number | null | undefined,
): Promise<string | null> {
  if (!tmdbId || !season || !episode) return null;
  const key = `${tmdbId}:${season}:${episode}`;
  const cached = stills.get(key);
  if (cached !== undefined) return cached;
  return inFlight(key, async () => {
    let hasFailed = false;
    const still = await findStill(tmdbId, season, episode, () => {
      hasFailed = true;
      return null;
    });
    if (!hasFailed) stills.set(key, still);
    return still;
  });
}

/** The cached image; undefined if it was never looked up. */
export function getCachedEpisodeStill(
  tmdbId: TmdbId | null | undefined,
  season: number | null | undefined,
  episode: number | null | undefined,
): string | null | undefined {
  if (!tmdbId || !season || !episode) return null;
  return stills.get(`${tmdbId}:${season}:${episode}`);
}

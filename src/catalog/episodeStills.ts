import { deviceStorage } from '@/core/deviceStorage';
import { createInFlight, createMemoryCache } from '@/core/loading/memoryCache';
import { parsedRecordOf, textOrNull } from '@/core/values/jsonValues';

import { posterUrl } from './images';
import { getTvdbEpisodeStill } from './thetvdb';
import { getExternalIds, getSeasonEpisodes, getTvBackdropPath, type TmdbId } from './tmdb';

const stills = createMemoryCache<string | null>({ capacity: 200 });
const inFlight = createInFlight<string | null>();

const KEPT_KEY = 'vondrel_episode_stills';
const MAX_KEPT = 50;

let kept: Promise<Map<string, unknown>> | undefined;

/** The device keeps the latest ones: Home shows the same few at each start, and each would cost a whole season. */
const readKept = () =>
  (kept ??= deviceStorage
    .getItem(KEPT_KEY)
    .catch(() => null)
    .then((text) => new Map(Object.entries(parsedRecordOf(text)))));

async function keep(key: string, still: string): Promise<void> {
  const entries = [...(await readKept()).set(key, still)].slice(-MAX_KEPT);
  await deviceStorage.setItem(KEPT_KEY, JSON.stringify(Object.fromEntries(entries)));
}

/** The episode's own image, from the first source that has one. `skip` handles a source that fails. */
async function findStill(tmdbId: TmdbId, season: number, episode: number, skip: () => null) {
  const episodes = await getSeasonEpisodes(tmdbId, season).catch(skip);
  const own = episodes?.find(({ episode_number }) => Number(episode_number) === Number(episode));
  if (own?.still_path) return posterUrl(own.still_path, 'w300');

  const ids = await getExternalIds(tmdbId).catch(skip);
  return getTvdbEpisodeStill(ids?.tvdb_id, season, episode, own?.air_date);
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
    const skip = () => {
      hasFailed = true;
      return null;
    };
    // With the month, as the image may be replaced or removed.
    const keptKey = `${key}:${new Date().getMonth()}`;
    const known = textOrNull((await readKept()).get(keptKey));
    const own = known || (await findStill(tmdbId, season, episode, skip));
    if (own && !known && !hasFailed) void keep(keptKey, own);
    const still = own || posterUrl(await getTvBackdropPath(tmdbId).catch(skip), 'w780');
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

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { type EpisodeHit, findByImdbId } from '@/catalog/tmdbSearch';
import {
  bestHit,
  normalizeForCompare,
  partialScore,
  searchHits,
  type TitleMatch,
  toMatch,
} from '@/importers/titleMatch';
import { lookUp } from '@/importers/writes/requests';

import type { ImdbCsvItem } from './parseImdbCsv';

/** More lenient than the TV Time scoring: no length penalty, and an empty title fits every hit. */
function pickSearchHit(
  hits: TmdbSearchResult[],
  item: Pick<ImdbCsvItem, 'title' | 'originalTitle' | 'year'>,
) {
  const title = normalizeForCompare(item.title);
  const original = normalizeForCompare(item.originalTitle);
  return bestHit(hits, (hit) => {
    const name = normalizeForCompare(hit.title ?? hit.name);
    const base = name === title || name === original ? 1000 : partialScore(name, title);
    const isSameYear =
      item.year && (hit.release_date ?? hit.first_air_date)?.startsWith(String(item.year));
    return base && base + (isSameYear ? 200 : 0);
  });
}

/** `tmdbId` is that of the series. */
type EpisodeMatch = { tmdbId: number; season: number; episode: number };

function toEpisodeMatch(hit: EpisodeHit | null | undefined): EpisodeMatch | null {
  if (!hit?.show_id || ![hit.season_number, hit.episode_number].every(Number.isFinite)) return null;
  return { tmdbId: hit.show_id, season: hit.season_number, episode: hit.episode_number };
}

/**
 * What the catalogue has under the item's IMDb id, else the film or series of its title. By title
 * alone an item of unknown kind could pass for a film: many episodes and games are named like one.
 */
export async function resolveImdbItem(
  item: ImdbCsvItem,
): Promise<TitleMatch | EpisodeMatch | null> {
  const { kind, title } = item;
  const found = await lookUp(() => findByImdbId(item.imdbId));
  const film = toMatch(found?.movie, 'movie', title);
  const series = toMatch(found?.tv, 'tv', title);
  const match = kind === 'tv' ? (series ?? film) : (film ?? series);
  if (match && kind !== 'episode') return match;
  if (found?.episode || kind === 'episode' || kind === 'unknown')
    return toEpisodeMatch(found?.episode);
  return toMatch(pickSearchHit((await searchHits(kind, title)) ?? [], item), kind, title);
}

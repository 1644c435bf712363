import { getSkippedNumbers } from '@/catalog/tmdb';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { findByImdbId } from '@/catalog/tmdbSearch';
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

/** A film or series by its IMDb id, else by its title. */
export async function resolveImdbItem(item: ImdbCsvItem): Promise<TitleMatch | null> {
  const { mediaType, title } = item;
  const found = await lookUp(() => findByImdbId(item.imdbId));
  const otherType = mediaType === 'tv' ? 'movie' : 'tv';
  const foundType = found?.[mediaType] ? mediaType : otherType;
  const match = toMatch(found?.[foundType], foundType, title);
  // IMDb names the types in the member's language, so an episode may be listed as a film.
  if (match || found?.episode) return match;
  return toMatch(pickSearchHit((await searchHits(mediaType, title)) ?? [], item), mediaType, title);
}

/** `tmdbId` is that of the series. */
type ImdbEpisodeMatch = { tmdbId: number; season: number; episode: number };

/** An episode by its IMDb id only. */
export async function resolveImdbEpisode(item: ImdbCsvItem): Promise<ImdbEpisodeMatch | null> {
  const hit = (await lookUp(() => findByImdbId(item.imdbId)))?.episode;
  if (!hit?.show_id || ![hit.season_number, hit.episode_number].every(Number.isFinite)) return null;
  const { show_id: tmdbId, season_number: season, episode_number: number } = hit;
  const skipped = await lookUp(() => getSkippedNumbers(tmdbId, season));
  return { tmdbId, season, episode: number - (skipped ?? 0) };
}

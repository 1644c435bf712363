import { type Hit, isLongEnough } from '@/admin/TitleSearch';
import { lookupTitleById } from '@/catalog/tmdb';
import { searchTitles } from '@/catalog/tmdbSearch';
import type { MediaType } from '@/core/backend/database';
import { plainInput } from '@/core/values/typedText';

export type TmdbIdQuery = { id: number; mediaType: MediaType | null };

const BRACKETED = /[([][^)\]]*[)\]]/g;
const KIND_OF_VIDEO =
  /(?:\bofficial\s+)?\b(?:trailer|teaser|featurette|clip|behind[ -]the[ -]scenes|opening\s+scene|first\s+look)\b.*/is;

/** The name of the film or series, as far as a video's title gives it away. */
export function cleanSearchSeed(rawTitle: string | null): string {
  const title = (rawTitle ?? '').replace(BRACKETED, (group) =>
    /official|hd|4k|subtitle|dub/i.test(group) ? '' : group,
  );
  return (title.split(/[|•]/)[0] || title)
    .replace(KIND_OF_VIDEO, '')
    .replace(/[-–—:]\s*$/, '')
    .trim();
}

/** Recognises a TMDB link, "movie/603", "tv:1399" and a bare id. */
export function parseTmdbIdQuery(typed: unknown): TmdbIdQuery | null {
  if (typeof typed !== 'string') return null;
  const text = plainInput(typed).trim();
  const [, type, digits] = /(?:^|[^a-z0-9])(movie|tv)[/:#=]+(\d{1,9})(?!\d)/i.exec(text) ?? [];
  if (Number(digits) > 0) {
    return { id: Number(digits), mediaType: type?.toLowerCase() === 'tv' ? 'tv' : 'movie' };
  }
  const id = Number(/^#?(\d{1,9})$/.exec(text)?.[1]);
  return id > 0 ? { id, mediaType: null } : null;
}

/** A bare number may be a title too. */
const shouldAlsoSearchByName = (query: TmdbIdQuery | null) => !query?.mediaType;

export const isSearchable = (text: string) => isLongEnough(text) || !!parseTmdbIdQuery(text);

/** Titles with that id first, then those of that name. */
export async function findTitles(text: string): Promise<(Hit & { via: 'id' | 'search' })[]> {
  const query = parseTmdbIdQuery(text);
  const types = query?.mediaType ? [query.mediaType] : ['movie', 'tv'];
  const [byId, byName] = await Promise.all([
    Promise.all(query ? types.map((type) => lookupTitleById(type, query.id)) : []),
    shouldAlsoSearchByName(query) && isLongEnough(text) ? searchTitles(text) : [],
  ]);
  const hits = [
    ...byId.flatMap((title) => (title ? { ...title, via: 'id' as const } : [])),
    ...byName.map((title) => ({ ...title, via: 'search' as const })),
  ];
  return hits.filter(
    (hit) =>
      hit === hits.find(({ id, media_type }) => id === hit.id && media_type === hit.media_type),
  );
}

export function nothingFoundText(text: string): string {
  const query = parseTmdbIdQuery(text);
  if (!query) return 'No titles found — try a shorter name, or paste the TMDB id.';
  const kind = query.mediaType ? { movie: 'movie', tv: 'TV show' }[query.mediaType] : null;
  return `No ${kind ?? 'movie or TV show'} with id ${query.id}.`;
}

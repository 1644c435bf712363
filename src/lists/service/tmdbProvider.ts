import { tmdbCollection, tmdbDiscover, tmdbList, tmdbTrending } from '@/catalog/tmdbLists';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { hitName } from '@/catalog/tmdbSearch';
import type { MediaType } from '@/core/backend/database';
import { yearSpanOf } from '@/lists/years';

import type { RawListItem } from './records';
import { COVER_SIZE, coversOf } from './sourceReads';

const PAGE_SIZE = 20;
const MAX_PAGES = 5;

export type TmdbConfig = {
  /** "collection", "discover" or "list"; anything else reads the trending titles. */
  source?: string;
  collectionId?: number;
  mediaType?: MediaType | 'all';
  params?: Record<string, string | number | boolean>;
  listType?: string;
  window?: 'day' | 'week';
  page?: number;
  limit?: number;
};

type Request = { list: { id: string }; config: TmdbConfig };

type Results = TmdbSearchResult[] & { totalResults?: number | null };

const isPaged = ({ source }: TmdbConfig) => source === 'discover' || source === 'list';

async function runQuery(config: TmdbConfig, page = config.page ?? 1): Promise<Results> {
  const mediaType = config.mediaType === 'tv' ? 'tv' : 'movie';
  if (config.source === 'discover') return tmdbDiscover(mediaType, { ...config.params, page });
  if (config.source === 'list') return tmdbList(mediaType, config.listType ?? 'popular', page);
  const trending = await tmdbTrending(config.mediaType, config.window);
  return trending.filter((hit) => hit.media_type !== 'person');
}

/** The distinct titles of the first pages. Once the total is known, the rest are read together. */
async function runQueryPaged(config: TmdbConfig): Promise<TmdbSearchResult[]> {
  const first = await runQuery(config, 1);
  const pageCount = Math.min(MAX_PAGES, Math.ceil((first.totalResults ?? Infinity) / PAGE_SIZE));
  const more = first.length < PAGE_SIZE ? 0 : Math.max(0, pageCount - 1);
  const others = await Promise.all(Array.from({ length: more }, (_, i) => runQuery(config, i + 2)));
  const titles = new Map<number, TmdbSearchResult>();
  for (const page of [first, ...others]) {
    for (const hit of page) if (!titles.has(hit.id)) titles.set(hit.id, hit);
    if (page.length < PAGE_SIZE) break;
  }
  return [...titles.values()];
}

/** In order of release, undated ones last. */
function sortedCollectionParts(parts: TmdbSearchResult[]) {
  const dateOf = (part: TmdbSearchResult) => part.release_date || '9999';
  return [...parts].sort(
    (one, other) => Number(dateOf(one) > dateOf(other)) - Number(dateOf(one) < dateOf(other)),
  );
}

const yearRangeOf = (parts: TmdbSearchResult[]) =>
  yearSpanOf(parts.map((part) => part.release_date)).yearRange;

async function readCollection({ collectionId = 0 }: TmdbConfig) {
  const collection = await tmdbCollection(collectionId);
  return { ...collection, parts: sortedCollectionParts(collection.parts ?? []) };
}

async function readTitles(config: TmdbConfig): Promise<TmdbSearchResult[]> {
  if (config.source === 'collection') return (await readCollection(config)).parts;
  if (isPaged(config)) return runQueryPaged(config);
  return (await runQuery(config)).slice(0, config.limit ?? PAGE_SIZE);
}

/** Lists that are read live from TMDB. */
export const tmdbProvider = {
  async getItems({ list, config }: Request): Promise<RawListItem[]> {
    return (await readTitles(config)).map((hit, position) => {
      const mediaType = hit.media_type === 'tv' ? 'tv' : 'movie';
      return {
        id: `${mediaType}:${hit.id}`,
        listId: list.id,
        tmdbId: hit.id,
        mediaType,
        title: hitName(hit),
        posterPath: hit.poster_path || null,
        releaseDate: hit.release_date || hit.first_air_date || null,
        position,
      };
    });
  },

  async getSummary({ config }: Pick<Request, 'config'>) {
    if (config.source === 'collection') {
      const { parts, poster_path, backdrop_path } = await readCollection(config);
      return {
        itemCount: parts.length,
        coverPosterPaths: poster_path ? [poster_path] : coversOf(parts.map((p) => p.poster_path)),
        backdropPath: backdrop_path || null,
        yearRange: yearRangeOf(parts),
      };
    }
    const results = await runQuery(config);
    const total = results.totalResults ?? null;
    const first = results.slice(0, COVER_SIZE);
    return {
      itemCount: total === null ? null : Math.min(total, MAX_PAGES * PAGE_SIZE),
      coverPosterPaths: coversOf(first.map((hit) => hit.poster_path)),
      backdropPath: first.find((hit) => hit.backdrop_path)?.backdrop_path ?? null,
      yearRange: null,
    };
  },
};

import { getPopularKdrama } from '@/catalog/popularKdrama';
import { getSeasonalAnime, type SeasonalAnimeItem } from '@/catalog/seasonalAnime';
import { readCountedPages } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';

import type { RawListItem } from './records';
import { COVER_SIZE, coversOf } from './sourceReads';
import { type TmdbConfig, tmdbProvider } from './tmdbProvider';

type DatabaseConfig = { table?: string; listIdColumn?: string };

export type ProviderConfig = DatabaseConfig & TmdbConfig;

type Request<Config> = { list: { id: string }; config: Config };

type ListSummary = { itemCount: number | null; coverPosterPaths: string[] };

/** Supplies the titles of an official list, and the summary for its card. */
type ContentProvider<Config = ProviderConfig> = {
  getItems(request: Request<Config>): Promise<RawListItem[]>;
  getSummary(request: Request<Config>): Promise<ListSummary>;
};

/** A configured table has the columns of the default one. */
function storedItems<Columns extends '*' | 'poster_path'>(
  { list, config }: Request<DatabaseConfig>,
  columns: Columns,
) {
  return supabase
    .from((config.table ?? 'official_list_items') as 'official_list_items')
    .select(columns, { count: 'exact' })
    .filter(config.listIdColumn ?? 'official_list_id', 'eq', list.id)
    .order('position');
}

const databaseProvider: ContentProvider<DatabaseConfig> = {
  async getItems(request) {
    const rows = await readCountedPages((from, to) =>
      storedItems(request, '*').order('id').range(from, to),
    );
    return rows.map((row) => ({
      id: row.id,
      listId: request.list.id,
      tmdbId: row.tmdb_id,
      mediaType: row.media_type,
      title: row.title,
      posterPath: row.poster_path,
      position: row.position,
    }));
  },
  async getSummary(request) {
    const first = storedItems(request, 'poster_path').limit(COVER_SIZE);
    const { data, count } = await first.throwOnError();
    const coverPosterPaths = coversOf(data.map((item) => item.poster_path));
    return { itemCount: count ?? coverPosterPaths.length, coverPosterPaths };
  },
};

async function readFeed(source: string | undefined, size: number): Promise<SeasonalAnimeItem[]> {
  if (source === 'anime_seasonal') return (await getSeasonalAnime({ perPage: size })).items;
  if (source !== 'kdrama_popular') return [];
  const pages = await Promise.all([
    getPopularKdrama({ limit: size, mediaType: 'tv' }),
    getPopularKdrama({ limit: size, mediaType: 'movie' }),
  ]);
  return pages.flatMap((page) => page.items).sort((one, other) => one.rank - other.rank);
}

async function feedItems({ list, config }: Request<{ source?: string }>, size: number) {
  const entries = (await readFeed(config.source, size)).slice(0, size);
  const titles = new Map<string, RawListItem>();
  for (const entry of entries) {
    const mediaType = entry.media_type === 'movie' ? 'movie' : 'tv';
    const id = `${mediaType}:${entry.tmdb_id}`;
    // Two parts of one season are separate entries but the same series.
    if (!entry.tmdb_id || entry.tmdb_id < 0 || titles.has(id)) continue;
    titles.set(id, {
      id,
      listId: list.id,
      tmdbId: entry.tmdb_id,
      mediaType,
      title: entry.title || entry.title_english || entry.title_romaji || entry.name || '',
      posterPath: entry.poster_path ?? null,
      releaseDate: entry.first_air_date || (entry.year ? `${entry.year}-01-01` : null),
      position: titles.size,
    });
  }
  return [...titles.values()];
}

/** This season's anime ("anime_seasonal") or the popular K-dramas ("kdrama_popular"). */
const seasonalFeedsProvider: ContentProvider = {
  getItems: (request) => feedItems(request, 200),
  async getSummary(request) {
    const items = await feedItems(request, 6);
    return { itemCount: null, coverPosterPaths: coversOf(items.map((item) => item.posterPath)) };
  },
};

const CONTENT_PROVIDERS = new Map<string, ContentProvider>([
  ['database', databaseProvider],
  ['tmdb', tmdbProvider],
  ['seasonal_feeds', seasonalFeedsProvider],
]);

export function resolveContentProvider(name: string): ContentProvider {
  const provider = CONTENT_PROVIDERS.get(name);
  if (!provider) throw new Error(`Unknown content provider: ${name}`);
  return provider;
}

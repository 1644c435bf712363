import { DAILY_GENRES } from '@/catalog/tmdbLists';
import type { MediaType, Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { utcDate } from '@/core/values/calendarDay';
import { isIranBuild } from '@/i18n/locales';

import type { ListSource, RawList, RawListItem } from './records';
import { coversOf, curatedList, searchAndPage } from './sourceReads';
import { type TmdbConfig, tmdbProvider } from './tmdbProvider';

const PAGE_SIZE = 40;
const REGION = 'US';
const TRENDING_MONTHS = 6;

type EntityRow = Row<'entities'>;

function variantParams(mediaType: MediaType, variant: string, now: Date): Record<string, string> {
  const date = mediaType === 'movie' ? 'primary_release_date' : 'first_air_date';
  if (variant === 'latest') return { sort_by: `${date}.desc`, [`${date}.lte`]: utcDate(now) };
  if (variant === 'all') return { sort_by: 'popularity.desc' };
  const since = new Date(now);
  since.setMonth(since.getMonth() - TRENDING_MONTHS);
  return { sort_by: 'popularity.desc', [`${date}.gte`]: utcDate(since) };
}

/** What to ask TMDB's discover for: one configuration per media type that the entity has. */
function discoverConfigsFor(entity: EntityRow, variant = 'trending'): TmdbConfig[] {
  const id = String(entity.tmdb_id);
  const config = (mediaType: MediaType, params: Record<string, string>): TmdbConfig => ({
    source: 'discover',
    mediaType,
    params: { ...params, ...variantParams(mediaType, variant, new Date()) },
  });
  if (entity.kind === 'network') return [config('tv', { with_networks: id })];
  if (entity.kind !== 'streaming') return [config('movie', { with_companies: id })];
  const offer = {
    with_watch_providers: id,
    watch_region: REGION,
    with_watch_monetization_types: 'flatrate',
  };
  return [config('movie', offer), config('tv', { ...offer, without_genres: DAILY_GENRES })];
}

/** An entity with a logo needs no pictures of its titles, and TMDB has none of a local provider's. */
async function summarize(entity: EntityRow) {
  const configs = entity.logo_path || entity.provider_slug ? [] : discoverConfigsFor(entity);
  const summaries = await Promise.all(configs.map((config) => tmdbProvider.getSummary({ config })));
  return {
    coverPosterPaths: coversOf(summaries.flatMap((summary) => summary.coverPosterPaths)),
    backdropPath:
      entity.backdrop_path ??
      summaries.find((summary) => summary.backdropPath)?.backdropPath ??
      null,
  };
}

async function toRawList(entity: EntityRow): Promise<RawList> {
  return {
    ...curatedList(entity),
    ...(await summarize(entity)),
    logoPath: entity.logo_path || null,
    logoContain: entity.logo_contain,
    contentProvider: entity.provider_slug || 'tmdb',
    category: entity.kind,
    tmdbId: entity.tmdb_id,
  };
}

async function getStreamingAdditions(entity: EntityRow, page: number): Promise<RawListItem[]> {
  if (!entity.watchmode_source_id) return [];
  const from = (page - 1) * PAGE_SIZE;
  const { data } = await supabase
    .from('streaming_additions')
    .select('tmdb_id, media_type, title, poster_path, added_date')
    .match({ source_id: entity.watchmode_source_id, region: REGION })
    .order('added_date', { ascending: false })
    .order('tmdb_id')
    .range(from, from + PAGE_SIZE - 1)
    .throwOnError();
  return data.map((row, index) => ({
    id: `${row.media_type}:${row.tmdb_id}`,
    listId: entity.id,
    tmdbId: row.tmdb_id,
    mediaType: row.media_type,
    title: row.title ?? '',
    posterPath: row.poster_path,
    releaseDate: row.added_date,
    addedAt: row.added_date,
    position: from + index,
  }));
}

/** A page of a local streaming provider's own catalogue. */
async function getProviderCatalog(listId: string, providerSlug: string, page: number) {
  if (!isIranBuild()) return [];
  const from = (page - 1) * PAGE_SIZE;
  const { data } = await supabase
    .from('titles')
    .select()
    .eq('provider_slug', providerSlug)
    .order('year', { ascending: false, nullsFirst: false })
    .order('media_type', { ascending: false })
    .order('updated_at', { ascending: false })
    .order('id')
    .range(from, from + PAGE_SIZE - 1)
    .throwOnError();
  return data.map((row, index): RawListItem => {
    const storedType = (row.tmdb_id && row.tmdb_media_type) || row.media_type;
    const mediaType = storedType === 'movie' ? 'movie' : 'tv';
    return {
      id: row.tmdb_id ? `${mediaType}:${row.tmdb_id}` : `filimo:${row.id}`,
      listId,
      tmdbId: row.tmdb_id,
      mediaType,
      title: row.title_fa || row.title_en || '',
      posterPath: row.poster_url,
      releaseDate: row.year ? `${row.year}-01-01` : null,
      position: from + index,
      providerUrl: row.provider_url,
    };
  });
}

async function readRow(id: string) {
  return (await supabase.from('entities').select().eq('id', id).maybeSingle().throwOnError()).data;
}

/** Streaming services, networks and studios. One failing summary fails the whole listing. */
export const entities: ListSource = {
  async getLists(filter) {
    let request = supabase.from('entities').select().eq('is_enabled', true).order('position');
    if (filter.category) request = request.eq('kind', filter.category);
    const { data } = await searchAndPage(request, 'title', filter).throwOnError();
    return Promise.all(data.filter((row) => !row.provider_slug || isIranBuild()).map(toRawList));
  },
  async getList(id) {
    const entity = await readRow(id);
    return entity && toRawList(entity);
  },
  async getItems(id, { variant = 'trending', page = 1 }) {
    const entity = await readRow(id);
    if (!entity) return [];
    if (entity.provider_slug) return getProviderCatalog(id, entity.provider_slug, page);
    if (variant === 'latest' && entity.kind === 'streaming') {
      return getStreamingAdditions(entity, page);
    }
    // TMDB's titles come in one batch: every page returns the same ones.
    const batches = await Promise.all(
      discoverConfigsFor(entity, variant).map((config) =>
        tmdbProvider.getItems({ list: entity, config }),
      ),
    );
    return batches.flat().map((item, position) => ({ ...item, position }));
  },
};

import { tmdbImagePath } from '@/catalog/images';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { MediaType } from '@/core/backend/database';
import type { LibraryRow } from '@/tracking/libraryRow';

import type { ShowDetailParams, TitleRecord } from './titlePage';

/** The title that a route names, null when it names none. */
export function titleRecordOf(params: ShowDetailParams | undefined): TitleRecord | null {
  const { item, result, tmdbId, mediaType } = params ?? {};
  if (item?.tmdb_id) return item;
  const named = result ?? { id: tmdbId, media_type: mediaType };
  if (!named.id) return null;
  return {
    tmdb_id: named.id,
    media_type: mediaTypeOf(named),
    title: result?.title || result?.name || null,
    poster_path: result?.poster_path ?? null,
  };
}

/** Whether more episodes are expected. */
export function isOngoing(details: TmdbTitleDetails | null): boolean {
  return details?.status === 'Returning Series' || Boolean(details?.in_production);
}

export function mediaTypeOf(record: { media_type?: string | null }): MediaType {
  return record.media_type === 'movie' ? 'movie' : 'tv';
}

type Titled = {
  record: TitleRecord;
  details: TmdbTitleDetails | null;
  /** The library row; it has the name of a title that the route gives only by its id. */
  row?: { stored: Partial<LibraryRow> };
};

/** The name to show and to store; null until one is known. */
export function displayTitle({ record, details, row }: Titled): string | null {
  return details?.title || details?.name || record.title || row?.stored.title || null;
}

export function posterPathOf({ record, details }: Titled): string | null {
  return tmdbImagePath(record.poster_path) || details?.poster_path || null;
}

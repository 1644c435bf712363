import type { TitleOrigin } from '@/catalog/titleKind';
import type { LibraryTvRow } from '@/tracking/libraryRow';

/** A library row as the screen holds it, plus classification data that has no columns. */
export type ShowRow = LibraryTvRow & Pick<TitleOrigin, 'genre_ids' | 'origin_country'>;

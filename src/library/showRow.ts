import type { TitleOrigin } from '@/catalog/titleKind';
import type { LibraryTvRow } from '@/tracking/libraryRow';

/** A library row as the screen holds it, with what was learnt about its category on the way. */
export type ShowRow = LibraryTvRow & Pick<TitleOrigin, 'genre_ids' | 'origin_country'>;

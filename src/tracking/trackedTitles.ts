import { useSyncExternalStore } from 'react';

import { titleKey } from '@/catalog/titleKey';
import type { MediaType } from '@/core/backend/database';
import { useFocusLoad } from '@/core/loading/useFocusLoad';

import { isTracked, type LibraryRow } from './libraryRow';
import {
  LIBRARY_GATE_TTL_MS,
  libraryFilms,
  librarySeries,
  type LibrarySnapshot,
  loadLibrary,
  wholeRows,
} from './libraryStore';

type TitleRow = Pick<LibraryRow, 'tmdb_id' | 'media_type' | 'status'>;

/** Which of these titles the signed-in user tracks, in any status. Throws. */
export async function getTrackedTmdbIds(tmdbIds: number[], mediaType: MediaType = 'tv') {
  const store = mediaType === 'tv' ? librarySeries : libraryFilms;
  const library: LibrarySnapshot<TitleRow> = await store.load();
  const ids = new Set(wholeRows(library).flatMap((row) => (isTracked(row) ? row.tmdb_id : [])));
  return new Set(tmdbIds.filter((id) => ids.has(id)));
}

type Marks = { series?: object[]; films?: object[]; keys: ReadonlySet<string> };

let marks: Marks = { keys: new Set() };

/** The same set while it holds the same titles, so that a tick or a repair renders no list again. */
function getTrackedKeys(): ReadonlySet<string> {
  const [series, films] = [librarySeries.getRows(), libraryFilms.getRows()];
  if (series !== marks.series || films !== marks.films) {
    const tracked = [...series, ...films].filter(isTracked);
    const keys = tracked.map((row) => titleKey(row.media_type, row.tmdb_id));
    const isSame = keys.length === marks.keys.size && keys.every((key) => marks.keys.has(key));
    marks = { series, films, keys: isSame ? marks.keys : new Set(keys) };
  }
  return marks.keys;
}

function subscribe(listener: () => void): () => void {
  const endings = [librarySeries, libraryFilms].map((store) => store.subscribe(listener));
  return () => endings.forEach((end) => end());
}

/** For pull to refresh on a screen with `useTrackedKeys`: shows at once what other devices have changed. */
export const refreshTrackedKeys = () => void loadLibrary(0);

/** The `titleKey`s of all titles that the user tracks, after every write of this device. */
export function useTrackedKeys(): ReadonlySet<string> {
  useFocusLoad(async () => (await loadLibrary()).forEach(wholeRows<TitleRow>), {
    tag: '[progress] library marks failed:',
    gate: {
      ttlMs: LIBRARY_GATE_TTL_MS,
      domains: ['watchlist'],
      readAt: () => Math.min(librarySeries.readAt(), libraryFilms.readAt()),
    },
    followsWrites: true,
  });
  return useSyncExternalStore(subscribe, getTrackedKeys);
}

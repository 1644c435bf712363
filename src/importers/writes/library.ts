import { catalogLibraryKey } from '@/catalog/titleKey';
import { queryInChunks } from '@/core/backend/bulkReads';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import {
  holdsPatch,
  type LibraryPatch,
  type LibraryRow,
  type NewLibraryRow,
} from '@/tracking/libraryRow';
import { addLibraryRows } from '@/tracking/libraryWrites';
import { changeProgress, writeIfUnchanged } from '@/tracking/progressWrites';

import { isRefusal, orRefusal, readRowsOrNone, writeInChunks } from './requests';

/** A run bumps the epochs once, at its end. */
const IMPORT_WRITE = { isImport: true, bump: false } as const;

const COLUMNS =
  'id, tmdb_id, media_type, title, poster_path, status, watched_count, total_episodes, watched_episodes, up_next_season, up_next_episode, show_status, last_progress_at, revision';

export type KnownRow = Pick<
  LibraryRow,
  | 'id'
  | 'tmdb_id'
  | 'media_type'
  | 'title'
  | 'poster_path'
  | 'status'
  | 'watched_count'
  | 'total_episodes'
  | 'watched_episodes'
  | 'up_next_season'
  | 'up_next_episode'
  | 'show_status'
  | 'last_progress_at'
  | 'revision'
>;

const keyOf = (row: Pick<LibraryRow, 'media_type' | 'tmdb_id'>) =>
  catalogLibraryKey(row.media_type, row.tmdb_id);

function readLibrary(userId: string, filter: Partial<Pick<LibraryRow, 'media_type' | 'tmdb_id'>>) {
  return readRowsOrNone(() =>
    supabase
      .from('watchlist')
      .select(COLUMNS)
      .match({ user_id: userId, ...filter })
      .order('id'),
  );
}

function readByIds(ids: string[]): Promise<KnownRow[]> {
  return queryInChunks(ids, (part) => supabase.from('watchlist').select(COLUMNS).in('id', part));
}

/** The user's library during one run: read once, then kept in step with the run's own writes. */
export async function openLibrary(userId: string, mediaType?: MediaType) {
  const rows = new Map<string, KnownRow>();
  const remember = (row: KnownRow) => rows.set(keyOf(row), row);
  (await readLibrary(userId, mediaType ? { media_type: mediaType } : {})).forEach(remember);

  return {
    userId,
    rows: () => [...rows.values()],
    get: (type: MediaType, tmdbId: number) => rows.get(catalogLibraryKey(type, tmdbId)),

    /** Reads a row that turned out to exist although the first read did not show it. */
    async fetch(type: MediaType, tmdbId: number): Promise<KnownRow | undefined> {
      const [row] = await readLibrary(userId, { media_type: type, tmdb_id: tmdbId });
      if (row) remember(row);
      return row;
    },

    /** Adds titles in one request and tells what became of each, in their order. */
    async add(entries: Omit<NewLibraryRow, 'user_id'>[]) {
      const added = new Set<string>();
      const refused = await writeInChunks(entries, entries.length, async (part) => {
        const owned = part.map((entry) => ({ ...entry, id: randomId(), user_id: userId }));
        const written = await orRefusal(async (isRepeat) => {
          const fresh = await addLibraryRows(owned, IMPORT_WRITE);
          // The first request may have added them, and only its response was lost.
          return isRepeat ? readByIds(owned.map(({ id }) => id)) : fresh;
        });
        for (const row of isRefusal(written) ? [] : written) {
          remember(row);
          added.add(keyOf(row));
        }
        return written;
      });
      return entries.map((entry) => {
        if (refused.includes(entry)) return 'refused';
        return added.delete(keyOf(entry)) ? 'added' : 'duplicate';
      });
    },

    /** Applies `change` to a row, to the stored one if it has moved on since. False when refused. */
    async update(row: KnownRow, change: (row: KnownRow) => LibraryPatch | null): Promise<boolean> {
      const patch = change(row);
      if (!patch || holdsPatch(row, patch)) return true;
      let base = row;
      const written = await orRefusal(() =>
        writeIfUnchanged(row, patch, IMPORT_WRITE).then(
          (saved) =>
            saved ?? changeProgress(row.id, (stored) => change((base = stored)), IMPORT_WRITE),
        ),
      );
      if (isRefusal(written)) return false;
      remember({ ...base, ...written });
      return true;
    },
  };
}

export type Library = Awaited<ReturnType<typeof openLibrary>>;

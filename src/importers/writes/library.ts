import { titleKey } from '@/catalog/titleKey';
import { inBatches } from '@/core/async/inBatches';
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
import { changeProgress, isRowGone, writeIfUnchanged } from '@/tracking/progressWrites';

import { isRefusal, orRefusal, readRowsOrNone, writeInChunks } from './requests';

/** A run bumps the epochs once, at its end. */
const IMPORT_WRITE = { isImport: true, bump: false } as const;

const COLUMNS =
  'id, tmdb_id, media_type, title, poster_path, status, watched_count, total_episodes, watched_episodes, up_next_season, up_next_episode, show_status, last_progress_at, created_at, is_imported, revision';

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
  | 'created_at'
  | 'is_imported'
  | 'revision'
>;

const keyOf = (row: Pick<LibraryRow, 'media_type' | 'tmdb_id'>) =>
  titleKey(row.media_type, row.tmdb_id);

function readLibrary(userId: string, filter: Partial<Pick<LibraryRow, 'media_type' | 'tmdb_id'>>) {
  return readRowsOrNone(() =>
    supabase
      .from('watchlist')
      .select(COLUMNS)
      .match({ user_id: userId, ...filter })
      .order('id'),
  );
}

/** The rows with these ids that are still in the library. */
export function readByIds(ids: string[]): Promise<KnownRow[]> {
  return queryInChunks(ids, (part) =>
    supabase.from('watchlist').select(COLUMNS).in('id', part).throwOnError(),
  );
}

/** A title of an export: its row if the library lacks it, or how to change the row that it has. */
type ImportedTitle = {
  entry: Omit<NewLibraryRow, 'user_id'>;
  /** False when refused. */
  update: (row: KnownRow) => Promise<boolean>;
};

/** A duplicate is a title that was added elsewhere during the run, and could not be read. */
export type SaveOutcome = 'added' | 'updated' | 'refused' | 'duplicate';

export const isSaved = (outcome: SaveOutcome) => outcome === 'added' || outcome === 'updated';

const UPDATES_AT_ONCE = 16;

/** The user's library during one run: read once, then kept in step with the run's own writes. */
export async function openLibrary(userId: string, mediaType?: MediaType) {
  const rows = new Map<string, KnownRow>();
  const remember = (row: KnownRow) => rows.set(keyOf(row), row);
  (await readLibrary(userId, mediaType ? { media_type: mediaType } : {})).forEach(remember);

  /** Adds titles in one request and tells what became of each, in their order. */
  async function add(entries: ImportedTitle['entry'][]): Promise<SaveOutcome[]> {
    const added = new Set<string>();
    const refused = await writeInChunks(entries, entries.length, async (part) => {
      const origin = { user_id: userId, is_imported: true };
      const owned = part.map((entry) => ({ ...entry, ...origin, id: randomId() }));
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
  }

  return {
    userId,
    rows: () => [...rows.values()],
    get: (type: MediaType, tmdbId: number) => rows.get(titleKey(type, tmdbId)),

    /**
     * Adds the titles that the library lacks and updates the others, also those that the member has added
     * since the run began. Tells what became of each, in their order.
     */
    async save(titles: ImportedTitle[]): Promise<SaveOutcome[]> {
      const fresh = titles.filter(({ entry }) => !rows.has(keyOf(entry)));
      const outcomes = await add(fresh.map(({ entry }) => entry));
      const outcomeOf = new Map(fresh.map((title, index) => [title, outcomes[index]]));
      return inBatches(titles, UPDATES_AT_ONCE, async (title) => {
        const outcome = outcomeOf.get(title) ?? 'duplicate';
        if (outcome !== 'duplicate') return outcome;
        const { media_type, tmdb_id } = title.entry;
        const row =
          rows.get(keyOf(title.entry)) ?? (await readLibrary(userId, { media_type, tmdb_id }))[0];
        if (!row) return outcome;
        remember(row);
        return (await title.update(row)) ? 'updated' : 'refused';
      });
    },

    /** Applies `change` to a row, to the stored one if it has moved on since. False when refused. */
    async update(row: KnownRow, change: (row: KnownRow) => LibraryPatch | null): Promise<boolean> {
      const patch = change(row);
      if (!patch || holdsPatch(row, patch)) return true;
      const saved = await orRefusal(async () => {
        const first = await writeIfUnchanged(row, patch, IMPORT_WRITE);
        if (first) return { ...row, ...first };
        const { before, written } = await changeProgress(row.id, change, IMPORT_WRITE);
        return { ...before, ...written };
      });
      if (isRefusal(saved)) {
        if (isRowGone(saved)) rows.delete(keyOf(row));
        return false;
      }
      remember(saved);
      return true;
    },
  };
}

export type Library = Awaited<ReturnType<typeof openLibrary>>;

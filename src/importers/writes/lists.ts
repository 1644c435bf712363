import { titleKey } from '@/catalog/titleKey';
import type { NewRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import type { TitleMatch } from '@/importers/titleMatch';

import { isRefusal, NEW_ROWS, requireRows, sendImport, writeInChunks } from './requests';

const ITEMS_PER_REQUEST = 100;

export function readLists(userId: string) {
  return requireRows(() =>
    supabase.from('lists').select('id, name').eq('user_id', userId).order('created_at').order('id'),
  );
}

/** The new list, or the refusal. */
export async function createImportedList(list: NewRow<'lists'>) {
  const row = { ...list, id: randomId() };
  const created = await sendImport(supabase.from('lists').upsert(row, NEW_ROWS));
  return isRefusal(created) ? created : row;
}

/** Returns a function that adds titles to a list and counts those added, refused and in it now. */
export async function openList(listId: string) {
  const items = await requireRows(() =>
    supabase.from('list_items').select('tmdb_id, media_type').eq('list_id', listId).order('id'),
  );
  const present = new Set(items.map((item) => titleKey(item.media_type, item.tmdb_id)));
  let size = items.length;

  return async (matches: TitleMatch[]) => {
    const rows: NewRow<'list_items'>[] = [];
    for (const { tmdbId, mediaType, title, posterPath } of matches) {
      if (present.has(titleKey(mediaType, tmdbId))) continue;
      present.add(titleKey(mediaType, tmdbId));
      rows.push({
        list_id: listId,
        tmdb_id: tmdbId,
        media_type: mediaType,
        title,
        poster_path: posterPath,
        is_imported: true,
      });
    }
    const refused = await writeInChunks(rows, ITEMS_PER_REQUEST, (part) =>
      sendImport(
        supabase
          .from('list_items')
          .upsert(part, { onConflict: 'list_id,tmdb_id,media_type', ignoreDuplicates: true }),
      ),
    );
    const added = rows.length - refused.length;
    size += added;
    return { added, failed: refused.length, size };
  };
}

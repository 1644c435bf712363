import { pause } from '@/core/async/pause';
import { chunk } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';

import { type KnownRow, readByIds } from './library';
import { isRefusal, NEW_ROWS, orRefusal, readRows, sendImport } from './requests';

/** Season and episode are null for a film. */
export type ImportedWatch = {
  row: KnownRow;
  season: number | null;
  episode: number | null;
  watchedAt: string | null;
};

const EPISODES_PER_REQUEST = 500;
const FILMS_PER_REQUEST = 100;
const IDS_PER_REQUEST = 200;

/** PostgreSQL's code for a foreign key without its row. */
const MISSING_REFERENCE = '23503';

const watchKey = (rowId: string | null, season: number | null, episode: number | null) =>
  `${rowId}|${season}|${episode}`;

function toLogRow(userId: string, { row, season, episode, watchedAt }: ImportedWatch) {
  const { tmdb_id, media_type, title, poster_path } = row;
  return {
    id: randomId(),
    user_id: userId,
    watchlist_id: row.id,
    tmdb_id,
    media_type,
    title,
    poster_path,
    season,
    episode,
    watched_at: watchedAt,
  };
}

/**
 * Logs each episode or film once, unless the log has it already, and counts new and failed rows.
 * The log has no unique key, so a title whose entries cannot be read waits for the next import.
 */
async function logWatches(
  userId: string,
  watches: ImportedWatch[],
  size: number,
  onSent?: (count: number) => void,
): Promise<{ inserted: number; failed: number }> {
  const wanted = new Set<string>();
  const logged = new Set<string>();
  const readIds = new Set<string>();

  async function readLogged(ids: string[]): Promise<void> {
    const rows = await readRows(() =>
      supabase
        .from('watch_log')
        .select('watchlist_id, season, episode')
        .in('watchlist_id', ids)
        .order('watchlist_id')
        .order('id'),
    );
    if (isRefusal(rows)) return;
    for (const id of ids) readIds.add(id);
    for (const row of rows) logged.add(watchKey(row.watchlist_id, row.season, row.episode));
  }

  /** Returns how many were logged. */
  async function send(watches: Map<string, ImportedWatch>): Promise<number> {
    const rows = [...watches.values()].map((watch) => toLogRow(userId, watch));
    if (!rows.length) return 0;
    const written = await sendImport(supabase.from('watch_log').upsert(rows, NEW_ROWS));
    if (!isRefusal(written)) {
      for (const key of watches.keys()) logged.add(key);
      return rows.length;
    }
    if (written.code !== MISSING_REFERENCE) return 0;
    // A title that the member has removed since must not cost the others their history.
    const present = await orRefusal(() => readByIds(rows.map((row) => row.watchlist_id)));
    const ids = new Set(isRefusal(present) ? [] : present.map(({ id }) => id));
    const rest = new Map([...watches].filter(([, { row }]) => ids.has(row.id)));
    return rest.size < watches.size ? send(rest) : 0;
  }

  let [sent, inserted] = [0, 0];
  for (const part of chunk(watches, size)) {
    const unread = new Set(part.map(({ row }) => row.id).filter((id) => !readIds.has(id)));
    await Promise.all(chunk([...unread], IDS_PER_REQUEST).map(readLogged));
    const missing = new Map<string, ImportedWatch>();
    for (const watch of part) {
      const key = watchKey(watch.row.id, watch.season, watch.episode);
      if (logged.has(key) || missing.has(key)) continue;
      wanted.add(key);
      if (readIds.has(watch.row.id)) missing.set(key, watch);
    }
    if (missing.size) inserted += await send(missing);
    else await pause(0);
    sent += part.length;
    onSent?.(sent);
  }
  return { inserted, failed: [...wanted].filter((key) => !logged.has(key)).length };
}

export function writeEpisodeWatchLogs(
  userId: string,
  watches: ImportedWatch[],
  onSent?: (count: number) => void,
) {
  return logWatches(userId, watches, EPISODES_PER_REQUEST, onSent);
}

export function writeMovieWatchLogs(
  userId: string,
  films: Pick<ImportedWatch, 'row' | 'watchedAt'>[],
) {
  const watches = films.map((film) => ({ ...film, season: null, episode: null }));
  return logWatches(userId, watches, FILMS_PER_REQUEST);
}

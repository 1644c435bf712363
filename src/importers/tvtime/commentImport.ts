import { chunk } from '@/core/bulkReads';
import type { NewRow } from '@/core/database';
import { pause } from '@/core/pause';
import { supabase } from '@/core/supabase';
import { stampToIso } from '@/importers/files/stamps';
import {
  importingUserId,
  readRowsOrNone,
  sendImport,
  writeInChunks,
} from '@/importers/writes/requests';

import { loadMatchCache } from './matchCache';
import { BATCH_PAUSE_MS, BATCH_SIZE, resolveCommentTitle } from './matching';
import type { ShowMatches } from './showImport';
import { showKey } from './titleKeys';
import type { CommentCounts, TvTimeComment } from './types';

const COMMENTS_PER_REQUEST = 100;

type CommentRow = NewRow<'comments'>;

function identityOf(row: Omit<CommentRow, 'user_id'>): string {
  return [row.media_type, row.tmdb_id, row.season, row.episode, row.body].join('|');
}

/** Writes the export's comments, except those that the user has already. */
export async function runCommentImport(
  comments: TvTimeComment[],
  shows: ShowMatches = new Map(),
): Promise<CommentCounts> {
  if (!comments.length) return { added: 0, skipped: 0, notFound: 0 };
  const userId = await importingUserId();
  const existing = await readRowsOrNone(() =>
    supabase
      .from('comments')
      .select('tmdb_id, media_type, season, episode, body')
      .eq('user_id', userId)
      .order('id'),
  );
  const known = new Set(existing.map(identityOf));
  const caches = { tv: await loadMatchCache('tv'), movie: await loadMatchCache('movie') };

  // The show phase knew the TheTVDB id, so its match is better than a search by name.
  const resolve = async (comment: TvTimeComment) =>
    (comment.mediaType === 'tv' && shows.get(showKey(comment.title))) ||
    resolveCommentTitle(comment, caches[comment.mediaType]);

  const rows: CommentRow[] = [];
  let notFound = 0;
  for (const batch of chunk(comments, BATCH_SIZE)) {
    const matches = await Promise.all(batch.map(resolve));
    for (const [index, { season, episode, body, createdAt }] of batch.entries()) {
      const match = matches[index];
      if (!match) {
        notFound += 1;
        continue;
      }
      const time = stampToIso(createdAt);
      const row = {
        user_id: userId,
        tmdb_id: match.tmdbId,
        media_type: match.mediaType,
        season,
        episode,
        body,
        ...(time && { created_at: time }),
      };
      if (!known.has(identityOf(row))) rows.push(row);
      known.add(identityOf(row));
    }
    await pause(BATCH_PAUSE_MS);
  }
  await Promise.all([caches.tv.save(), caches.movie.save()]);

  const refused = await writeInChunks(rows, COMMENTS_PER_REQUEST, (part) =>
    sendImport(supabase.from('comments').insert(part, { defaultToNull: false })),
  );
  const added = rows.length - refused.length;
  return { added, skipped: comments.length - notFound - added, notFound };
}

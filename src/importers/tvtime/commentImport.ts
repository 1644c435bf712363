import { pause } from '@/core/async/pause';
import { chunk } from '@/core/backend/bulkReads';
import type { NewRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { PUBLIC_COMMENT_MAX } from '@/feedback/publicComment';
import { stampToIso } from '@/importers/files/stamps';
import {
  importingUserId,
  NEW_ROWS,
  requireRows,
  sendImport,
  writeInChunks,
} from '@/importers/writes/requests';

import { positionInLibrary } from './episodeNumbers';
import { loadMatchCache } from './matchCache';
import { BATCH_PAUSE_MS, BATCH_SIZE, matchCommentFilm } from './matching';
import type { ShowFinder, ShowMatch } from './showFinder';
import type { CommentCounts, TvTimeComment } from './types';

const COMMENTS_PER_REQUEST = 100;

type CommentRow = NewRow<'comments'>;

function identityOf(row: Omit<CommentRow, 'user_id'>): string {
  return [row.media_type, row.tmdb_id, row.season, row.episode, row.body].join('|');
}

/** Writes the export's comments, except those that the user has already. */
export async function runCommentImport(
  comments: TvTimeComment[],
  shows: ShowFinder,
): Promise<CommentCounts> {
  if (!comments.length) return { added: 0, skipped: 0, notFound: 0, failed: 0 };
  const userId = await importingUserId();
  const existing = await requireRows(() =>
    supabase
      .from('comments')
      .select('tmdb_id, media_type, season, episode, body')
      .eq('user_id', userId)
      .order('id'),
  );
  const known = new Set(existing.map(identityOf));
  const films = await loadMatchCache('movie');
  const resolve = ({ mediaType, title }: TvTimeComment): Promise<ShowMatch | null> =>
    mediaType === 'tv' ? shows.find(title) : matchCommentFilm(films, title);

  const rows: CommentRow[] = [];
  let notFound = 0;
  for (const batch of chunk(comments, BATCH_SIZE)) {
    const matches = await Promise.all(batch.map(resolve));
    for (const [index, { body, createdAt, ...about }] of batch.entries()) {
      const match = matches[index];
      if (!match) {
        notFound += 1;
        continue;
      }
      const time = stampToIso(createdAt);
      const row = {
        id: randomId(),
        user_id: userId,
        tmdb_id: match.tmdbId,
        media_type: match.mediaType,
        ...positionInLibrary(about, match.numbers),
        // Cut before the comparison, or every import would add it again.
        body: [...body].slice(0, PUBLIC_COMMENT_MAX).join(''),
        ...(time && { created_at: time }),
      };
      if (!known.has(identityOf(row))) rows.push(row);
      known.add(identityOf(row));
    }
    await pause(BATCH_PAUSE_MS);
  }
  await Promise.all([shows.save(), films.save()]);

  const refused = await writeInChunks(rows, COMMENTS_PER_REQUEST, (part) =>
    sendImport(supabase.from('comments').upsert(part, NEW_ROWS)),
  );
  return {
    added: rows.length - refused.length,
    skipped: comments.length - notFound - rows.length,
    notFound,
    failed: refused.length,
  };
}

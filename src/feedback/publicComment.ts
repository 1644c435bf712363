import { supabase } from '@/core/backend/supabase';

import type { EpisodeActivityRow } from './episodeActivity';

/** Letters of a comment or a review. The backend refuses a longer one. */
export const PUBLIC_COMMENT_MAX = 10_000;

async function linkComment(row: EpisodeActivityRow, commentId: string | null) {
  const { data } = await supabase
    .from('episode_activity')
    .update({ public_comment_id: commentId })
    .eq('id', row.id)
    .select()
    .single()
    .throwOnError();
  return data;
}

/** Keeps the public comment in sync with the thought in a member's feedback; resolves with the row. */
export async function syncPublicEpisodeComment(
  row: EpisodeActivityRow,
): Promise<EpisodeActivityRow> {
  const { user_id: userId, comment: body, public_comment_id: mirror } = row;
  if (mirror && !body) {
    // The comment first: a link without its comment can still be cleared by the next save.
    await supabase.from('comments').delete().eq('id', mirror).eq('user_id', userId).throwOnError();
    return linkComment(row, null);
  }
  if (!body) return row;
  if (mirror) {
    // A comment that was removed elsewhere stays removed.
    const comments = supabase.from('comments');
    await comments.update({ body }).eq('id', mirror).eq('user_id', userId).throwOnError();
    return row;
  }
  const comment = {
    user_id: userId,
    tmdb_id: row.tmdb_id,
    media_type: row.media_type,
    season: row.season_number,
    episode: row.episode_number,
    body,
  };
  // A save that failed before linking its comment has already published it.
  const { data: published } = await supabase
    .from('comments')
    .select('id')
    .match(comment)
    .is('parent_id', null)
    .limit(1)
    .throwOnError();
  if (published[0]) return linkComment(row, published[0].id);
  const { data } = await supabase
    .from('comments')
    .insert({ ...comment, parent_id: null })
    .select('id')
    .single()
    .throwOnError();
  return linkComment(row, data.id);
}

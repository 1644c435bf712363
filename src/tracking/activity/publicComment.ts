import { supabase } from '@/core/supabase';

import type { EpisodeActivityRow } from './episodeActivity';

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

/** Keeps the public comment in step with the thought in a member's feedback; resolves with the row. */
export async function syncPublicEpisodeComment(
  row: EpisodeActivityRow,
): Promise<EpisodeActivityRow> {
  const { user_id: userId, comment: body, public_comment_id: mirror } = row;
  if (mirror && !body) {
    // The comment first: a link without its comment can still be cleared by the next save.
    await supabase.from('comments').delete().eq('id', mirror).eq('user_id', userId).throwOnError();
    return linkComment(row, null);
  }
  if (mirror && body) {
    await supabase
      .from('comments')
      .update({ body })
      .eq('id', mirror)
      .eq('user_id', userId)
      .throwOnError();
    return row;
  }
  if (!body) return row;
  const { data } = await supabase
    .from('comments')
    .insert({
      user_id: userId,
      tmdb_id: row.tmdb_id,
      media_type: row.media_type,
      season: row.season_number,
      episode: row.episode_number,
      parent_id: null,
      body,
    })
    .select('id')
    .single()
    .throwOnError();
  return linkComment(row, data.id);
}

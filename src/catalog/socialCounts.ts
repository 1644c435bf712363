import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { parsedRecordOf } from '@/core/values/jsonValues';

/** A title's community counts. */
export type TitleSocialCounts = {
  watchers: number;
  comments: number;
  /** Written ones only: a score alone does not count. */
  reviews: number;
  lists: number;
  goals: number;
};

/** For when the function fails; the other counts can't be read without it. Throws. */
async function countRows(tmdb_id: number, media_type: MediaType) {
  const rowsOf = (table: 'comments' | 'reviews') =>
    supabase
      .from(table)
      .select('id', { count: 'exact', head: true })
      .match({ tmdb_id, media_type })
      .throwOnError();
  const [comments, reviews] = await Promise.all([
    rowsOf('comments'),
    rowsOf('reviews').neq('body', ''),
  ]);
  return { comments: comments.count ?? 0, reviews: reviews.count ?? 0 };
}

/** Throws when no count can be read. */
export async function fetchTitleSocialCounts(
  tmdbId: number,
  mediaType: MediaType,
): Promise<Partial<TitleSocialCounts>> {
  const { data, error } = await supabase.rpc('get_title_social_counts', {
    p_tmdb_id: tmdbId,
    p_media_type: mediaType,
  });
  if (error) {
    logWarning('[socialCounts] rpc failed:', error);
    return countRows(tmdbId, mediaType);
  }
  const counts = parsedRecordOf(data);
  const number = (name: string) => Number(counts[name]) || 0;
  return {
    watchers: number('watchers'),
    comments: number('comments'),
    reviews: number('reviews'),
    lists: number('lists'),
    goals: number('goals'),
  };
}

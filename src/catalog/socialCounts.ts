import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { parsedRecordOf } from '@/core/values/jsonValues';

/** A title's community counts. */
export type TitleSocialCounts = {
  watchers: number;
  comments: number;
  reviews: number;
  lists: number;
  goals: number;
};

type Id = number | string | null | undefined;
type Counts = Partial<TitleSocialCounts>;

async function readCommentCount(tmdbId: number, mediaType: MediaType): Promise<Counts> {
  const { count, error } = await supabase
    .from('comments')
    .select('id', { count: 'exact', head: true })
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType);
  if (error) logWarning('[socialCounts] comments failed:', error);
  return error ? {} : { comments: count ?? 0 };
}

/** Written reviews only: a score alone does not count. */
async function readReviewCount(tmdbId: number, mediaType: MediaType): Promise<Counts> {
  const { count, error } = await supabase
    .from('reviews')
    .select('id', { count: 'exact', head: true })
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType)
    .not('body', 'is', null)
    .neq('body', '');
  if (error) logWarning('[socialCounts] reviews failed:', error);
  return error ? {} : { reviews: count ?? 0 };
}

/** The counts that could be read. */
export async function readTitleSocialCounts(tmdbId: number, mediaType: MediaType): Promise<Counts> {
  const { data, error } = await supabase.rpc('get_title_social_counts', {
    p_tmdb_id: tmdbId,
    p_media_type: mediaType,
  });
  if (error) {
    logWarning('[socialCounts] rpc failed:', error);
    const [comments, reviews] = await Promise.all([
      readCommentCount(tmdbId, mediaType),
      readReviewCount(tmdbId, mediaType),
    ]);
    return { ...comments, ...reviews };
  }
  const counts = parsedRecordOf(data);
  const number = (name: string) => Number(counts[name]) || 0;
  return {
    watchers: number('watchers'),
    comments: number('comments'),
    lists: number('lists'),
    goals: number('goals'),
    ...(await readReviewCount(tmdbId, mediaType)),
  };
}

/** All counts, for a page that shows none yet: 0 for one that could not be read. */
export async function fetchTitleSocialCounts(
  tmdbId: Id,
  mediaType?: MediaType | null,
): Promise<TitleSocialCounts> {
  const none = { watchers: 0, comments: 0, reviews: 0, lists: 0, goals: 0 };
  if (!tmdbId || !mediaType) return none;
  return { ...none, ...(await readTitleSocialCounts(Number(tmdbId), mediaType)) };
}

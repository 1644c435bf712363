import type { MediaType, Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { type AuthorProfile, fetchAuthors } from '@/episodes/authors';

export const COMMENTS_PAGE_SIZE = 30;

export type ListedComment = Pick<
  Row<'comments'>,
  'id' | 'user_id' | 'body' | 'created_at' | 'season' | 'episode'
> & { author: AuthorProfile | undefined };

/** One page of a title's comments of every scope, newest first. Throws the backend's error. */
export async function fetchAllComments(
  tmdbId: number,
  mediaType: MediaType,
  offset: number,
): Promise<ListedComment[]> {
  const { data } = await supabase
    .from('comments')
    .select('id, user_id, body, created_at, season, episode')
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType)
    .order('created_at', { ascending: false })
    .order('id')
    .range(offset, offset + COMMENTS_PAGE_SIZE - 1)
    .throwOnError();
  const authors = await fetchAuthors(data.map((comment) => comment.user_id));
  return data.map((comment) => ({ ...comment, author: authors[comment.user_id] }));
}

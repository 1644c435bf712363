import { readAllPages } from '@/core/backend/bulkReads';
import type { MediaType, Row } from '@/core/backend/database';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { createOwnWrites } from '@/core/writing/ownWrites';
import { hasRow, insertOnce, writeOrConfirm } from '@/core/writing/writeOrConfirm';
import { type AuthorProfile, fetchAuthors } from '@/episodes/authors';

export const DISCUSSION_PAGE_SIZE = 15;
const MAX_REPLIES = 50;
const COLUMNS = 'id, user_id, body, created_at, parent_id';

export type TitleComment = Pick<
  Row<'comments'>,
  'id' | 'user_id' | 'body' | 'created_at' | 'parent_id'
>;

/** A whole title (both null), one season (episode null) or one episode. */
export type CommentScope = { season: number | null; episode: number | null };

export type Discussion = CommentScope & { tmdbId: number; mediaType: MediaType };

/** What is read once a comment shows; what could not be read is missing. */
export type CommentFacts = {
  /** Null for an unknown author. */
  author?: AuthorProfile | null;
  /** The ids of the users who like it. */
  likedBy?: string[];
};

export type ShownComment = TitleComment & CommentFacts;

/** The id is made on the device, so that sending it again cannot post it twice. */
export type CommentDraft = Pick<TitleComment, 'id' | 'body'>;

function selectComments({ tmdbId, mediaType, season, episode }: Discussion, countOnly = false) {
  return supabase
    .from('comments')
    .select(COLUMNS, countOnly ? { count: 'exact', head: true } : undefined)
    .match({ tmdb_id: tmdbId, media_type: mediaType })
    .filter('season', season === null ? 'is' : 'eq', season)
    .filter('episode', episode === null ? 'is' : 'eq', episode);
}

/** The comments show without a fact whose read fails. */
const orUnknown = <Facts>(read: Promise<Facts>) =>
  read.catch((error): undefined => {
    logWarning('[Comments] facts fetch failed:', error);
  });

function loadLikes(commentIds: string[]) {
  return readAllPages((from, to) =>
    supabase
      .from('comment_likes')
      .select('comment_id, user_id')
      .in('comment_id', commentIds)
      .order('comment_id')
      .order('user_id')
      .range(from, to),
  );
}

type OwnLike = { userId: string; isLiked: boolean };

/** By comment. */
const ownLikes = createOwnWrites<string, OwnLike>();

export function withOwnLike(likedBy: string[], like: OwnLike | undefined): string[] {
  if (!like || likedBy.includes(like.userId) === like.isLiked) return likedBy;
  return like.isLiked ? [...likedBy, like.userId] : likedBy.filter((id) => id !== like.userId);
}

/** The authors and likes of comments, by comment. Never rejects. */
export async function loadFacts(comments: TitleComment[]): Promise<Record<string, CommentFacts>> {
  if (!comments.length) return {};
  const missingLikes = ownLikes.startRead();
  const [authors, likes] = await Promise.all([
    orUnknown(fetchAuthors(comments.map((comment) => comment.user_id))),
    orUnknown(loadLikes(comments.map((comment) => comment.id))),
  ]);
  const factsOf = ({ id, user_id }: TitleComment): CommentFacts => ({
    ...(authors && { author: authors[user_id] ?? null }),
    ...(likes && {
      likedBy: withOwnLike(
        likes.filter((like) => like.comment_id === id).map((like) => like.user_id),
        missingLikes().get(id),
      ),
    }),
  });
  return Object.fromEntries(comments.map((comment) => [comment.id, factsOf(comment)]));
}

/** One page of top-level comments, newest first. Throws the backend's error, like all below. */
export async function loadPage(discussion: Discussion, offset: number): Promise<TitleComment[]> {
  const { data } = await selectComments(discussion)
    .is('parent_id', null)
    .order('created_at', { ascending: false })
    .order('id')
    .range(offset, offset + DISCUSSION_PAGE_SIZE - 1)
    .throwOnError();
  return data;
}

/** Counts the replies too. */
export async function loadCommentCount(discussion: Discussion): Promise<number> {
  return (await selectComments(discussion, true).throwOnError()).count ?? 0;
}

/** Oldest first. */
export async function loadReplies(parentId: string): Promise<TitleComment[]> {
  const { data } = await supabase
    .from('comments')
    .select(COLUMNS)
    .eq('parent_id', parentId)
    .order('created_at')
    .limit(MAX_REPLIES)
    .throwOnError();
  return data;
}

/** Posts a comment, or with `parentId` a reply. */
export async function postComment(
  userId: string,
  { tmdbId, mediaType, season, episode }: Discussion,
  draft: CommentDraft,
  parentId: string | null = null,
): Promise<ShownComment> {
  const comments = () => supabase.from('comments');
  const place = { tmdb_id: tmdbId, media_type: mediaType, season, episode, parent_id: parentId };
  const [comment, authors] = await Promise.all([
    insertOnce(
      comments()
        .insert({ ...draft, ...place, user_id: userId })
        .select(COLUMNS)
        .single(),
      comments().select(COLUMNS).eq('id', draft.id).single(),
    ),
    orUnknown(fetchAuthors([userId])),
  ]);
  return { ...comment, author: authors?.[userId], likedBy: [] };
}

export async function setLiked(userId: string, commentId: string, isLiked: boolean): Promise<void> {
  const like = { comment_id: commentId, user_id: userId };
  const likes = () => supabase.from('comment_likes');
  const change = { value: { userId, isLiked }, stored: { userId, isLiked: !isLiked } };
  await ownLikes.send(commentId, change, () =>
    writeOrConfirm(
      () => (isLiked ? likes().insert(like) : likes().delete().match(like)).throwOnError(),
      async () => (await hasRow(likes().select('user_id').match(like))) === isLiked,
    ).catch((error) => {
      if (!isDuplicate(error)) throw error;
    }),
  );
}

/** Both lists in order, without repeating a comment. */
export function mergeById(first: ShownComment[], second: ShownComment[]): ShownComment[] {
  const ids = new Set(first.map((comment) => comment.id));
  return [...first, ...second.filter((comment) => !ids.has(comment.id))];
}

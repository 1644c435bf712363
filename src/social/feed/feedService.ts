/*
 * Reads feeds, insights, comments and profiles from Supabase, and writes likes, comments and the
 * hiding of posts. Most functions run their work inside `toResult` or `toUserResult`; the latter
 * also hands in the member's id, which the writes put into their rows and filters. The community,
 * following and watching-now reads first wait a short while for a stored session. The writes come
 * with a second query that looks up what is stored, to settle whether a write took effect.
 */
import { requireLocalUserId } from '@/core/account/currentUser';
import { pause } from '@/core/async/pause';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { toResult, toUserResult } from '@/core/backend/result';
import { readStoredSession } from '@/core/backend/storedSession';
import { supabase } from '@/core/backend/supabase';
import { parseJsonList } from '@/core/values/jsonValues';
import { randomId } from '@/core/values/randomId';
import { hasRow, insertOnce, type RowsQuery, writeOrConfirm } from '@/core/writing/writeOrConfirm';
import { parseWatchingNowRows, WATCHING_NOW_FETCH_LIMIT } from '@/playback/watchingNow/watchingNow';

import { FEED_COMMENT_MAX, type FeedComment, type FeedUser, parseFeedRpcRows } from './posts';
import type { CommunityInsightSection } from './timeline';

export const FEED_PAGE_SIZE = 30;

const TAG = '[feed]';
const EMPTY_RETRY_MS = 400;

type PageOptions = {
  limit?: number;
  /** A post's `created_at` exactly as received: a Date would cut its microseconds. */
  before?: string;
};

/** Just after launch the session may not be stored yet. The caller goes on either way. */
async function waitForFeedSession(tries = 6, gapMs = 250): Promise<void> {
  // Six tries with 250 ms after each, the last included, add up to 1.5 s of pauses at most.
  for (let attempt = 0; attempt < tries; attempt += 1) {
    if ((await readStoredSession())?.access_token) return;
    await pause(gapMs);
  }
}

export function getCommunityFeed(
  options: PageOptions & { offset?: number; recentUserIds?: string[] } = {},
) {
  const page = { p_limit: options.limit ?? FEED_PAGE_SIZE, p_offset: options.offset ?? 0 };
  // A function, because the same query may be sent twice and each sending needs a newly built
  // request.
  const request = () =>
    supabase.rpc('get_community_feed', {
      ...page,
      p_before: options.before,
      p_recent_user_ids: options.recentUserIds,
    });
  return toResult(TAG, async () => {
    await waitForFeedSession();
    const { data, error } = await request();
    if (error) {
      // An older backend knows only these two parameters, which would bring the first page again.
      if (options.before) throw error;
      const fallback = await supabase.rpc('get_community_feed', page);
      // When the plain call fails too, the first error is reported, since it belongs to the
      // request that was really wanted.
      if (fallback.error) throw error;
      return parseFeedRpcRows(fallback.data);
    }
    const posts = parseFeedRpcRows(data);
    if (posts.length) return posts;
    // An empty answer is asked for once more, and the second one stands even if it is empty again.
    // The true end of the feed therefore costs one request and 400 ms more.
    await pause(EMPTY_RETRY_MS);
    return parseFeedRpcRows((await request().throwOnError()).data);
  });
}

/**
 * Has neither the fallback nor the second try of `getCommunityFeed`: an error is thrown at once
 * and an empty page is returned as it is.
 */
export function getFollowingFeed({ limit = FEED_PAGE_SIZE, before }: PageOptions = {}) {
  return toResult(TAG, async () => {
    await waitForFeedSession();
    const { data } = await supabase
      .rpc('get_following_feed', { p_limit: limit, p_before: before })
      .throwOnError();
    return parseFeedRpcRows(data);
  });
}

export function getCommunityInsights({ minCount = 10 } = {}) {
  return toResult(TAG, async () => {
    const { data } = await supabase
      .rpc('get_community_insights', { p_min_count: minCount })
      .throwOnError();
    const sections = parseJsonList(data) as CommunityInsightSection[];
    // The cast above checks nothing at run time, so this also drops null sections and those whose
    // `items` is no list. What remains has at least one item.
    return sections.filter((section) => Array.isArray(section?.items) && section.items.length > 0);
  });
}

export function getWatchingNow({ limit = WATCHING_NOW_FETCH_LIMIT } = {}) {
  return toResult('[feed] watching now:', async () => {
    await waitForFeedSession();
    const { data } = await supabase.rpc('get_watching_now', { p_limit: limit }).throwOnError();
    return parseWatchingNowRows(data);
  });
}

/**
 * The stored row is compared with the wanted state, so for an unlike a missing row (`false ===
 * false`) confirms the write. A duplicate error means that the like is there already and counts as
 * success. Supabase queries are sent only when awaited, so both can be built beforehand and
 * `stored` costs nothing unless it is needed.
 */
async function writeLike(
  write: { throwOnError(): PromiseLike<unknown> },
  stored: RowsQuery,
  liked: boolean,
) {
  await writeOrConfirm(
    () => write.throwOnError(),
    async () => (await hasRow(stored)) === liked,
  ).catch((error) => {
    if (!isDuplicate(error)) throw error;
  });
  return { liked };
}

/** Takes the new state, so that repeating it after a lost response can't undo the like. */
export function toggleFeedLike(postId: string, liked: boolean) {
  return toUserResult(TAG, (userId) => {
    // The same pair is the row to insert and the filter to delete and look up by, so an unlike
    // touches only this member's like.
    const like = { feed_post_id: postId, user_id: userId };
    const likes = () => supabase.from('feed_likes');
    const write = liked ? likes().insert(like) : likes().delete().match(like);
    return writeLike(write, likes().select('user_id').match(like), liked);
  });
}

export function toggleFeedCommentLike(commentId: string, liked: boolean) {
  return toUserResult(TAG, (userId) => {
    const like = { comment_id: commentId, user_id: userId };
    const likes = () => supabase.from('feed_comment_likes');
    const write = liked ? likes().insert(like) : likes().delete().match(like);
    return writeLike(write, likes().select('user_id').match(like), liked);
  });
}

/** The newest comments of a post, oldest first. */
export function getFeedPostComments(postId: string, { limit = 50 } = {}) {
  return toResult(TAG, async () => {
    const { data } = await supabase
      .rpc('get_feed_post_comments', { p_post_id: postId, p_limit: limit })
      .throwOnError();
    return parseJsonList(data) as FeedComment[];
  });
}

/** Sending again under the same `id` stores the comment only once. */
export function addFeedComment(postId: string, text: string, id = randomId()) {
  // A caller that sends again has to pass the first `id`; the default makes a new one on each
  // call, which would store a second comment.
  return toUserResult(TAG, (userId) => {
    // Spreading splits the text by code points, so the cut at 500 can't halve an emoji's surrogate
    // pair as `slice` on the string could.
    const body = [...text.trim()].slice(0, FEED_COMMENT_MAX).join('');
    if (!body) throw new Error('Comment cannot be empty.');
    const comment = { id, feed_post_id: postId, user_id: userId, body };
    const comments = () => supabase.from('feed_comments');
    return insertOnce(
      comments().insert(comment).select().single(),
      comments().select().eq('id', id).single(),
    );
  });
}

/** Hides one of the member's own posts; fails for any other. */
export function deleteFeedPost(postId: string) {
  return toUserResult(TAG, async (userId) => {
    const posts = () => supabase.from('feed_posts');
    const own = { id: postId, user_id: userId };
    const hide = posts().update({ is_visible: false, updated_at: new Date().toISOString() });
    // The post of another member doesn't match `own`, so the update changes no row and raises no
    // error. Selecting the ids of the changed rows is what tells that case from success.
    const isHidden = await writeOrConfirm(
      () => hasRow(hide.match(own).select('id')),
      () => hasRow(posts().select('id').match(own).eq('is_visible', false)),
    );
    if (!isHidden) throw new Error('Post not found.');
  });
}

/** The author of the viewer's optimistic comments. Throws. */
export async function getViewerProfile(): Promise<FeedUser | null> {
  // `maybeSingle` below gives null for a member without a profile row, where `single` would give
  // an error.
  const request = supabase.from('profiles').select('id, username, display_name, avatar_url');
  return (
    await request
      .eq('id', await requireLocalUserId())
      .maybeSingle()
      .throwOnError()
  ).data;
}

/*
 * Writes posts straight into `feed_posts` for watched titles, watchlist additions and new lists,
 * and hides the watched ones. Each saving function first looks up the member's fitting posts, then
 * lets `savePost` update the one found or insert a new row, so that a repeated call renews a post
 * instead of adding another. Nothing is deleted: hiding only clears `is_visible`, and the lookup
 * still returns hidden posts.
 */
import type { MediaType, NewRow } from '@/core/backend/database';
import { toResult, toUserResult } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { QUICK_FEEDBACK_THOUGHT_MAX } from '@/feedback/quick/useQuickFeedbackForm';

import { type FeedActivityType, hasFeedContent, isValidRating } from './posts';

// The backend makes posts from shared feedback and lists by itself. These write one directly.
// No screen uses them.

const TAG = '[feed]';
const MILESTONES = ['finished_show', 'caught_up_show'];
/**
 * Milestones are looked up together with plain watched posts, so that one can take over the row of
 * the other.
 */
const WATCH_TYPES = ['watched', ...MILESTONES];

type Title = { tmdbId: number; mediaType: MediaType };
type Place = Title & { seasonNumber?: number; episodeNumber?: number };
type Names = { title?: string | null; posterPath?: string | null };

type WatchedPost = Place &
  Names & {
    activityType?: FeedActivityType;
    subtitle?: string | null;
    rating?: number | null;
    thought?: string | null;
    reactions?: string[] | null;
    shareToFeed?: boolean;
  };

const titleColumns = (userId: string, { tmdbId, mediaType }: Title) => ({
  user_id: userId,
  tmdb_id: tmdbId,
  media_type: mediaType,
});

/**
 * A missing number counts as 0, and two zeros stand for the title as a whole, stored as nulls.
 * Season 0 with episode 3 remains an episode (0 and 3); season 2 alone gives 2 and 0.
 */
function episodeColumns({ seasonNumber = 0, episodeNumber = 0 }: Partial<Place>) {
  return seasonNumber || episodeNumber
    ? { season_number: seasonNumber, episode_number: episodeNumber }
    : { season_number: null, episode_number: null };
}

/** The member's posts that have these values, the one changed last first. */
async function findPosts(columns: Partial<NewRow<'feed_posts'>>, types: string[]) {
  const request = supabase.from('feed_posts').select().match(columns).in('activity_type', types);
  return (await request.order('updated_at', { ascending: false }).throwOnError()).data;
}

type StoredPost = Awaited<ReturnType<typeof findPosts>>[number];

/**
 * Goes through the same `episodeColumns` as the write, so a place without numbers is compared with
 * null, the way it was stored.
 */
function isAt(post: StoredPost, place: Partial<Place>): boolean {
  const { season_number, episode_number } = episodeColumns(place);
  return post.season_number === season_number && post.episode_number === episode_number;
}

/**
 * Saving makes a hidden post visible again. An update leaves columns that aren't passed as they
 * were: renewing a watchlist post keeps its `created_at`, while the watched writer passes a new
 * one.
 */
async function savePost(existing: StoredPost | undefined, columns: NewRow<'feed_posts'>) {
  const row = { ...columns, is_visible: true, updated_at: new Date().toISOString() };
  const table = supabase.from('feed_posts');
  const request = existing ? table.update(row).eq('id', existing.id) : table.insert(row);
  return (await request.select().single().throwOnError()).data;
}

/**
 * Posts hidden earlier are skipped, which keeps their `updated_at`, and with none left no request
 * is sent.
 */
async function hidePosts(posts: StoredPost[]): Promise<void> {
  const ids = posts.filter((post) => post.is_visible).map((post) => post.id);
  if (!ids.length) return;
  const hidden = { is_visible: false, updated_at: new Date().toISOString() };
  await supabase.from('feed_posts').update(hidden).in('id', ids).throwOnError();
}

/** Creates or renews the post on a title or episode; without content or sharing nothing is written. */
export function upsertWatchedFeedPost(input: WatchedPost) {
  const { activityType = 'watched', shareToFeed = true, rating, reactions, thought } = input;
  if (!shareToFeed || !hasFeedContent(input)) return toResult(TAG, async () => undefined);
  return toUserResult(TAG, async (userId) => {
    const isMilestone = MILESTONES.includes(activityType);
    const posts = await findPosts(titleColumns(userId, input), WATCH_TYPES);
    // A milestone takes over the visible post changed last, whatever its episode; a plain post
    // needs the same season and episode but may be hidden. With visible posts on episodes 2 and 3,
    // the one changed later becomes the milestone.
    const existing = posts.find((post) => (isMilestone ? post.is_visible : isAt(post, input)));
    // A finished show is stored without episode numbers even if the input has them. A rating
    // outside 1 to 10 and a thought that is blank after trimming become null, and the new
    // `created_at` dates a renewed post as of now.
    const saved = await savePost(existing, {
      ...titleColumns(userId, input),
      ...episodeColumns(activityType === 'finished_show' ? {} : input),
      activity_type: activityType,
      title: input.title || 'Untitled',
      subtitle: input.subtitle ?? null,
      poster_path: input.posterPath ?? null,
      rating: isValidRating(rating) ? rating : null,
      thought: thought?.trim().slice(0, QUICK_FEEDBACK_THOUGHT_MAX) || null,
      reactions: reactions?.length ? reactions : null,
      created_at: new Date().toISOString(),
    });
    // Comes after the save, so a failed save leaves the older milestones visible. `existing` has
    // to be left out: its copy in `posts` may have the same type, and hiding it would undo the
    // save.
    if (isMilestone) {
      await hidePosts(
        posts.filter((post) => post !== existing && post.activity_type === activityType),
      );
    }
    return saved;
  });
}

/** Hides the post on this title or episode, and the title's milestones with it. */
export function hideWatchedFeedPost(place: Place) {
  return toUserResult(TAG, async (userId) => {
    const posts = await findPosts(titleColumns(userId, place), WATCH_TYPES);
    await hidePosts(
      posts.filter((post) => isAt(post, place) || MILESTONES.includes(post.activity_type)),
    );
  });
}

export function createWatchlistFeedPost(input: Title & Names) {
  return toUserResult(TAG, async (userId) => {
    // Hidden posts count as well, so adding the title again brings the old post back.
    const [existing] = await findPosts(titleColumns(userId, input), ['added_watchlist']);
    return savePost(existing, {
      ...titleColumns(userId, input),
      activity_type: 'added_watchlist',
      title: input.title || 'Untitled',
      poster_path: input.posterPath ?? null,
    });
  });
}

export function createListFeedPost(input: {
  listId: string;
  listName?: string;
  posterPaths?: string[];
}) {
  return toUserResult(TAG, async (userId) => {
    // The list's id finds the post, not its name, so a call after renaming updates the title on
    // the same post.
    const list = { user_id: userId, list_id: input.listId };
    const [existing] = await findPosts(list, ['created_list']);
    return savePost(existing, {
      ...list,
      activity_type: 'created_list',
      title: input.listName || 'Untitled list',
      list_poster_paths: (input.posterPaths ?? []).slice(0, 6),
    });
  });
}

import { NOTIFICATION_TYPES } from '@/core/notifications/deliveryRules';
import { numberOf, parsedRecordOf, trimmedTextOrNull } from '@/core/values/jsonValues';
import type { QuickFeedbackItem } from '@/feedback/quick/items';

export const NOTIFICATION_TARGETS = {
  SHOW_DETAIL: 'show_detail',
  MOVIE_DETAIL: 'movie_detail',
  BADGES: 'badges',
  QUICK_FEEDBACK: 'quick_feedback',
  RECAP: 'recap',
  PUBLIC_PROFILE: 'public_profile',
  TOGETHER_GROUP: 'together_group',
  FEED: 'feed',
  LINK: 'link',
} as const;

const WATCH_FEEDBACK_TYPE = NOTIFICATION_TYPES.WATCH_FEEDBACK;
const WATCH_FEEDBACK_TARGET = NOTIFICATION_TARGETS.QUICK_FEEDBACK;

type Field =
  | 'type'
  | 'title'
  | 'body'
  | 'target_screen'
  | 'media_type'
  | 'tmdb_id'
  | 'poster_path'
  | 'link'
  | 'feedback_id'
  | 'kind'
  | 'period'
  | 'follower_id'
  | 'username'
  | 'display_name'
  | 'avatar_url'
  | 'group_id'
  | 'payload';

/** The data of a push, a local notification or an inbox row. Any field may hold anything. */
export type PushPayload = Partial<Record<Field, unknown>>;

/** Null for the empty text too. */
export function nonEmptyText(value: unknown): string | null {
  return (typeof value === 'string' && value) || null;
}

export function isWatchFeedbackNotification({ type, target_screen }: PushPayload): boolean {
  return type === WATCH_FEEDBACK_TYPE || target_screen === WATCH_FEEDBACK_TARGET;
}

export function isLinkNotification({ type, target_screen }: PushPayload): boolean {
  return type === NOTIFICATION_TYPES.ADMIN_BROADCAST || target_screen === NOTIFICATION_TARGETS.LINK;
}

export function isBadgeNotification({ type, target_screen }: PushPayload): boolean {
  return (
    type === NOTIFICATION_TYPES.BADGE_UNLOCKED || target_screen === NOTIFICATION_TARGETS.BADGES
  );
}

export function isFollowerNotification({ type, target_screen }: PushPayload): boolean {
  return (
    type === NOTIFICATION_TYPES.NEW_FOLLOWER ||
    target_screen === NOTIFICATION_TARGETS.PUBLIC_PROFILE
  );
}

export function isGroupNotification({ type, target_screen }: PushPayload): boolean {
  return (
    type === NOTIFICATION_TYPES.TOGETHER || target_screen === NOTIFICATION_TARGETS.TOGETHER_GROUP
  );
}

export function isFeedNotification({ type, target_screen }: PushPayload): boolean {
  return (
    type === NOTIFICATION_TYPES.FEED_LIKE ||
    type === NOTIFICATION_TYPES.FEED_COMMENT ||
    target_screen === NOTIFICATION_TARGETS.FEED
  );
}

/** What a "what did you think?" notification is about; null when it names no title. */
export function watchFeedbackItemFrom(data: PushPayload): QuickFeedbackItem | null {
  const payload = parsedRecordOf(data.payload);
  const tmdbId = numberOf(payload.tmdb_id ?? data.tmdb_id);
  const title = trimmedTextOrNull(payload.title);
  if (!tmdbId || !title) return null;
  const isMovie = (payload.media_type || data.media_type) === 'movie';
  return {
    tmdbId,
    mediaType: isMovie ? 'movie' : 'tv',
    seasonNumber: isMovie ? 0 : numberOf(payload.season),
    episodeNumber: isMovie ? 0 : numberOf(payload.episode),
    title,
    episodeName: trimmedTextOrNull(payload.episode_name),
    posterPath: nonEmptyText(payload.poster_path) ?? nonEmptyText(data.poster_path),
    stillPath: null,
    activityType: 'watched',
  };
}

import type { Row } from '@/core/backend/database';
import { numberOf } from '@/core/values/jsonValues';

/** One award, as the backend records it. */
export type XpEvent = Pick<
  Row<'xp_events'>,
  'id' | 'user_id' | 'event_type' | 'xp' | 'created_at'
> & {
  metadata?: Record<string, unknown> | null;
};

export type XpRule = Row<'xp_rules'>;

/** No screen uses this. @public */
export const XP_EVENT_TYPES = {
  MOVIE_WATCHED: 'movie_watched',
  MOVIE_RATED: 'movie_rated',
  MOVIE_REVIEWED: 'movie_reviewed',
  EPISODE_WATCHED: 'episode_watched',
  EPISODE_RATED: 'episode_rated',
  SEASON_COMPLETED: 'season_completed',
  SHOW_COMPLETED: 'show_completed',
  SHOW_RATED: 'show_rated',
  SHOW_REVIEWED: 'show_reviewed',
  COMMENT_CREATED: 'comment_created',
} as const;

export type XpEventType = (typeof XP_EVENT_TYPES)[keyof typeof XP_EVENT_TYPES];

/**
 * What the table `xp_rules` starts with. The backend awards by the table.
 * No screen uses this. @public
 */
export const XP_RULE_DEFAULTS = {
  movie_watched: { xp: 15, dailyCap: 100 },
  movie_rated: { xp: 5, dailyCap: 25 },
  movie_reviewed: { xp: 20, dailyCap: 60 },
  episode_watched: { xp: 5, dailyCap: 100 },
  episode_rated: { xp: 2, dailyCap: 20 },
  season_completed: { xp: 25, dailyCap: 50 },
  show_completed: { xp: 50, dailyCap: 100 },
  show_rated: { xp: 5, dailyCap: 25 },
  show_reviewed: { xp: 20, dailyCap: 60 },
  comment_created: { xp: 2, dailyCap: 20 },
} as const satisfies Record<XpEventType, object>;

/** No screen uses this. @public */
export const XP_REFERENCE_TYPES = {
  WATCH_LOG: 'watch_log',
  WATCHLIST: 'watchlist',
  REVIEW: 'review',
  EPISODE_ACTIVITY: 'episode_activity',
  COMMENT: 'comment',
  WATCHLIST_SEASON: 'watchlist_season',
} as const;

export const nonNegative = (value: unknown) => Math.max(0, numberOf(value));

export function formatXp(value: unknown): string {
  return Math.floor(nonNegative(value)).toLocaleString();
}

/** What is left of an award under the day's cap. No screen calls this. @public */
export function computeAllowedXp(ruleXp: unknown, dailyCap: unknown, usedToday: unknown): number {
  const [xp, cap, used] = [nonNegative(ruleXp), nonNegative(dailyCap), nonNegative(usedToday)];
  return Number.isFinite(xp + cap + used) ? Math.min(xp, nonNegative(cap - used)) : 0;
}

/** No screen calls this. @public */
export function seasonReferenceId(series: string | number, season?: number | null): string {
  return `${series}:${numberOf(season)}`;
}

/** The four values that make an award unique. No screen calls this. @public */
export function xpIdempotencyKey(
  userId: string,
  eventType: string,
  referenceType: string,
  referenceId: string | number,
): string {
  return [userId, eventType, referenceType, referenceId].join('|');
}

/** No screen calls this. @public */
export function sanitizeIncomingXp(value: unknown): number | null {
  const xp = Number(value);
  return Number.isFinite(xp) && xp >= 0 ? Math.floor(xp) : null;
}

type ToastFacts = { awarded?: unknown; xp: unknown; reason?: string | null };

export function shouldShowXpToast({ awarded = true, xp, reason }: ToastFacts): boolean {
  if (reason === 'already_awarded' || reason === 'daily_cap_reached') return false;
  return awarded === true && numberOf(xp) >= 1;
}

function shouldShowLevelUp(newLevel: unknown, acknowledgedLevel: unknown): boolean {
  return acknowledgedLevel != null && numberOf(newLevel) > numberOf(acknowledgedLevel);
}

type LevelChange = { previousLevel?: number | null; newLevel?: number | null; awarded?: boolean };

export function shouldCelebrateLevelUp({ previousLevel, newLevel, awarded }: LevelChange): boolean {
  if (awarded === false || !Number.isFinite(previousLevel) || !Number.isFinite(newLevel))
    return false;
  return shouldShowLevelUp(newLevel, previousLevel);
}

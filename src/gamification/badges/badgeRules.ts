/*
 * Turns raw figures and stored rows into what the badge page shows, without any requests.
 * deriveMetrics reduces episode keys and watch days to numbers, and buildBadgeStates joins those
 * numbers and the rows to the catalogue. From the states, isUnlockable tells which badges are due
 * and groupBadgesByCategory forms the sections. A row alone makes a badge earned, so it stays
 * earned even if its metric falls later.
 */
import { parseEpisodeKey } from '@/catalog/episodeKeys';
import type { Row } from '@/core/backend/database';
import { DAY_MS, utcDate } from '@/core/values/calendarDay';
import { numberOf } from '@/core/values/jsonValues';

import {
  BADGE_CATALOG,
  BADGE_CATEGORIES,
  BADGE_COUNTERS,
  type BadgeCategory,
  type BadgeDefinition,
  type BadgeMetrics,
} from './badgeCatalog';

/**
 * A row without a date still makes its badge earned, but never recently earned.
 */
export type UserBadgeRow = Pick<Row<'user_badges'>, 'badge_id' | 'source'> & {
  earned_at: string | null;
};

export type BadgeState = BadgeDefinition & {
  /** The metric, at most the target. */
  progress: number;
  /**
   * A share from 0 to 1, not a percentage: 25 of 100 episodes give 0.25.
   */
  progressPct: number;
  earned: boolean;
  earnedAt: string | null;
  source: string | null;
  state: 'locked' | 'recently_earned' | 'earned';
};

export type BadgeGroup = BadgeCategory & { items: BadgeState[] };

type TvProgress = readonly { watched_episodes?: unknown }[] | null | undefined;

const RECENT_MS = 3 * DAY_MS;
/** The metrics carry no season lengths, so this many episodes without a gap pass for a season. */
const SHORTEST_SEASON = 3;

/** For each series, the episode numbers watched in each season. */
function watchedSeasons(tvProgress: TvProgress): Map<number, Set<number>>[] {
  return (tvProgress ?? []).map(({ watched_episodes: keys }) => {
    const seasons = new Map<number, Set<number>>();
    // A series without a list stays in the result as an empty map and adds to neither count.
    for (const key of Array.isArray(keys) ? keys : []) {
      const watched = parseEpisodeKey(key);
      if (!watched) continue;
      const { season, episode } = watched;
      // The set folds repeated keys and different spellings, so `s01e01` and `S1E1` count as one
      // episode.
      seasons.set(season, (seasons.get(season) ?? new Set<number>()).add(episode));
    }
    return seasons;
  });
}

function countCompletedSeasons(tvProgress: TvProgress): number {
  return watchedSeasons(tvProgress)
    .flatMap((seasons) => [...seasons.values()])
    .filter((episodes) => {
      const highest = Math.max(...episodes);
      // Without a gap, the count equals the highest number: 1, 2, 3 pass, while 1, 2, 4 give three
      // episodes against a highest of 4. Episode 0 is left out of the count because the numbering
      // is measured from 1.
      return highest >= SHORTEST_SEASON && episodes.size - Number(episodes.has(0)) === highest;
    }).length;
}

function countPilotsWatched(tvProgress: TvProgress): number {
  return watchedSeasons(tvProgress).filter((seasons) => seasons.get(1)?.has(1)).length;
}

/** UTC days in a row with a watch. A today without one does not end the streak yet. */
function streakFromWatchDays(
  watchDays: readonly unknown[] | null | undefined,
  now = new Date(),
): number {
  // Cutting to ten characters makes a plain date and a timestamp of the same day equal, so several
  // watches in one day count once.
  const days = new Set(
    (watchDays ?? []).map((day) => (typeof day === 'string' ? day.slice(0, 10) : day)),
  );
  const hasWatch = (daysAgo: number) =>
    days.has(utcDate(new Date(now.getTime() - daysAgo * DAY_MS)));
  // With watches on the 8th and 9th and none yet on the 10th, counting starts at yesterday and
  // gives 2.
  const first = hasWatch(0) ? 0 : 1;
  let streak = 0;
  while (hasWatch(first + streak)) streak += 1;
  return streak;
}

/** From the response of `get_my_badge_metrics`. */
export function deriveMetrics(response: unknown, now = new Date()): BadgeMetrics {
  const raw = (response ?? {}) as Record<string, unknown> & {
    tv_progress?: TvProgress;
    watch_days?: unknown[];
  };
  return {
    ...Object.fromEntries(BADGE_COUNTERS.map((name) => [name, numberOf(raw[name])])),
    seasons_completed: countCompletedSeasons(raw.tv_progress),
    pilots_watched: countPilotsWatched(raw.tv_progress),
    never_late: 0,
    streak_days: streakFromWatchDays(raw.watch_days, now),
  } as BadgeMetrics;
}

export function buildBadgeStates(
  metrics: Partial<Record<BadgeDefinition['metric'], number>> | null | undefined,
  rows: readonly UserBadgeRow[] | null | undefined,
  now = new Date(),
): BadgeState[] {
  const rowById = new Map((rows ?? []).map((row) => [row.badge_id, row]));
  return BADGE_CATALOG.map((badge) => {
    const row = rowById.get(badge.id);
    const progress = Math.min(numberOf(metrics?.[badge.metric]), badge.target);
    // A date that cannot be parsed gives NaN, the comparison is false, and the badge counts as
    // earned but not recent.
    const isRecent = !!row?.earned_at && now.getTime() - Date.parse(row.earned_at) < RECENT_MS;
    return {
      ...badge,
      progress,
      progressPct: progress / badge.target,
      earned: !!row,
      earnedAt: row?.earned_at ?? null,
      source: row?.source ?? null,
      state: !row ? 'locked' : isRecent ? 'recently_earned' : 'earned',
    };
  });
}

/** Whether a badge's target is reached while it has no row yet. */
export const isUnlockable = (badge: BadgeState) => !badge.earned && badge.progress >= badge.target;

/**
 * Items keep the order of the states, and categories without any are dropped.
 */
export function groupBadgesByCategory(states: readonly BadgeState[]): BadgeGroup[] {
  return Object.values(BADGE_CATEGORIES)
    .map((category) => ({
      ...category,
      items: states.filter((badge) => badge.category === category.id),
    }))
    .filter(({ items }) => items.length > 0);
}

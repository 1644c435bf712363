import { getCurrentUserId } from '@/core/account/currentUser';
import { captureUser } from '@/core/account/userChange';
import { supabase } from '@/core/backend/supabase';
import { numberOf, recordOf } from '@/core/values/jsonValues';
import { writeOrConfirm } from '@/core/writing/writeOrConfirm';

import type { BadgeMetrics } from './badgeCatalog';
import {
  type BadgeState,
  buildBadgeStates,
  deriveMetrics,
  isUnlockable,
  type UserBadgeRow,
} from './badgeRules';
import { type BadgeRewards, enqueueBadgeRewards, type UnlockedBadge } from './rewardQueue';

export type BadgeEvaluationResult = BadgeRewards & {
  metrics: BadgeMetrics;
  earnedRows: UserBadgeRow[];
  badgeStates: BadgeState[];
};

type BadgeSource = 'organic' | 'import';

type BadgeUnlockNotice = {
  p_badges: Pick<UnlockedBadge, 'id' | 'title' | 'description' | 'icon'>[];
  p_source: BadgeSource;
};

const COLUMNS = 'badge_id, earned_at, source';
/** An import that unlocks more badges than this opens with a welcome card. */
const WELCOME_ABOVE = 10;

// Every function here throws the backend's error.

export async function fetchBadgeMetrics(): Promise<BadgeMetrics> {
  return deriveMetrics((await supabase.rpc('get_my_badge_metrics').throwOnError()).data);
}

export async function fetchEarnedBadges(): Promise<UserBadgeRow[]> {
  return (await supabase.from('user_badges').select(COLUMNS).order('earned_at').throwOnError())
    .data;
}

/** Enough to tell which targets are reached. It counts one completed season at most. */
async function fetchBadgeCounters(): Promise<BadgeMetrics> {
  const { data } = await supabase.rpc('get_my_badge_counters').throwOnError();
  const { pilots_watched, streak_days, has_completed_season } = recordOf(data);
  return {
    ...deriveMetrics(data),
    pilots_watched: numberOf(pilots_watched),
    streak_days: numberOf(streak_days),
    seasons_completed: has_completed_season ? 1 : 0,
  };
}

/** Returns only the rows that this request inserted. */
async function insertBadges(userId: string, badges: BadgeState[], source: BadgeSource) {
  const rows = badges.map(({ id }) => ({ user_id: userId, badge_id: id, source }));
  const insert = supabase
    .from('user_badges')
    .upsert(rows, { onConflict: 'user_id,badge_id', ignoreDuplicates: true })
    .select(COLUMNS)
    .throwOnError();
  return writeOrConfirm(
    async () => (await insert).data,
    async () => {
      const earned = await fetchEarnedBadges();
      const stored = earned.filter((row) => badges.some(({ id }) => id === row.badge_id));
      return stored.length > 0 && stored;
    },
  );
}

/** A failed notice does not undo the unlock. */
async function notifyUnlocks(badges: UnlockedBadge[], source: BadgeSource): Promise<void> {
  await supabase.rpc('notify_my_badge_unlocks', {
    p_badges: badges.map(({ id, title, description, icon }) => ({ id, title, description, icon })),
    p_source: source,
  } satisfies BadgeUnlockNotice);
}

async function evaluate(
  source: BadgeSource,
  fetchMetrics: () => Promise<BadgeMetrics>,
): Promise<BadgeEvaluationResult> {
  const isSameUser = captureUser();
  const [metrics, storedRows] = await Promise.all([fetchMetrics(), fetchEarnedBadges()]);
  const candidates = buildBadgeStates(metrics, storedRows).filter(isUnlockable);

  let inserted: UserBadgeRow[] = [];
  if (candidates.length > 0) {
    const userId = await getCurrentUserId();
    // One member's figures must not unlock badges for the next who signs in.
    if (!userId || !isSameUser()) throw new Error('Not signed in');
    inserted = await insertBadges(userId, candidates, source);
  }

  // A candidate without a row was stored by another evaluation meanwhile: earned, but not new.
  const insertedRow = (id: string) => inserted.find((row) => row.badge_id === id);
  const earnedRows = [
    ...storedRows,
    ...candidates.map(
      ({ id }) => insertedRow(id) ?? { badge_id: id, earned_at: new Date().toISOString(), source },
    ),
  ];
  const badgeStates = buildBadgeStates(metrics, earnedRows);
  const newlyUnlocked = badgeStates
    .filter(({ id }) => insertedRow(id) && isSameUser())
    .map(({ progressPct, ...badge }) => ({ ...badge, state: 'recently_earned' as const }));
  if (newlyUnlocked.length > 0) await notifyUnlocks(newlyUnlocked, source);

  const showImportWelcome = source === 'import' && newlyUnlocked.length > WELCOME_ABOVE;
  return { metrics, earnedRows, badgeStates, newlyUnlocked, showImportWelcome };
}

/** Stores the badges whose targets are reached now, and returns the state of all. */
export function evaluateAndUnlockBadges(source: BadgeSource = 'organic') {
  return evaluate(source, fetchBadgeMetrics);
}

/** The evaluation that follows each action: it reads less, and returns only the new badges. */
export async function unlockDueBadges(): Promise<UnlockedBadge[]> {
  return (await evaluate('organic', fetchBadgeCounters)).newlyUnlocked;
}

/** Also queues the celebration of what the import unlocked. */
export async function evaluateBadgesAfterImport(): Promise<BadgeEvaluationResult> {
  const isSameUser = captureUser();
  const result = await evaluateAndUnlockBadges('import');
  if (isSameUser()) await enqueueBadgeRewards(result);
  return result;
}

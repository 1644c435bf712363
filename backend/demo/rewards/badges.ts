/*
 * Works out which badges each account has reached and stores them as already announced. For each
 * account the database computes the metrics as that user, the app's badge rules turn them into
 * states, and the unlockable ones become rows. It needs the account's other rows in place and an
 * open transaction.
 */
import { buildBadgeStates, deriveMetrics, isUnlockable } from '@/gamification/badges/badgeRules';

import type { Sql } from '../../database/database.ts';
import type { Account } from '../accounts/account.ts';
import { between } from '../catalogue/random.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import { insertRows } from '../rows.ts';

/** Days before the start on which Mina earned these. */
const MINA_EARNED: Partial<Record<string, number>> = {
  first_step: 425,
  season_finisher: 420,
  critic: 388,
  collector: 240,
  episode_hunter: 230,
  taste_architect: 60,
  forever_favorite: 20,
  streak_7: 2,
};

async function reachedBadges(sql: Sql, userId: string, start: Date): Promise<string[]> {
  // The `true` limits the claims to the current transaction. Outside one they would be gone before
  // the metrics query runs.
  await sql.query(`select set_config('request.jwt.claims', $1, true)`, [
    JSON.stringify({ sub: userId }),
  ]);
  const { rows } = await sql.query<{ metrics: unknown }>(
    'select public.get_my_badge_metrics() as metrics',
  );
  // Cleared so that later statements in the transaction don't still run with this user's claims.
  await sql.exec(`select set_config('request.jwt.claims', '', true)`);
  return buildBadgeStates(deriveMetrics(rows[0]?.metrics, start), [])
    .filter(isUnlockable)
    .map(({ id }) => id);
}

/** Exactly the badges that each account's rows reach; otherwise a first tick would celebrate them all. */
export async function insertBadges(sql: Sql, accounts: Account[], start: Date): Promise<void> {
  for (const { name, joined } of accounts) {
    const isMina = name === 'demo';
    const badges = await reachedBadges(sql, memberId(name), start);
    if (isMina) badges.push('taste_architect');
    // Mina's fixed days win, and first_step otherwise falls on the joining day. For other badges,
    // an account that joined 90 days ago gets a day from between(30, 90).
    const daysOf = (badge: string) =>
      (isMina && MINA_EARNED[badge]) ||
      (badge === 'first_step'
        ? joined
        : between(Math.ceil(joined / 3), joined, 'badge', name, badge));
    await insertRows(sql, {
      user_badges: badges.map((badge) => ({
        id: uuid('badge', name, badge),
        user_id: memberId(name),
        badge_id: badge,
        earned_at: daysAgo(start, daysOf(badge), 120),
        is_announced: true,
      })),
    });
  }
}

import { syncAndReconcile } from './activeGoal';
import { readSyncedStore } from './goalStore';
import { type GoalPeriod, type GoalStatsSummary, summarizeGoals } from './statistics';

/**
 * Throws when the goals are not known. Archives nothing: a complete active goal stays active and counts
 * as completed.
 */
export async function getGoalStats(period: GoalPeriod = 'allTime'): Promise<GoalStatsSummary> {
  const state = await readSyncedStore(await syncAndReconcile());
  return summarizeGoals(state, period, new Date());
}

import { syncAndReconcile } from './activeGoal';
import { readStore } from './goalStore';
import { type GoalPeriod, type GoalStatsSummary, summarizeGoals } from './statistics';

/** Archives nothing: a complete active goal stays active and counts as completed. */
export async function getGoalStats(period: GoalPeriod = 'allTime'): Promise<GoalStatsSummary> {
  await syncAndReconcile();
  return summarizeGoals(await readStore(), period, new Date());
}

/*
 * Makes the stored goal state of the main account and of two fans of one series. Goals are built
 * with the app's own draft and history functions, so the rows have the shape that the app itself
 * produces. The main account gets a history and a running goal; the fans share one goal on S01,
 * and each also gets a reference row that names the title.
 */
import { DAY_MS } from '@/core/values/calendarDay';
import { buildDraft, newGoal } from '@/goals/drafts';
import { pushGoalHistory } from '@/goals/goalProgress';
import { perShowFields } from '@/goals/goalTitles';
import type { GoalState, GoalType, WeeklyGoal } from '@/goals/goalTypes';
import { EMPTY_GOAL_STATE } from '@/goals/storedState';

import type { Catalogue } from './catalogue/catalogue.ts';
import { memberId } from './ids.ts';
import { daysAgo } from './moments.ts';
import type { Rows } from './rows.ts';

/** Members whose goal names S01. */
const TIDEWATER_FANS = ['carmen_sol', 'bjorn_h'];

/** Before any of that day's watches. */
const startOfDay = (start: Date, days: number) => new Date(daysAgo(start, days).slice(0, 10));

/**
 * Sets the progress as a share of the target: a target of 10 with a share of 0.7 gives a current
 * of 7. The parts of a mixed goal get the same share, and a goal without parts stores null.
 */
function pastGoal(type: GoalType, createdAt: Date, share: number): WeeklyGoal {
  const goal = newGoal(buildDraft({ type }), createdAt);
  const subGoals = goal.subGoals?.map((part) => ({ ...part, current: part.target * share }));
  return { ...goal, current: goal.target * share, subGoals: subGoals ?? null };
}

function minaState(start: Date): GoalState {
  const weeksAgo = (weeks: number) => new Date(start.getTime() - weeks * 7 * DAY_MS);
  const oldestFirst = [
    pastGoal('episodes', weeksAgo(56), 1),
    pastGoal('episodes', weeksAgo(15), 0.7),
    pastGoal('mixed', weeksAgo(5), 1),
    pastGoal('watch_time', weeksAgo(4), 0.6),
    pastGoal('movies', weeksAgo(3), 1),
    pastGoal('episodes', weeksAgo(2), 1),
  ];
  const activeGoal = pastGoal('episodes', startOfDay(start, 3), 0.4);
  // The past goals are pushed one by one onto the empty state, from the oldest to the newest, and
  // the running goal is set last, outside the history.
  return { ...oldestFirst.reduce(pushGoalHistory, EMPTY_GOAL_STATE), activeGoal };
}

export function goalRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const { id, name, posterPath } = catalogue.byLabel('S01');
  const show = { tmdb_id: id, title: name, poster_path: posterPath, media_type: 'tv' } as const;
  // The progress of 1 out of 3 is given twice, for the show and for the goal as a whole, and the
  // two have to agree.
  const draft = {
    ...buildDraft({ type: 'specific_show' }),
    ...perShowFields([{ ...show, episodeTarget: 3, current: 1 }]),
    current: 1,
  };
  const fanState = { ...EMPTY_GOAL_STATE, activeGoal: newGoal(draft, startOfDay(start, 2)) };
  const stateRow = (member: string, { activeGoal, history, settings }: GoalState) => ({
    user_id: memberId(member),
    active_goal: activeGoal,
    history,
    settings,
    // Later than any copy that a device holds of earlier demo data.
    updated_at: start.toISOString(),
  });
  return {
    goal_state: [
      stateRow('demo', minaState(start)),
      ...TIDEWATER_FANS.map((member) => stateRow(member, fanState)),
    ],
    goal_title_refs: TIDEWATER_FANS.map((member) => ({
      user_id: memberId(member),
      tmdb_id: id,
      media_type: 'tv',
    })),
  };
}

import type { MediaType } from '@/core/backend/database';
import { isRecord, type JsonRecord, numberOrNull, recordOf } from '@/core/values/jsonValues';

import { emptyWeek } from './goalProgress';
import {
  DEFAULT_GOAL_SETTINGS,
  DIFFICULTY_OPTIONS,
  type GoalHistoryEntry,
  type GoalSettings,
  type GoalShowEntry,
  type GoalState,
  type GoalSubGoal,
  type ManualProgress,
  unitOfType,
  WEEK_START_OPTIONS,
  type WeeklyGoal,
} from './goalTypes';

// Stored JSON may have any shape. Everything past this module can rely on the types.

export const EMPTY_GOAL_STATE: GoalState = {
  activeGoal: null,
  history: [],
  settings: DEFAULT_GOAL_SETTINGS,
  updatedAt: null,
  syncedAt: null,
  syncedGoal: null,
};

const text = (value: unknown) => (typeof value === 'string' ? value : '');

const amount = (value: unknown) => Math.max(0, numberOrNull(value) ?? 0);
const week = (value: unknown) =>
  emptyWeek().map((_, day) => (Array.isArray(value) ? amount(value[day]) : 0));
const amounts = (value: unknown) =>
  Object.fromEntries(Object.entries(recordOf(value)).map(([key, one]) => [key, amount(one)]));

function one<Item>(value: unknown, parse: (fields: JsonRecord) => Item): Item | null {
  return isRecord(value) ? parse(value) : null;
}

function list<Item>(value: unknown, parse: (fields: JsonRecord) => Item): Item[] | null {
  return Array.isArray(value) ? value.filter(isRecord).map(parse) : null;
}

const titleOf =
  (media_type: MediaType) =>
  (title: JsonRecord): GoalShowEntry => ({
    tmdb_id: numberOrNull(title.tmdb_id),
    title: text(title.title),
    poster_path: text(title.poster_path) || null,
    media_type,
    ...(!!text(title.years) && { years: text(title.years) }),
    ...(title.episodeTarget != null && { episodeTarget: amount(title.episodeTarget) }),
    ...(title.current != null && { current: amount(title.current) }),
  });

const point = ({ season, episode }: JsonRecord) => ({
  season: amount(season),
  episode: amount(episode),
});

const subGoal = (part: JsonRecord): GoalSubGoal => ({
  id: text(part.id),
  label: text(part.label),
  target: amount(part.target),
  current: amount(part.current),
  unit: text(part.unit),
});

/** The settings that are present and valid. */
export function validSettings(fields: JsonRecord): Partial<GoalSettings> {
  const { autoCarryOver, notifications } = fields;
  const weekStartsOn = WEEK_START_OPTIONS.find(({ key }) => key === fields.weekStartsOn)?.key;
  const difficulty = DIFFICULTY_OPTIONS.find(({ key }) => key === fields.difficulty)?.key;
  return {
    ...(weekStartsOn && { weekStartsOn }),
    ...(typeof autoCarryOver === 'boolean' && { autoCarryOver }),
    ...(isRecord(notifications) && { notifications }),
    ...(difficulty && { difficulty }),
  };
}

const commonFields = (goal: JsonRecord) => ({
  id: text(goal.id),
  ...(!!text(goal.editedAt) && { editedAt: text(goal.editedAt) }),
  type: text(goal.type),
  target: numberOrNull(goal.target) ?? 0,
  current: amount(goal.current),
  unit: text(goal.unit) || unitOfType(text(goal.type)),
  subGoals: list(goal.subGoals, subGoal),
  weekNumber: amount(goal.weekNumber),
  year: amount(goal.year),
});

const manualProgress = (change: JsonRecord): ManualProgress => ({
  current: amount(change.current),
  subGoals: amounts(change.subGoals),
  shows: amounts(change.shows),
  day: text(change.day),
  charted: amount(change.charted),
});

function parseGoal(goal: unknown): WeeklyGoal | null {
  if (!isRecord(goal) || !text(goal.type)) return null;
  const manual = Object.entries(recordOf(goal.manual));
  return {
    ...commonFields(goal),
    ...validSettings(goal),
    show: one(goal.show, titleOf('tv')),
    shows: list(goal.shows, titleOf('tv')),
    movie: one(goal.movie, titleOf('movie')),
    movies: list(goal.movies, titleOf('movie')),
    mixedMovies: list(goal.mixedMovies, titleOf('movie')),
    mixedShows: list(goal.mixedShows, titleOf('tv')),
    episodeTarget: numberOrNull(goal.episodeTarget),
    from: one(goal.from, point),
    to: one(goal.to, point),
    dailyActivity: week(goal.dailyActivity),
    activityFrom: text(goal.activityFrom),
    createdAt: Number.isNaN(Date.parse(text(goal.createdAt))) ? null : text(goal.createdAt),
    manual: Object.fromEntries(
      manual.map(([id, change]) => [id, manualProgress(recordOf(change))]),
    ),
  };
}

const historyEntry = (entry: JsonRecord): GoalHistoryEntry => ({
  ...commonFields(entry),
  pct: amount(entry.pct),
  completed: entry.completed === true,
});

/** The readable parts of a stored state. A damaged goal or history is left out, never emptied. */
export function parseGoalState(stored: unknown): Partial<GoalState> {
  if (!isRecord(stored)) return {};
  const activeGoal = parseGoal(stored.activeGoal);
  const history = list(stored.history ?? [], historyEntry);
  return {
    ...((activeGoal || stored.activeGoal == null) && { activeGoal }),
    ...(history && { history }),
    settings: { ...DEFAULT_GOAL_SETTINGS, ...one(stored.settings, validSettings) },
    updatedAt: text(stored.updatedAt) || null,
    syncedAt: text(stored.syncedAt) || null,
    syncedGoal: parseGoal(stored.syncedGoal),
  };
}

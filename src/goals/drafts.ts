import { DAY_MS } from '@/core/values/calendarDay';
import { editedFields, withEditedEntries } from '@/core/values/editedFields';

import { emptyWeek, mondayOf } from './goalProgress';
import {
  fallbackEpisodeTarget,
  getSpecificShowList,
  isSameTitle,
  normalizeSpecificShowEntry,
  perShowFields,
  raisedTarget,
  specificShowUsesPerShowTargets,
  sumShowProgress,
} from './goalTitles';
import {
  DEFAULT_GOAL_SETTINGS,
  type Difficulty,
  type GoalDraft,
  type GoalSettings,
  type GoalShowEntry,
  type GoalState,
  type GoalSubGoal,
  type GoalType,
  goalTypeInfo,
  unitOfType,
  type WeeklyGoal,
} from './goalTypes';
import { validSettings } from './storedState';

const DEFAULT_TARGETS: Record<GoalType, Record<Difficulty, number>> = {
  episodes: { easy: 5, normal: 10, hard: 20 },
  movies: { easy: 1, normal: 2, hard: 4 },
  watch_time: { easy: 4, normal: 8, hard: 14 },
  specific_show: { easy: 3, normal: 5, hard: 8 },
  specific_movie: { easy: 1, normal: 1, hard: 1 },
  mixed: { easy: 1, normal: 1, hard: 1 },
};

function defaultTargetForType(type: string, difficulty: Difficulty = 'normal'): number {
  const known = goalTypeInfo(type);
  return (known && DEFAULT_TARGETS[known.key][difficulty]) ?? 10;
}

function defaultMixedSubGoals(difficulty: Difficulty = 'normal'): GoalSubGoal[] {
  const factor = difficulty === 'easy' ? 0.7 : difficulty === 'hard' ? 1.4 : 1;
  const scaled = (id: string, base: number, unit: string) => {
    const target = Math.max(1, Math.round(base * factor));
    return { id, label: `Watch ${target} ${unit}`, target, current: 0, unit };
  };
  return [
    scaled('movies', 2, 'Movies'),
    scaled('episodes', 8, 'Episodes'),
    scaled('hours', 12, 'Hours'),
    { id: 'show', label: 'Finish 1 TV Show', target: 1, current: 0, unit: 'Shows' },
  ];
}

type DraftOptions = { type: WeeklyGoal['type']; settings?: Partial<GoalSettings> };

export function buildDraft({ type, settings }: DraftOptions): GoalDraft {
  const isMixed = type === 'mixed';
  return {
    type,
    target: defaultTargetForType(type, settings?.difficulty),
    current: 0,
    unit: unitOfType(type),
    show: null,
    shows: type === 'specific_show' ? [] : null,
    movie: null,
    movies: type === 'specific_movie' ? [] : null,
    mixedMovies: isMixed ? [] : null,
    mixedShows: isMixed ? [] : null,
    episodeTarget: null,
    from: null,
    to: null,
    subGoals: isMixed ? defaultMixedSubGoals(settings?.difficulty) : null,
    dailyActivity: emptyWeek(),
    ...DEFAULT_GOAL_SETTINGS,
    ...settings,
  };
}

/** The ISO-8601 week of the local calendar day. */
export function isoWeekNumber(date = new Date()): number {
  const toThursday = 4 - (date.getDay() || 7);
  const thursday = Date.UTC(date.getFullYear(), date.getMonth(), date.getDate() + toThursday);
  const yearStart = Date.UTC(new Date(thursday).getUTCFullYear(), 0, 1);
  return Math.floor((thursday - yearStart) / DAY_MS / 7) + 1;
}

export function newGoal(draft: GoalDraft, now: Date): WeeklyGoal {
  const createdAt = now.toISOString();
  return {
    ...draft,
    id: draft.id || `goal_${now.getTime()}`,
    // The draft of an edit carries the progress of the goal that it was made from.
    current: 0,
    dailyActivity: emptyWeek(),
    activityFrom: mondayOf(now),
    subGoals: draft.subGoals?.map((part) => ({ ...part, current: 0 })) ?? null,
    shows: draft.shows?.map((show) => ({ ...show, current: 0 })) ?? null,
    manual: {},
    createdAt,
    editedAt: createdAt,
    weekNumber: isoWeekNumber(now),
    year: now.getFullYear(),
  };
}

type Entry = Partial<GoalShowEntry & GoalSubGoal>;

/** The stored titles or sub-goals with what the edit from `before` to `after` has changed. */
function withEditedList<Item extends Entry>(
  stored: Item[] | null,
  before: Item[] | null,
  after: Item[] | null,
): Item[] | null {
  if (!after) return stored;
  const keyOf = ({ tmdb_id, id, title }: Entry) => tmdb_id ?? id ?? title;
  const opened = before ?? [];
  // Progress is no edit.
  const isUnchanged = (one: Entry, other: Entry) =>
    keyOf(one) === keyOf(other) &&
    one.episodeTarget === other.episodeTarget &&
    one.target === other.target;
  const edited = after.map((item) => opened.find((old) => isUnchanged(old, item)) ?? item);
  return withEditedEntries(stored ?? [], opened, edited, keyOf);
}

/** The draft of an edit that began with `opened`, with what has changed in the stored goal since. */
export function withLaterChanges(
  draft: GoalDraft,
  opened: WeeklyGoal | null | undefined,
  stored: WeeklyGoal,
): GoalDraft {
  if (opened?.id !== stored.id || opened.type !== draft.type || stored.type !== draft.type) {
    return draft;
  }
  const merged = {
    ...stored,
    ...editedFields<GoalDraft>(opened, draft),
    notifications: draft.notifications && {
      ...stored.notifications,
      ...editedFields(opened.notifications ?? {}, draft.notifications),
    },
    shows: withEditedList(stored.shows, opened.shows, draft.shows),
    movies: withEditedList(stored.movies, opened.movies, draft.movies),
    mixedMovies: withEditedList(stored.mixedMovies, opened.mixedMovies, draft.mixedMovies),
    mixedShows: withEditedList(stored.mixedShows, opened.mixedShows, draft.mixedShows),
    subGoals: withEditedList(stored.subGoals, opened.subGoals, draft.subGoals),
  };
  const { movies } = merged;
  if (!movies) return merged;
  const raised = raisedTarget(draft);
  const target = raised === raisedTarget(opened) ? raisedTarget(stored) : raised;
  // Two edits that each take out some films may leave none.
  const movie = movies[0] ?? draft.movie;
  return { ...merged, movie, target: Math.max(target, movies.length, 1) };
}

/** The active goal with the draft's choices. Its progress stays only while its type does. */
export function editedGoal(active: WeeklyGoal, draft: GoalDraft): WeeklyGoal {
  const { id, createdAt, weekNumber, year, activityFrom } = active;
  const kept = draft.type === active.type ? active : null;
  const goal = {
    ...active,
    ...draft,
    id,
    createdAt,
    weekNumber,
    year,
    current: kept?.current ?? 0,
    dailyActivity: kept?.dailyActivity ?? emptyWeek(),
    activityFrom,
    manual: kept?.manual,
    subGoals:
      draft.subGoals?.map((part) => ({
        ...part,
        current: kept?.subGoals?.find((old) => old.id === part.id)?.current ?? 0,
      })) ?? null,
  };
  // An older goal that counts a range keeps it when two copies are merged.
  if (kept?.type !== 'specific_show' || !specificShowUsesPerShowTargets(draft)) return goal;
  const shows = getSpecificShowList(draft).map((show) => {
    const current = getSpecificShowList(kept).find((old) => isSameTitle(old, show))?.current;
    return normalizeSpecificShowEntry({ ...show, current }, fallbackEpisodeTarget(goal));
  });
  return { ...goal, ...perShowFields(shows), current: sumShowProgress(shows) };
}

/** The state with the goal and its settings in force. */
export function withGoal(state: GoalState, activeGoal: WeeklyGoal): GoalState {
  return { ...state, activeGoal, settings: { ...state.settings, ...validSettings(activeGoal) } };
}

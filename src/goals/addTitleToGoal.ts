import { hitName } from '@/catalog/tmdbSearch';
import type { MediaType } from '@/core/backend/database';

import { buildDraft } from './drafts';
import { finishSave, withNewGoal } from './goalEditing';
import { changeStore, prepareChange } from './goalStore';
import {
  dedupeById,
  fallbackEpisodeTarget,
  getSpecificMovieList,
  getSpecificShowList,
  isSameTitle,
  normalizeSpecificShowEntry,
  perShowFields,
} from './goalTitles';
import type { GoalDraft, GoalPickerTitle, GoalSettings, WeeklyGoal } from './goalTypes';

export type TitleToAdd = {
  tmdb_id?: number | string | null;
  id?: number | string | null;
  media_type?: string | null;
  mediaType?: string | null;
  title?: string | null;
  name?: string | null;
  poster_path?: string | null;
};

export type AddTitleToGoalResult = {
  ok: boolean;
  created?: boolean;
  alreadyIn?: boolean;
  /** The active goal takes no title of this media type. */
  incompatible?: boolean;
  /** The active goal counts such titles without naming them. */
  autoCounts?: boolean;
  error?: 'missing_id';
  goal?: WeeklyGoal | null;
  goalType?: string;
  goalMedia?: MediaType | 'mixed' | null;
};

const MOVIE_GOAL_TYPES = ['specific_movie', 'movies', 'mixed'];
const SHOW_GOAL_TYPES = ['specific_show', 'episodes', 'mixed'];

function goalAcceptsMedia(goal: WeeklyGoal | null, mediaType: MediaType): boolean {
  return !goal || (mediaType === 'movie' ? MOVIE_GOAL_TYPES : SHOW_GOAL_TYPES).includes(goal.type);
}

/** What the goal counts; null for hours, which both add to. */
export function goalMediaKind(goal: WeeklyGoal | null): MediaType | 'mixed' | null {
  if (!goal) return null;
  const takesShows = goalAcceptsMedia(goal, 'tv');
  if (goalAcceptsMedia(goal, 'movie')) return takesShows ? 'mixed' : 'movie';
  return takesShows ? 'tv' : null;
}

function goalTitleEntry(item: TitleToAdd, mediaType: MediaType): GoalPickerTitle {
  return {
    tmdb_id: Number(item.tmdb_id ?? item.id) || null,
    title: hitName(item),
    poster_path: item.poster_path ?? null,
    media_type: mediaType,
  };
}

function draftFor(entry: GoalPickerTitle, settings: GoalSettings): GoalDraft {
  if (entry.media_type === 'movie') {
    const draft = buildDraft({ type: 'specific_movie', settings });
    return { ...draft, movies: [entry], movie: entry };
  }
  const draft = buildDraft({ type: 'specific_show', settings });
  return { ...draft, ...perShowFields([normalizeSpecificShowEntry(entry, draft.target)]) };
}

/** The list that the title joins and the goal's fields after that; null if the goal names none. */
function joinList(goal: WeeklyGoal, entry: GoalPickerTitle) {
  if (goal.type === 'specific_movie') {
    const listed = getSpecificMovieList(goal);
    const movies = dedupeById([...listed, entry]);
    const target = Math.max(goal.target, movies.length);
    return { listed, fields: { movies, movie: movies[0] ?? null, target } };
  }
  if (goal.type === 'specific_show') {
    const listed = getSpecificShowList(goal);
    const shows = dedupeById([...listed, entry]).map((show) =>
      normalizeSpecificShowEntry(show, fallbackEpisodeTarget(goal)),
    );
    return { listed, fields: perShowFields(shows) };
  }
  if (goal.type !== 'mixed') return null;
  const field = entry.media_type === 'movie' ? 'mixedMovies' : 'mixedShows';
  const listed = goal[field] ?? [];
  return { listed, fields: { [field]: dedupeById([...listed, entry]) } };
}

function addTo(goal: WeeklyGoal, entry: GoalPickerTitle): AddTitleToGoalResult {
  const goalType = goal.type;
  if (!goalAcceptsMedia(goal, entry.media_type)) {
    return { ok: false, incompatible: true, goalType, goalMedia: goalMediaKind(goal) };
  }
  const accepted = { ok: true, created: false, goalType };
  const joined = joinList(goal, entry);
  if (!joined) return { ...accepted, autoCounts: true };
  if (joined.listed.some((one) => isSameTitle(one, entry))) return { ...accepted, alreadyIn: true };
  return { ...accepted, goal: { ...goal, ...joined.fields } };
}

/** Adds a title to the active goal, or creates a goal for it. Rejects when the storage cannot be read. */
export async function addTitleToGoal(item: TitleToAdd): Promise<AddTitleToGoalResult> {
  const isFilm = item.media_type === 'movie' || item.mediaType === 'movie';
  const entry = goalTitleEntry(item, isFilm ? 'movie' : 'tv');
  if (!entry.tmdb_id) return { ok: false, error: 'missing_id' };

  const userId = await prepareChange();
  let result: AddTitleToGoalResult = { ok: false };
  const written = await changeStore(userId, (state) => {
    if (state.activeGoal) {
      result = addTo(state.activeGoal, entry);
      return result.goal ? { ...state, activeGoal: result.goal } : null;
    }
    const draft = draftFor(entry, state.settings);
    result = { ok: true, created: true, goalType: draft.type };
    return withNewGoal(state, draft);
  });
  if (!written) return result;
  await finishSave(userId, written, { remind: !!result.created });
  return { ...result, goal: written.activeGoal };
}

import { clamp } from '@/core/values/clamp';
import {
  dedupeById,
  fallbackEpisodeTarget,
  getSpecificMovieList,
  getSpecificShowList,
  normalizeSpecificShowEntry,
  perShowFields,
  raisedTarget,
} from '@/goals/goalTitles';
import {
  type GoalDraft,
  type GoalPickerTitle,
  type GoalShowEntry,
  type GoalSubGoal,
  unitOfType,
} from '@/goals/goalTypes';

export type TitleList = 'shows' | 'movies' | 'mixedMovies' | 'mixedShows';

/** What the configure step lets the user set. */
export type Choices = Record<TitleList, GoalShowEntry[]> & {
  count: number;
  subGoals: GoalSubGoal[] | null;
};

export const TITLE_LISTS = {
  shows: { mediaType: 'tv', mode: 'add' },
  movies: { mediaType: 'movie', mode: 'add' },
  mixedMovies: { mediaType: 'movie', mode: 'replace' },
  mixedShows: { mediaType: 'tv', mode: 'replace' },
} as const;

export const changeCount = (count: number, step: number) => clamp(count + step, 1, 99);

export function choicesOf(draft: GoalDraft): Choices {
  const movies = getSpecificMovieList(draft);
  return {
    count: Math.max(draft.target || 10, movies.length, 1),
    shows: getSpecificShowList(draft).map((show) =>
      normalizeSpecificShowEntry(show, fallbackEpisodeTarget(draft)),
    ),
    movies,
    mixedMovies: draft.mixedMovies ?? [],
    mixedShows: draft.mixedShows ?? [],
    subGoals: draft.subGoals,
  };
}

export function withTitles(choices: Choices, list: TitleList, titles: GoalShowEntry[]): Choices {
  const changed = { ...choices, [list]: titles };
  if (list !== 'movies') return changed;
  const raised = raisedTarget({ target: choices.count, movies: choices.movies });
  return { ...changed, count: Math.max(raised, titles.length, 1) };
}

export function withPick(choices: Choices, list: TitleList, title: GoalPickerTitle): Choices {
  const entry = list === 'shows' ? normalizeSpecificShowEntry(title) : title;
  const kept = TITLE_LISTS[list].mode === 'add' ? choices[list] : [];
  return withTitles(choices, list, dedupeById([...kept, entry]));
}

export function lacksTitles(type: string, { shows, movies }: Choices): boolean {
  return type === 'specific_show' ? !shows.length : type === 'specific_movie' && !movies.length;
}

export function completeDraft(draft: GoalDraft, choices: Choices): GoalDraft {
  const { count, shows, movies, mixedMovies, mixedShows, subGoals } = choices;
  const plain = {
    ...draft,
    show: null,
    shows: null,
    movie: null,
    movies: null,
    mixedMovies: null,
    mixedShows: null,
    subGoals: null,
    episodeTarget: null,
    from: null,
    to: null,
    target: count,
    unit: unitOfType(draft.type),
  };
  switch (draft.type) {
    case 'specific_show':
      return { ...plain, ...perShowFields(shows) };
    case 'specific_movie':
      return { ...plain, target: Math.max(count, movies.length), movie: movies[0] ?? null, movies };
    case 'mixed':
      return { ...plain, target: 1, mixedMovies, mixedShows, subGoals };
    default:
      return plain;
  }
}

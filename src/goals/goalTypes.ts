import type { EpisodePosition } from '@/catalog/episodeKeys';
import type { MediaType } from '@/core/backend/database';
import type { IconName } from '@/ui/iconName';

export type GoalType =
  'episodes' | 'movies' | 'watch_time' | 'specific_show' | 'specific_movie' | 'mixed';
export type WeekStart = 'monday' | 'sunday' | 'saturday';
export type Difficulty = 'easy' | 'normal' | 'hard';

export type GoalSettings = {
  weekStartsOn: WeekStart;
  /** Stored and synced only: no week ends a goal. */
  autoCarryOver: boolean;
  /** Only an explicit false turns one off. */
  notifications: { midweek?: boolean; lastDay?: boolean; celebration?: boolean };
  difficulty: Difficulty;
};

export type GoalPickerTitle = {
  tmdb_id: number | null;
  title: string;
  poster_path: string | null;
  media_type: MediaType;
  /** A year, a range of years or the kind of title. */
  years?: string;
};

export type GoalShowEntry = GoalPickerTitle & { episodeTarget?: number | null; current?: number };

export type GoalSubGoal = {
  /** "movies", "episodes", "hours" or "show". */
  id: string;
  label: string;
  target: number;
  current: number;
  unit: string;
};

/** One addition by hand. The watch log knows nothing of it, so every recount adds it again. */
export type ManualProgress = {
  current: number;
  subGoals: Record<string, number>;
  /** By TMDB id. */
  shows: Record<string, number>;
  /** The local date, and what this adds to its chart. */
  day: string;
  charted: number;
};

export type WeeklyGoal = Partial<GoalSettings> & {
  /** "goal_" and the creation time in milliseconds. A history entry may have the same id. */
  id: string;
  /** A stored goal may be of a type that this version does not know. */
  type: GoalType | (string & {});
  target: number;
  current: number;
  unit: string;
  /** The first of `shows`; older goals hold their only show here. */
  show: GoalShowEntry | null;
  shows: GoalShowEntry[] | null;
  movie: GoalPickerTitle | null;
  movies: GoalPickerTitle[] | null;
  /** When not empty, only these titles count for a mixed goal. */
  mixedMovies: GoalPickerTitle[] | null;
  mixedShows: GoalPickerTitle[] | null;
  /** These three belong to older show goals, which count a range of episodes. */
  episodeTarget: number | null;
  from: EpisodePosition | null;
  to: EpisodePosition | null;
  subGoals: GoalSubGoal[] | null;
  /** By local weekday, Monday first. To show or change it, take it from `activityOfWeek`. */
  dailyActivity: number[];
  /** The date of the Monday on which `dailyActivity` begins. */
  activityFrom: string;
  /** By random ids, so that the additions of two devices can be joined. */
  manual?: Record<string, ManualProgress>;
  createdAt: string | null;
  /** When the user began or last edited it. Progress and an added title are no edits. Older goals lack it. */
  editedAt?: string;
  weekNumber: number;
  year: number;
};

type CreationFields = 'id' | 'createdAt' | 'weekNumber' | 'year' | 'activityFrom';

/** A goal on its way through the wizard. */
export type GoalDraft = Omit<WeeklyGoal, CreationFields> &
  Partial<Pick<WeeklyGoal, CreationFields>>;

export type GoalHistoryEntry = Pick<
  WeeklyGoal,
  'id' | 'editedAt' | 'weekNumber' | 'year' | 'type' | 'target' | 'current' | 'unit' | 'subGoals'
> & { pct: number; completed: boolean };

export type GoalState = {
  activeGoal: WeeklyGoal | null;
  /** Newest first. */
  history: GoalHistoryEntry[];
  settings: GoalSettings;
  /** The last change by the user, also as the version of the backend's copy. */
  updatedAt: string | null;
  /** On the device: the version of the backend's copy that this one is based on. */
  syncedAt: string | null;
  /** The active goal in that version, which tells what each device has changed since. */
  syncedGoal: WeeklyGoal | null;
};

export const DEFAULT_GOAL_SETTINGS: GoalSettings = {
  weekStartsOn: 'monday',
  autoCarryOver: true,
  notifications: { midweek: true, lastDay: true, celebration: true },
  difficulty: 'normal',
};

export type GoalTypeInfo = {
  key: GoalType;
  title: string;
  subtitle: string;
  icon: IconName;
  unit: string;
  unitSingular: string;
  isNew?: boolean;
};

const EPISODES = { unit: 'Episodes', unitSingular: 'Episode' };
const MOVIES = { unit: 'Movies', unitSingular: 'Movie' };

const GOAL_TYPES: Record<GoalType, GoalTypeInfo> = {
  episodes: {
    key: 'episodes',
    title: 'Episodes',
    subtitle: 'Set a goal for total episodes watched.',
    icon: 'tv-outline',
    ...EPISODES,
  },
  movies: {
    key: 'movies',
    title: 'Movies',
    subtitle: 'Set a goal for movies watched this week.',
    icon: 'film-outline',
    ...MOVIES,
  },
  watch_time: {
    key: 'watch_time',
    title: 'Watch Time',
    subtitle: 'Set a goal for total hours watched.',
    icon: 'time-outline',
    unit: 'Hours',
    unitSingular: 'Hour',
  },
  specific_show: {
    key: 'specific_show',
    title: 'Specific TV Show',
    subtitle: 'Pick shows and set an episode target for each.',
    icon: 'play-circle-outline',
    ...EPISODES,
    isNew: true,
  },
  specific_movie: {
    key: 'specific_movie',
    title: 'Specific Movie',
    subtitle: 'Pick the exact movies you want to watch.',
    icon: 'film-outline',
    ...MOVIES,
    isNew: true,
  },
  mixed: {
    key: 'mixed',
    title: 'Mixed Goal',
    subtitle: 'Combine movies, episodes, and watch time.',
    icon: 'layers-outline',
    unit: 'Overall',
    unitSingular: 'Overall',
  },
};

export const GOAL_TYPE_LIST = Object.values(GOAL_TYPES);

export function goalTypeInfo(type: string): GoalTypeInfo | undefined {
  return GOAL_TYPE_LIST.find(({ key }) => key === type);
}

/** The English unit that is stored with a goal. */
export function unitOfType(type: string): string {
  return (goalTypeInfo(type) ?? GOAL_TYPES.episodes).unit;
}

export const WEEK_START_OPTIONS: { key: WeekStart; label: string }[] = [
  { key: 'monday', label: 'Monday' },
  { key: 'sunday', label: 'Sunday' },
  { key: 'saturday', label: 'Saturday' },
];

export const DIFFICULTY_OPTIONS: { key: Difficulty; label: string }[] = [
  { key: 'easy', label: 'Easy' },
  { key: 'normal', label: 'Normal' },
  { key: 'hard', label: 'Hard' },
];

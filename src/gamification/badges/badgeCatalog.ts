/*
 * Holds the fixed data that the badge rules work on: categories, metric names and badge
 * definitions. A definition ties a badge to one metric and a target, and the types derived from
 * the constants let the compiler reject an unknown category or metric. buildBadgeStates keeps the
 * order of BADGE_CATALOG, while the order of the sections comes from BADGE_CATEGORIES. The texts
 * are the English defaults for translations that are looked up by id.
 */
import type { IconName } from '@/ui/iconName';

/** In display order. */
export const BADGE_CATEGORIES = {
  watching: { id: 'watching', title: 'Watching', subtitle: 'Start tracking your journey.' },
  tv: { id: 'tv', title: 'TV Shows', subtitle: 'Complete core TV actions and build your journey.' },
  rewatch: { id: 'rewatch', title: 'Rewatch', subtitle: 'Go back for another round.' },
  rating: { id: 'rating', title: 'Rating', subtitle: 'Share what you think.' },
  lists: { id: 'lists', title: 'Lists', subtitle: 'Collect and organize titles.' },
  activity: { id: 'activity', title: 'Activity', subtitle: 'Keep the streak alive.' },
  taste: { id: 'taste', title: 'Taste', subtitle: 'Teach Vondrel what you love.' },
} as const;

/**
 * The id type follows the keys of BADGE_CATEGORIES, so a new category is known to the definitions
 * as soon as it is added there.
 */
export type BadgeCategory = { id: keyof typeof BADGE_CATEGORIES; title: string; subtitle: string };

/** The metrics that the backend counts itself. */
export const BADGE_COUNTERS = [
  'titles_tracked',
  'movies_tracked',
  'shows_tracked',
  'episodes_watched',
  'shows_completed',
  'ratings_count',
  'lists_count',
  'watchlist_titles',
  'tv_titles_rewatched',
  'movie_titles_rewatched',
  'titles_rewatched',
  'rewatch_cycles_total',
] as const;

/**
 * The counters are copied by name from the response. In deriveMetrics, seasons and pilots are
 * worked out from the episode keys and the streak from the watch days. A name added to
 * BADGE_COUNTERS extends this type and the copying at once.
 */
export type BadgeMetrics = Record<
  | (typeof BADGE_COUNTERS)[number]
  | 'seasons_completed'
  | 'pilots_watched'
  | 'never_late'
  | 'streak_days',
  number
>;

/**
 * The part of a badge that is the same for every member. buildBadgeStates spreads it into each
 * BadgeState and adds progress and the stored row's details.
 */
export type BadgeDefinition = {
  /**
   * Stored as `badge_id` in `user_badges` and built into the translation keys. After a rename,
   * rows under the old id match no definition, so members who had earned the badge would see it as
   * locked. It must also be unique, since lists use it as their key.
   */
  id: string;
  /**
   * The unlock notice is sent with this English title and the description below, because
   * translation happens later, for display only.
   */
  title: string;
  description: string;
  icon: IconName;
  category: BadgeCategory['id'];
  rarity: 'common' | 'rare' | 'epic' | 'legendary';
  /** Nothing measures the taste wizard: it writes its badge itself. */
  metric: keyof BadgeMetrics | 'taste_wizard_completed';
  /**
   * Caps the progress and divides it: 250 episodes against a target of 100 give progress 100 and a
   * share of 1. It has to be above zero, or an untouched badge would count as reached at once and
   * its share would be 0 / 0.
   */
  target: number;
};

/**
 * Tiles within a category appear in this order, and tests address the first entries by position,
 * so new badges fit better after those. Several badges may share a metric, and each is judged
 * against its own target: a streak of 30 days reaches both streak_7 and streak_30, while
 * streak_100 stands at 30 of 100.
 */
export const BADGE_CATALOG: readonly BadgeDefinition[] = [
  {
    id: 'taste_architect',
    title: 'Taste Architect',
    description: 'Complete your Taste profile.',
    icon: 'sparkles',
    category: 'taste',
    rarity: 'rare',
    metric: 'taste_wizard_completed',
    target: 1,
  },
  {
    id: 'first_step',
    title: 'First Step',
    description: 'Track your first Movie or TV Show.',
    icon: 'play-circle-outline',
    category: 'watching',
    rarity: 'common',
    metric: 'titles_tracked',
    target: 1,
  },
  {
    id: 'episode_hunter',
    title: 'Episode Hunter',
    description: 'Watch 100 Episodes.',
    icon: 'tv-outline',
    category: 'tv',
    rarity: 'rare',
    metric: 'episodes_watched',
    target: 100,
  },
  {
    id: 'season_finisher',
    title: 'Season Finisher',
    description: 'Complete your first Season.',
    icon: 'hourglass-outline',
    category: 'tv',
    rarity: 'rare',
    metric: 'seasons_completed',
    target: 1,
  },
  {
    id: 'series_conqueror',
    title: 'Series Conqueror',
    description: 'Complete your first TV Show.',
    icon: 'ribbon-outline',
    category: 'tv',
    rarity: 'epic',
    metric: 'shows_completed',
    target: 1,
  },
  {
    id: 'pilot_addict',
    title: 'Pilot Addict',
    description: 'Watch the first episode of 50 different series.',
    icon: 'rocket-outline',
    category: 'tv',
    rarity: 'epic',
    metric: 'pilots_watched',
    target: 50,
  },
  {
    id: 'never_late',
    title: 'Never Late',
    description: 'Watch an episode within 24 hours after release.',
    icon: 'calendar-outline',
    category: 'tv',
    rarity: 'rare',
    metric: 'never_late',
    target: 1,
  },
  {
    id: 'critic',
    title: 'Critic',
    description: 'Rate your first title.',
    icon: 'star-outline',
    category: 'rating',
    rarity: 'common',
    metric: 'ratings_count',
    target: 1,
  },
  {
    id: 'collector',
    title: 'Collector',
    description: 'Create your first custom list.',
    icon: 'folder-outline',
    category: 'lists',
    rarity: 'common',
    metric: 'lists_count',
    target: 1,
  },
  {
    id: 'archivist',
    title: 'Archivist',
    description: 'Have 100 total titles in Watchlist (Movies + TV).',
    icon: 'albums-outline',
    category: 'lists',
    rarity: 'rare',
    metric: 'watchlist_titles',
    target: 100,
  },
  {
    id: 'streak_7',
    title: '7 Day Streak',
    description: 'Log watches 7 days in a row.',
    icon: 'flash-outline',
    category: 'activity',
    rarity: 'common',
    metric: 'streak_days',
    target: 7,
  },
  {
    id: 'streak_30',
    title: '30 Day Streak',
    description: 'Log watches 30 days in a row.',
    icon: 'flame-outline',
    category: 'activity',
    rarity: 'rare',
    metric: 'streak_days',
    target: 30,
  },
  {
    id: 'streak_100',
    title: '100 Day Streak',
    description: 'Log watches 100 days in a row.',
    icon: 'diamond-outline',
    category: 'activity',
    rarity: 'epic',
    metric: 'streak_days',
    target: 100,
  },
  {
    id: 'streak_365',
    title: '365 Day Streak',
    description: 'Log watches every day for a year.',
    icon: 'trophy-outline',
    category: 'activity',
    rarity: 'legendary',
    metric: 'streak_days',
    target: 365,
  },
  {
    id: 'second_take',
    title: 'Second Take',
    description: 'Complete your first TV series rewatch.',
    icon: 'refresh-outline',
    category: 'rewatch',
    rarity: 'common',
    metric: 'tv_titles_rewatched',
    target: 1,
  },
  {
    id: 'forever_favorite',
    title: 'Forever Favorite',
    description: 'Fully rewatch a movie for the first time.',
    icon: 'heart-outline',
    category: 'rewatch',
    rarity: 'rare',
    metric: 'movie_titles_rewatched',
    target: 1,
  },
  {
    id: 'repeat_offender',
    title: 'Repeat Offender',
    description: 'Rewatch 5 different titles (movies or series).',
    icon: 'flame-outline',
    category: 'rewatch',
    rarity: 'epic',
    metric: 'titles_rewatched',
    target: 5,
  },
  {
    id: 'comfort_watch',
    title: 'Comfort Watch',
    description: 'Complete 10 rewatch cycles across movies and series.',
    icon: 'home-outline',
    category: 'rewatch',
    rarity: 'legendary',
    metric: 'rewatch_cycles_total',
    target: 10,
  },
];

/**
 * Partial because any string may be looked up, including an id that the catalogue does not hold;
 * the type makes callers deal with undefined. If two definitions had the same id, the later one
 * would win.
 */
export const BADGE_BY_ID: Partial<Record<string, BadgeDefinition>> = Object.fromEntries(
  BADGE_CATALOG.map((badge) => [badge.id, badge]),
);

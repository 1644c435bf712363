import type { TextKey } from '@/i18n/textKeys';
import type { IconName } from '@/ui/iconName';

export const TAB_BAR_HEIGHT = 52;
/** Gap between the bar and the bottom safe-area edge. */
export const TAB_BAR_BOTTOM_OFFSET = 12;

export const TAB_ICONS: Record<string, IconName> = {
  Home: 'home-outline',
  Library: 'tv-outline',
  Movies: 'film-outline',
  Together: 'people-outline',
  Profile: 'person-outline',
};

/** The first screen of each tab's stack. */
export const ROOT_SCREENS: Record<string, string> = {
  Home: 'HomeMain',
  Library: 'WatchlistHome',
  Movies: 'MoviesHome',
  Together: 'TogetherHome',
  Profile: 'ProfileHome',
  Explore: 'ExploreHome',
};

/** What a screen reader says for each tab. */
export const TAB_ACCESSIBILITY_KEYS: Record<string, TextKey> = {
  Home: 'nav.home',
  Library: 'nav.tv',
  Movies: 'nav.movies',
  Together: 'nav.together',
  Profile: 'nav.profile',
  Explore: 'nav.search',
};

/** Reached by the search button beside the bar. */
export const SEARCH_TAB = 'Explore';

export const SCREENS_WITHOUT_TAB_BAR = ['AvatarCatalogPicker', 'FeedbackThread'];

/** These pin a button or a card right above the bar, which the bar's tall fade would dim. */
export const SCREENS_WITH_FOOTER = [
  'CreateGoalType',
  'ConfigureGoal',
  'GoalCreateSettings',
  'AddGoalProgress',
  'GoalHistory',
  'EpisodeDetail',
  'EpisodeRatings',
  'MyTaste',
  'GroupPoll',
];

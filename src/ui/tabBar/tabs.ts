import { type RouteName, TAB_STACKS, type TabName } from '@/core/routes';
import type { TextKey } from '@/i18n/textKeys';
import type { IconName } from '@/ui/iconName';

export const TAB_BAR_HEIGHT = 52;
/** Gap between the bar and the bottom safe-area edge. */
export const TAB_BAR_BOTTOM_OFFSET = 12;

/** Reached by the search button beside the bar. */
export const SEARCH_TAB = 'Explore';

export const TAB_ICONS: Record<string, IconName> = {
  Home: 'home-outline',
  Library: 'tv-outline',
  Movies: 'film-outline',
  Together: 'people-outline',
  Profile: 'person-outline',
} satisfies Record<Exclude<TabName, typeof SEARCH_TAB>, IconName>;

/** The first screen of each tab's stack. */
export const ROOT_SCREENS: Record<string, string | undefined> = Object.fromEntries(
  Object.entries(TAB_STACKS).map(([tab, routes]) => [tab, Object.keys(routes)[0]]),
);

/** What a screen reader says for each tab. */
export const TAB_ACCESSIBILITY_KEYS: Record<string, TextKey> = {
  Home: 'nav.home',
  Library: 'nav.tv',
  Movies: 'nav.movies',
  Together: 'nav.together',
  Profile: 'nav.profile',
  Explore: 'nav.search',
} satisfies Record<TabName, TextKey>;

export const SCREENS_WITHOUT_TAB_BAR: string[] = [
  'AvatarCatalogPicker',
  'FeedbackThread',
] satisfies RouteName[];

/** These pin a button or a card right above the bar, which the bar's tall fade would dim. */
export const SCREENS_WITH_FOOTER: string[] = [
  'CreateGoalType',
  'ConfigureGoal',
  'GoalCreateSettings',
  'AddGoalProgress',
  'GoalHistory',
  'EpisodeDetail',
  'EpisodeRatings',
  'MyTaste',
  'GroupPoll',
] satisfies RouteName[];

/*
 * Sets out the routes of the six bottom tabs, one table per tab. Each table begins with the tab's
 * own home route, continues with the routes particular to that tab and ends with the shared
 * `contentDetailRoutes`. The same route name may stand in several tables, since each tab has a
 * separate stack, but React Navigation requires names to be unique within one navigator. Check the
 * shared table before adding a name here.
 */
import { HomePlainScreen } from '@/app/plainScreens/HomePlainScreen';
import { PlainScreen } from '@/app/plainScreens/PlainScreen';
import { ProfilePlainScreen } from '@/app/plainScreens/ProfilePlainScreen';
import { WatchlistScreen } from '@/library/WatchlistScreen';

import { contentDetailRoutes } from './contentDetailRoutes';
import { lazyScreen } from './lazyScreen';
import { createStack, slide } from './stack';

/**
 * Created once and used by the Library, Movies and Explore tables, so all three refer to the same
 * component. The inner name is changed to `Screen` so that it does not shadow this constant.
 */
const ExploreDetailScreen = lazyScreen(async () => {
  const { ExploreDetailScreen: Screen } = await import('@/detail/explore/ExploreDetailScreen');
  return Screen;
});

/**
 * WhatToWatch is listed here and again under Profile, so it can be opened within either tab.
 */
export const HomeStackScreen = createStack([
  { name: 'HomeMain', component: HomePlainScreen },
  { name: 'WhatToWatch', component: PlainScreen, options: slide },
  ...contentDetailRoutes,
]);

/**
 * ExploreDetail is listed per tab and not in the shared table. Adding it there as well would give
 * this stack, Movies and Explore the same name twice.
 */
export const LibraryStackScreen = createStack([
  { name: 'WatchlistHome', component: WatchlistScreen },
  { name: 'ActivityScreen', component: PlainScreen },
  { name: 'ExploreDetail', component: ExploreDetailScreen, options: slide },
  ...contentDetailRoutes,
]);

export const MoviesStackScreen = createStack([
  { name: 'MoviesHome', component: PlainScreen },
  { name: 'ExploreDetail', component: ExploreDetailScreen, options: slide },
  ...contentDetailRoutes,
]);

/**
 * PublicProfile and UserFollowList come as a pair here, in Together and in Profile, so a member's
 * page and its follow lists open in the tab one is already in.
 */
export const ExploreStackScreen = createStack([
  { name: 'ExploreHome', component: PlainScreen },
  { name: 'ExploreDetail', component: ExploreDetailScreen, options: slide },
  { name: 'PublicProfile', component: PlainScreen, options: slide },
  { name: 'UserFollowList', component: PlainScreen, options: slide },
  ...contentDetailRoutes,
]);

/**
 * The two picker routes slide in here, while the Profile table lists them without that option. The
 * options belong to the entry, not to the route name, so a change in one table leaves the other as
 * it was.
 */
export const TogetherStackScreen = createStack([
  { name: 'TogetherHome', component: PlainScreen },
  { name: 'DiscoverSeeAll', component: PlainScreen, options: slide },
  { name: 'PublicProfile', component: PlainScreen, options: slide },
  { name: 'UserFollowList', component: PlainScreen, options: slide },
  { name: 'CreateGroup', component: PlainScreen, options: slide },
  { name: 'CustomizeGroup', component: PlainScreen, options: slide },
  { name: 'GroupDetail', component: PlainScreen, options: slide },
  { name: 'GroupInviteQr', component: PlainScreen, options: slide },
  { name: 'JoinInvite', component: PlainScreen, options: slide },
  { name: 'CreatePoll', component: PlainScreen, options: slide },
  { name: 'GroupPoll', component: PlainScreen, options: slide },
  { name: 'BackdropPicker', component: PlainScreen, options: slide },
  { name: 'AvatarCatalogPicker', component: PlainScreen, options: slide },
  ...contentDetailRoutes,
]);

/**
 * The longest table: it holds the routes for settings, importers, administration, lists and goals,
 * nearly all of which no other tab lists. The three importer routes occur only here, and they are
 * the names for which `MainTabs` darkens the tab bar. Renaming one means changing that list too.
 */
export const ProfileStackScreen = createStack([
  { name: 'ProfileHome', component: ProfilePlainScreen },
  { name: 'MyTaste', component: PlainScreen, options: slide },
  { name: 'WhatToWatch', component: PlainScreen, options: slide },
  { name: 'PublicProfile', component: PlainScreen, options: slide },
  { name: 'UserFollowList', component: PlainScreen, options: slide },
  { name: 'EditProfile', component: PlainScreen },
  { name: 'BackdropPicker', component: PlainScreen },
  { name: 'AvatarCatalogPicker', component: PlainScreen },
  { name: 'FavoriteTitles', component: PlainScreen },
  { name: 'MyComments', component: PlainScreen },
  { name: 'MyFeedback', component: PlainScreen },
  { name: 'FeedbackThread', component: PlainScreen, options: slide },
  { name: 'AdminFeedback', component: PlainScreen, options: slide },
  { name: 'MyVotes', component: PlainScreen },
  { name: 'FollowedEntities', component: PlainScreen },
  { name: 'NotificationSettings', component: PlainScreen },
  { name: 'Preferences', component: PlainScreen },
  { name: 'PerformanceDiagnostics', component: PlainScreen, options: slide },
  { name: 'Import', component: PlainScreen },
  { name: 'ImdbImport', component: PlainScreen },
  { name: 'TraktImport', component: PlainScreen },
  { name: 'AdminImport', component: PlainScreen },
  { name: 'AdminPlatformStats', component: PlainScreen },
  { name: 'AdminBroadcast', component: PlainScreen },
  { name: 'AdminMatchProblems', component: PlainScreen },
  { name: 'AdminEpisodeAir', component: PlainScreen },
  { name: 'AdminPerformanceDiagnostics', component: PlainScreen },
  { name: 'Badges', component: PlainScreen },
  { name: 'XpHistory', component: PlainScreen },
  { name: 'Recap', component: PlainScreen },
  { name: 'ComingSoon', component: PlainScreen },
  { name: 'ListsHome', component: PlainScreen },
  { name: 'PlaylistsHome', component: PlainScreen },
  { name: 'PlaylistDetail', component: PlainScreen },
  { name: 'OfficialLists', component: PlainScreen },
  { name: 'CollectionsHome', component: PlainScreen },
  { name: 'EntitiesHome', component: PlainScreen },
  { name: 'GoalHome', component: PlainScreen },
  { name: 'CreateGoalType', component: PlainScreen },
  { name: 'ConfigureGoal', component: PlainScreen },
  { name: 'GoalCreateSettings', component: PlainScreen },
  { name: 'AddGoalProgress', component: PlainScreen },
  { name: 'GoalHistory', component: PlainScreen },
  { name: 'GoalStats', component: PlainScreen },
  { name: 'AdvancedStats', component: PlainScreen },
  ...contentDetailRoutes,
]);

/*
 * Maps each route name to the component that shows it, and `createStack` looks components up here
 * by name. The `Record` type makes the compiler demand an entry for every `RouteName`, so a new
 * route cannot be added without a screen. `lazyScreen` takes a loader and an export name; the two
 * are checked against each other, so a misspelt export fails to compile. Nothing is imported while
 * the table is built: a loader runs when its screen first mounts. Related screens share one
 * loader, and each picks its own export from the resulting module.
 */
import type { ComponentType } from 'react';

import { LoginScreen } from '@/auth/LoginScreen';
import { SignupScreen } from '@/auth/SignupScreen';
import type { RouteName } from '@/core/routes';
import { HomeScreen } from '@/home/HomeScreen';

import { lazyScreen } from './lazyScreen';

// The bundler moves code that two scripts share into the first download, so screens that share much
// are loaded together.
const titles = () => import('./chunks/titles');
/**
 * Serves the eight watch-group routes. Opening TogetherHome calls this loader and takes
 * `TogetherScreen` from the module; opening GroupDetail later calls it again, but a module that
 * has loaded is not evaluated twice, so the import resolves at once. Each `lazyScreen` still keeps
 * its own state, so GroupDetail renders nothing for a moment on its first mount even then. Failure
 * is kept apart in the same way: if the load fails for TogetherHome, GroupDetail still starts in
 * the loading state and makes its own attempt.
 */
const groups = () => import('./chunks/groups');
/**
 * Serves the seven goal routes, from GoalHome to GoalStats. To add a goal screen, export it from
 * the chunk and name that export in the table below; importing its module directly there would
 * give it a loader of its own and undo the grouping. The loader must remain a function: a bare
 * `import()` stored here would start the download as soon as this module is evaluated, and one
 * rejected promise would then be handed to every goal screen, leaving a retry nothing new to wait
 * for.
 */
const goals = () => import('./chunks/goals');
/**
 * Serves the three importer routes. The chunk also exports `OnboardingNavigator`, which has no
 * entry in the table below because it is not a route of these stacks. Opening any importer
 * therefore brings the first-run code along, and once either has loaded the other needs no further
 * download. The same sharing happens without a named loader where two routes import the same path:
 * MyComments and MyVotes both name `OpinionScreens`, and MyFeedback and AdminFeedback both name
 * `FeedbackListScreens`, each pair differing only in the export it picks.
 */
const imports = () => import('./chunks/imports');

/** The screen of each route, for all stacks. Only Home and the sign-in screens load at start-up. */
export const SCREENS: Record<RouteName, ComponentType> = {
  Login: LoginScreen,
  Signup: SignupScreen,

  // Library and titles
  WatchlistHome: lazyScreen(() => import('@/library/WatchlistScreen'), 'WatchlistScreen'),
  ShowDetail: lazyScreen(titles, 'ShowDetailScreen'),
  ExploreDetail: lazyScreen(titles, 'ExploreDetailScreen'),
  QuickFeedback: lazyScreen(
    () => import('@/feedback/quick/QuickFeedbackScreen'),
    'QuickFeedbackScreen',
  ),

  // Episodes
  EpisodeDetail: lazyScreen(
    () => import('@/episodes/page/EpisodeDetailScreen'),
    'EpisodeDetailScreen',
  ),
  EpisodeRatings: lazyScreen(
    () => import('@/episodes/ratings/EpisodeRatingsScreen'),
    'EpisodeRatingsScreen',
  ),

  // Home
  HomeMain: HomeScreen,
  TrailerHub: lazyScreen(() => import('@/home/trailers/TrailerHubScreen'), 'TrailerHubScreen'),

  // Films
  MoviesHome: lazyScreen(() => import('@/movies/MoviesScreen'), 'MoviesScreen'),
  NowAvailable: lazyScreen(() => import('@/movies/NowAvailableScreen'), 'NowAvailableScreen'),
  Upcoming: lazyScreen(() => import('@/movies/UpcomingScreen'), 'UpcomingScreen'),

  // Explore
  ExploreHome: lazyScreen(() => import('@/explore/ExploreScreen'), 'ExploreScreen'),

  // People, collections and companies
  PersonDetail: lazyScreen(
    () => import('@/explore/person/PersonDetailScreen'),
    'PersonDetailScreen',
  ),
  CollectionsHome: lazyScreen(
    () => import('@/explore/collections/CollectionsScreen'),
    'CollectionsScreen',
  ),
  CollectionDetail: lazyScreen(
    () => import('@/explore/collections/CollectionDetailScreen'),
    'CollectionDetailScreen',
  ),
  EntitiesHome: lazyScreen(() => import('@/explore/entities/EntitiesScreen'), 'EntitiesScreen'),
  EntityDetail: lazyScreen(
    () => import('@/explore/entities/EntityDetailScreen'),
    'EntityDetailScreen',
  ),

  // Lists
  ListsHome: lazyScreen(() => import('@/lists/ListsScreen'), 'ListsScreen'),
  ListDetail: lazyScreen(() => import('@/lists/detail/ListDetailScreen'), 'ListDetailScreen'),
  PublicUserLists: lazyScreen(
    () => import('@/lists/PublicUserListsScreen'),
    'PublicUserListsScreen',
  ),

  // Official lists and playlists
  PlaylistsHome: lazyScreen(() => import('@/playlists/PlaylistsScreen'), 'PlaylistsScreen'),
  PlaylistDetail: lazyScreen(
    () => import('@/playlists/PlaylistDetailScreen'),
    'PlaylistDetailScreen',
  ),
  OfficialLists: lazyScreen(
    () => import('@/lists/official/OfficialListsScreen'),
    'OfficialListsScreen',
  ),
  OfficialCategory: lazyScreen(
    () => import('@/lists/official/OfficialCategoryScreen'),
    'OfficialCategoryScreen',
  ),

  // Social
  PublicProfile: lazyScreen(
    () => import('@/social/profile/PublicProfileScreen'),
    'PublicProfileScreen',
  ),
  UserFollowList: lazyScreen(
    () => import('@/social/follows/UserFollowListScreen'),
    'UserFollowListScreen',
  ),
  DiscoverSeeAll: lazyScreen(
    () => import('@/social/discover/DiscoverSeeAllScreen'),
    'DiscoverSeeAllScreen',
  ),

  // Together
  TogetherHome: lazyScreen(groups, 'TogetherScreen'),
  CreateGroup: lazyScreen(groups, 'CreateGroupScreen'),
  CustomizeGroup: lazyScreen(groups, 'CustomizeGroupScreen'),
  GroupDetail: lazyScreen(groups, 'GroupDetailScreen'),
  GroupInviteQr: lazyScreen(groups, 'GroupInviteQrScreen'),
  JoinInvite: lazyScreen(groups, 'JoinInviteScreen'),
  CreatePoll: lazyScreen(groups, 'CreatePollScreen'),
  GroupPoll: lazyScreen(groups, 'GroupPollScreen'),

  // Profile
  ProfileHome: lazyScreen(() => import('@/profile/hub/ProfileScreen'), 'ProfileScreen'),
  EditProfile: lazyScreen(() => import('@/profile/edit/EditProfileScreen'), 'EditProfileScreen'),
  BackdropPicker: lazyScreen(
    () => import('@/profile/pickers/BackdropPickerScreen'),
    'BackdropPickerScreen',
  ),
  AvatarCatalogPicker: lazyScreen(
    () => import('@/profile/pickers/AvatarCatalogPickerScreen'),
    'AvatarCatalogPickerScreen',
  ),

  // The profile's lists
  FavoriteTitles: lazyScreen(
    () => import('@/profile/myLists/FavoriteTitlesScreen'),
    'FavoriteTitlesScreen',
  ),
  MyComments: lazyScreen(() => import('@/profile/myLists/OpinionScreens'), 'MyCommentsScreen'),
  MyVotes: lazyScreen(() => import('@/profile/myLists/OpinionScreens'), 'MyVotesScreen'),
  FollowedEntities: lazyScreen(
    () => import('@/profile/myLists/FollowedEntitiesScreen'),
    'FollowedEntitiesScreen',
  ),

  // Preferences
  Preferences: lazyScreen(
    () => import('@/profile/preferences/PreferencesScreen'),
    'PreferencesScreen',
  ),
  ComingSoon: lazyScreen(() => import('@/profile/ComingSoonScreen'), 'ComingSoonScreen'),

  // Feedback
  MyFeedback: lazyScreen(
    () => import('@/profile/feedback/FeedbackListScreens'),
    'MyFeedbackScreen',
  ),
  AdminFeedback: lazyScreen(
    () => import('@/profile/feedback/FeedbackListScreens'),
    'AdminFeedbackScreen',
  ),
  FeedbackThread: lazyScreen(
    () => import('@/profile/feedback/FeedbackThreadScreen'),
    'FeedbackThreadScreen',
  ),

  // Gamification and statistics
  ActivityScreen: lazyScreen(
    () => import('@/gamification/activity/ActivityScreen'),
    'ActivityScreen',
  ),
  AdvancedStats: lazyScreen(
    () => import('@/gamification/stats/AdvancedStatsScreen'),
    'AdvancedStatsScreen',
  ),
  XpHistory: lazyScreen(() => import('@/gamification/xp/XpHistoryScreen'), 'XpHistoryScreen'),
  Badges: lazyScreen(() => import('@/gamification/badges/BadgesScreen'), 'BadgesScreen'),
  Recap: lazyScreen(() => import('@/gamification/recap/RecapScreen'), 'RecapScreen'),

  // Goals
  GoalHome: lazyScreen(goals, 'GoalHomeScreen'),
  CreateGoalType: lazyScreen(goals, 'CreateGoalTypeScreen'),
  ConfigureGoal: lazyScreen(goals, 'ConfigureGoalScreen'),
  GoalCreateSettings: lazyScreen(goals, 'GoalCreateSettingsScreen'),
  AddGoalProgress: lazyScreen(goals, 'AddGoalProgressScreen'),
  GoalHistory: lazyScreen(goals, 'GoalHistoryScreen'),
  GoalStats: lazyScreen(goals, 'GoalStatsScreen'),

  // Notifications
  NotificationCenter: lazyScreen(
    () => import('@/notifications/centre/NotificationCenterScreen'),
    'NotificationCenterScreen',
  ),
  NotificationSettings: lazyScreen(
    () => import('@/notifications/settings/NotificationSettingsScreen'),
    'NotificationSettingsScreen',
  ),

  // Importers
  Import: lazyScreen(imports, 'ImportScreen'),
  ImdbImport: lazyScreen(imports, 'ImdbImportScreen'),
  TraktImport: lazyScreen(imports, 'TraktImportScreen'),

  // Taste
  MyTaste: lazyScreen(() => import('@/taste/MyTasteScreen'), 'MyTasteScreen'),
  WhatToWatch: lazyScreen(() => import('@/taste/picks/WhatToWatchScreen'), 'WhatToWatchScreen'),

  // Administration
  AdminImport: lazyScreen(() => import('@/admin/videos/AdminImportScreen'), 'AdminImportScreen'),
  AdminPlatformStats: lazyScreen(
    () => import('@/admin/stats/AdminPlatformStatsScreen'),
    'AdminPlatformStatsScreen',
  ),
  AdminBroadcast: lazyScreen(() => import('@/admin/AdminBroadcastScreen'), 'AdminBroadcastScreen'),
  AdminMatchProblems: lazyScreen(
    () => import('@/admin/AdminMatchProblemsScreen'),
    'AdminMatchProblemsScreen',
  ),
  AdminEpisodeAir: lazyScreen(
    () => import('@/admin/AdminEpisodeAirScreen'),
    'AdminEpisodeAirScreen',
  ),
  AdminPerformanceDiagnostics: lazyScreen(
    () => import('@/admin/AdminPerformanceDiagnosticsScreen'),
    'AdminPerformanceDiagnosticsScreen',
  ),

  // Diagnostics
  PerformanceDiagnostics: lazyScreen(
    () => import('@/diagnostics/PerformanceDiagnosticsScreen'),
    'PerformanceDiagnosticsScreen',
  ),
};

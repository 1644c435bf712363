/** How a screen enters: the platform's own way, from the side, or fading in over the one below. */
export type Transition = 'default' | 'slide' | 'overlay';

/** A stack's routes; the first one is its home. */
export type StackRoutes = Record<string, Transition>;

/** Titles, episodes, people and lists: they open on top of whichever stack is showing. */
const CONTENT_DETAIL = {
  ShowDetail: 'slide',
  EpisodeDetail: 'slide',
  EpisodeRatings: 'slide',
  PersonDetail: 'slide',
  TrailerHub: 'default',
  NowAvailable: 'default',
  Upcoming: 'default',
  ListDetail: 'default',
  OfficialCategory: 'default',
  PublicUserLists: 'default',
  CollectionDetail: 'default',
  EntityDetail: 'default',
} satisfies StackRoutes;

const MEMBER_PAGES = { PublicProfile: 'slide', UserFollowList: 'slide' } satisfies StackRoutes;

export const AUTH_STACK = { Login: 'default', Signup: 'default' } satisfies StackRoutes;

/** What opens above the tabs, which are this stack's first route, "Main". */
export const ROOT_STACK = {
  NotificationCenter: 'slide',
  ...MEMBER_PAGES,
  ...CONTENT_DETAIL,
  QuickFeedback: 'overlay',
} satisfies StackRoutes;

export const TAB_STACKS = {
  Home: {
    HomeMain: 'default',
    WhatToWatch: 'slide',
    ...CONTENT_DETAIL,
  },
  Library: {
    WatchlistHome: 'default',
    ActivityScreen: 'default',
    ExploreDetail: 'slide',
    ...CONTENT_DETAIL,
  },
  Movies: {
    MoviesHome: 'default',
    ExploreDetail: 'slide',
    ...CONTENT_DETAIL,
  },
  Explore: {
    ExploreHome: 'default',
    ExploreDetail: 'slide',
    ...MEMBER_PAGES,
    ...CONTENT_DETAIL,
  },
  Together: {
    TogetherHome: 'default',
    DiscoverSeeAll: 'slide',
    ...MEMBER_PAGES,
    CreateGroup: 'slide',
    CustomizeGroup: 'slide',
    GroupDetail: 'slide',
    GroupInviteQr: 'slide',
    JoinInvite: 'slide',
    CreatePoll: 'slide',
    GroupPoll: 'slide',
    BackdropPicker: 'slide',
    AvatarCatalogPicker: 'slide',
    ...CONTENT_DETAIL,
  },
  Profile: {
    ProfileHome: 'default',
    MyTaste: 'slide',
    WhatToWatch: 'slide',
    ...MEMBER_PAGES,
    EditProfile: 'default',
    BackdropPicker: 'default',
    AvatarCatalogPicker: 'default',
    FavoriteTitles: 'default',
    MyComments: 'default',
    MyFeedback: 'default',
    FeedbackThread: 'slide',
    AdminFeedback: 'slide',
    MyVotes: 'default',
    FollowedEntities: 'default',
    NotificationSettings: 'default',
    Preferences: 'default',
    PerformanceDiagnostics: 'slide',
    Import: 'default',
    ImdbImport: 'default',
    TraktImport: 'default',
    AdminImport: 'default',
    AdminPlatformStats: 'default',
    AdminBroadcast: 'default',
    AdminMatchProblems: 'default',
    AdminEpisodeAir: 'default',
    AdminPerformanceDiagnostics: 'default',
    Badges: 'default',
    XpHistory: 'default',
    Recap: 'default',
    ComingSoon: 'default',
    ListsHome: 'default',
    PlaylistsHome: 'default',
    PlaylistDetail: 'default',
    OfficialLists: 'default',
    CollectionsHome: 'default',
    EntitiesHome: 'default',
    GoalHome: 'default',
    CreateGoalType: 'default',
    ConfigureGoal: 'default',
    GoalCreateSettings: 'default',
    AddGoalProgress: 'default',
    GoalHistory: 'default',
    GoalStats: 'default',
    AdvancedStats: 'default',
    ...CONTENT_DETAIL,
  },
} satisfies Record<string, StackRoutes>;

export type TabName = keyof typeof TAB_STACKS;

/** The routes in a tab's stack. */
export type TabRouteName<Tab extends TabName> = { [T in Tab]: keyof (typeof TAB_STACKS)[T] }[Tab];

/** Every route that shows a screen. */
export type RouteName = keyof typeof AUTH_STACK | keyof typeof ROOT_STACK | TabRouteName<TabName>;

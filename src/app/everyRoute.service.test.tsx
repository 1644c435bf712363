/** @jest-environment ./jest/ownBackendEnvironment.js */
import { CommonActions } from '@react-navigation/native';
import { act, render, screen, waitFor } from '@testing-library/react-native';
import { Linking } from 'react-native';

import { supabase } from '@/core/backend/supabase';
import { navigationRef } from '@/core/navigation';
import { NOTIFICATION_TYPES } from '@/core/notifications/deliveryRules';
import { AUTH_STACK, ROOT_STACK, TAB_STACKS } from '@/core/routes';
import { buildDraft } from '@/goals/drafts';
import { fetchNotifications } from '@/notifications/inbox';
import { demoPassword } from '@backend/demo/accounts/password';
import { uuid } from '@backend/demo/ids';

import { App } from './App';

let mockTap: (response: object) => void;

// The native packages that jest-expo has no mock for.
jest.mock('@react-native-community/datetimepicker', () => ({}));
jest.mock('expo-intent-launcher', () => ({}));
jest.mock('expo-notifications', () => ({
  AndroidImportance: {},
  setNotificationHandler: () => {},
  setNotificationChannelAsync: async () => {},
  addNotificationResponseReceivedListener: (listener: typeof mockTap) => (mockTap = listener),
  getLastNotificationResponse: () => null,
  getPermissionsAsync: async () => ({ status: 'denied', canAskAgain: false }),
  setBadgeCountAsync: async () => {},
}));

const series = { id: 9000001, media_type: 'tv', name: 'Tidewater Line' } as const;

/** Parameters from the demo data. Every route that declares some needs a line here. */
const PARAMS: RouteParams = {
  Recap: { kind: 'year' },
  WatchlistHome: undefined,
  MoviesHome: undefined,
  Upcoming: { initialTab: 'movies' },
  MyTaste: undefined,
  CreateGoalType: undefined,
  ConfigureGoal: { draft: buildDraft({ type: 'mixed' }) },
  GoalCreateSettings: undefined,
  ComingSoon: undefined,
  FeedbackThread: { feedbackId: '00000000-0000-4000-8000-000000000000' },
  ShowDetail: { result: series },
  EpisodeDetail: {
    item: { id: '00000000-0000-4000-8000-000000000000', tmdb_id: series.id, title: series.name },
    seasonNumber: 1,
    episode: { episode_number: 1 },
  },
  EpisodeRatings: {
    tmdbId: series.id,
    title: series.name,
    imdb: '8.4',
    imdbVotes: 1200,
    seasonCount: 1,
    seasons: [{ season_number: 1, episode_count: 10 }],
    imdbId: null,
  },
  ListDetail: { listId: uuid('official list', 'Edge of the Seat'), sourceType: 'official' },
  PlaylistDetail: { playlistId: uuid('playlist', 'Night Drive') },
  OfficialCategory: { hubKey: 'collections' },
  PublicProfile: { username: 'leo_parsa' },
  UserFollowList: { username: 'mina' },
  DiscoverSeeAll: { section: 'top_users' },
  EditProfile: undefined,
  BackdropPicker: undefined,
  AvatarCatalogPicker: undefined,
  PersonDetail: { personId: 7000001 },
  CollectionDetail: { listId: uuid('collection', 6000001) },
  EntityDetail: { listId: uuid('entity', 'Lantern Works') },
  ExploreDetail: { result: series },
  ActivityScreen: { filter: 'tv' },
  FavoriteTitles: { mediaType: 'tv' },
  FollowedEntities: { kind: 'studios' },
  TogetherHome: { initialTab: 'groups' },
  CustomizeGroup: { groupId: uuid('group', 'Harbour Watchers') },
  CreatePoll: { groupId: uuid('group', 'Two Seats') },
  GroupPoll: {
    pollId: uuid('group poll', 'Friday Film Table'),
    groupId: uuid('group', 'Friday Film Table'),
  },
  GroupDetail: { groupId: uuid('group', 'Friday Film Table') },
  GroupInviteQr: { groupId: uuid('group', 'Attic Cinema'), code: 'attic777' },
  JoinInvite: { code: 'attic777' },
  QuickFeedback: {
    item: {
      tmdbId: series.id,
      mediaType: 'tv',
      seasonNumber: 1,
      episodeNumber: 1,
      title: series.name,
      episodeName: null,
      posterPath: null,
      stillPath: null,
      activityType: 'watched',
    },
  },
};

type Visit = { name: string; tab?: string };

/** Every route, once, in the first stack that lists it. */
function signedInRoutes(): Visit[] {
  const visits: Visit[] = [
    ...Object.entries(TAB_STACKS).flatMap(([tab, routes]) =>
      Object.keys(routes).map((name) => ({ name, tab })),
    ),
    ...Object.keys(ROOT_STACK).map((name) => ({ name })),
  ];
  return visits.filter((visit) => visit === visits.find(({ name }) => name === visit.name));
}

let requestsInFlight = 0;
let lastActivity = 0;
const errors: string[] = [];

beforeEach(() => {
  errors.length = 0;
});

beforeAll(() => {
  const send = globalThis.fetch;
  jest.spyOn(globalThis, 'fetch').mockImplementation((...request) => {
    requestsInFlight += 1;
    return send(...request).finally(() => {
      requestsInFlight -= 1;
      lastActivity = Date.now();
    });
  });
  jest.spyOn(console, 'warn').mockImplementation((...parts) => {
    if (String(parts[0]).startsWith('[screens]')) errors.push(parts.join(' '));
  });
  jest.spyOn(console, 'error').mockImplementation((...parts) => {
    errors.push(parts.join(' '));
  });
});

// The XP channel's socket would keep Jest from exiting.
afterAll(() => supabase.realtime.disconnect());

type Tree = string | null | Tree[] | { type: string; children: Tree };

/** Text outside a `Text` is an error on a phone, but not in the test renderer. */
function strayTexts(tree: Tree): string[] {
  if (typeof tree === 'string') return [`Text outside a Text component: "${tree}"`];
  if (Array.isArray(tree)) return tree.flatMap(strayTexts);
  if (!tree || /Text|TSpan/.test(tree.type)) return [];
  return strayTexts(tree.children);
}

/** Waits until the screen has loaded: no request in flight, and none for a moment. */
async function settle(): Promise<void> {
  let quietRounds = 0;
  while (quietRounds < 5) {
    const start = Date.now();
    await act(() => new Promise((resolve) => setTimeout(resolve, 40)));
    errors.push(...strayTexts(screen.toJSON()));
    quietRounds = requestsInFlight > 0 || lastActivity >= start ? 0 : quietRounds + 1;
  }
}

async function visit({ name, tab }: Visit): Promise<void> {
  const params: object | undefined = Reflect.get(PARAMS, name);
  const action = tab
    ? CommonActions.navigate(
        'Main',
        { screen: tab, params: { screen: name, params } },
        { pop: true },
      )
    : CommonActions.navigate(name, params);
  // Awaited, as a frozen screen suspends.
  await act(async () => navigationRef.dispatch(action));
  await settle();
  expect({ route: navigationRef.getCurrentRoute()?.name, errors }).toEqual({
    route: name,
    errors: [],
  });
}

async function startApp(): Promise<void> {
  await supabase.auth.signOut({ scope: 'local' });
  render(<App />);
  await settle();
}

async function signIn(member: string): Promise<void> {
  const credentials = { email: `${member}@vondrel.test`, password: demoPassword() };
  await act(() => supabase.auth.signInWithPassword(credentials));
  do await settle();
  while (!navigationRef.getRootState()?.routeNames.includes('Main'));
}

/** The demo account that may see a route. */
function memberFor({ name }: Visit): string {
  if (name === 'PerformanceDiagnostics') return 'friend';
  return name.startsWith('Admin') ? 'admin' : 'demo';
}

test.each(
  ['demo', 'admin', 'friend'].map(
    (member) => [member, signedInRoutes().filter((route) => memberFor(route) === member)] as const,
  ),
)(
  'the phone build shows every route of %s without an error',
  async (member, routes) => {
    await startApp();
    for (const name of Object.keys(AUTH_STACK)) await visit({ name });
    await signIn(member);
    for (const route of routes) await visit(route);
  },
  // With a cold cache the whole app is transformed during this test, screen by screen.
  600_000,
);

const NOTIFICATION_ROUTES: Record<string, string> = {
  show_detail: 'ShowDetail',
  movie_detail: 'ShowDetail',
  badges: 'Badges',
  quick_feedback: 'QuickFeedback',
  recap: 'Recap',
  public_profile: 'PublicProfile',
  together_group: 'GroupDetail',
  feed: 'TogetherHome',
  feedback: 'FeedbackThread',
  goal_home: 'GoalHome',
};

test('a tapped push of every type opens its target, from wherever the last one led', async () => {
  const openURL = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  await startApp();
  await signIn('demo');
  const { rows } = await fetchNotifications({ limit: 50 });
  const pushes = [...rows, { type: 'goal_reminders', target_screen: 'goal_home', tmdb_id: null }];

  for (const type of [...Object.values(NOTIFICATION_TYPES), 'feedback_reply']) {
    const data = pushes.find((push) => push.type === type)!;
    await act(async () =>
      mockTap({ notification: { request: { identifier: type, content: { data } } } }),
    );
    if (data.target_screen === 'link') continue;
    const name = NOTIFICATION_ROUTES[data.target_screen!];
    const isTitle = name === 'ShowDetail';
    await waitFor(
      () =>
        expect({ type, ...navigationRef.getCurrentRoute() }).toMatchObject({
          type,
          name,
          ...(isTitle && { params: { result: { id: data.tmdb_id } } }),
        }),
      { timeout: 10_000 },
    );
    await settle();
    expect(navigationRef.getCurrentRoute()?.name).toBe(name);
  }
  expect(openURL).toHaveBeenCalledTimes(1);
  expect(errors).toEqual([]);
}, 600_000);

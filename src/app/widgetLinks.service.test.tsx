/** @jest-environment ./jest/ownBackendEnvironment.js */
import type { NavigationState, PartialState } from '@react-navigation/native';
import { act, render, screen, waitFor } from '@testing-library/react-native';
import * as Linking from 'expo-linking';

import { supabase } from '@/core/backend/supabase';
import { navigationRef } from '@/core/navigation';
import { renderFromSnapshot } from '@/widget/widgetTasks';
import { demoPassword } from '@backend/demo/accounts/password';
import { ignoreWarnings } from '@backend/testing/warnings';

import { App } from './App';

jest.mock('expo-linking');
jest.mock('expo-intent-launcher', () => ({}));
jest.mock('@/platform/notifications', () => ({ hasNotifications: false }));
// Only the navigators matter here, so every screen is empty.
jest.mock('./navigators/screens', () => {
  const Empty = () => null;
  return { SCREENS: new Proxy({}, { get: () => Empty }) };
});

const TARGETS: [widget: string, screens: string[]][] = [
  ['VondrelContinue', ['Main', 'Home', 'HomeMain']],
  ['VondrelUpcomingShows', ['Main', 'Home', 'HomeMain', 'Upcoming']],
  ['VondrelWatchlist', ['Main', 'Library', 'WatchlistHome']],
  ['VondrelUpcomingMovies', ['Main', 'Movies', 'MoviesHome']],
];

const linkOf = (widget: string): string => renderFromSnapshot(widget, null).props.openUri;

const signIn = () =>
  supabase.auth.signInWithPassword({ email: 'demo@vondrel.test', password: demoPassword() });

/** The shown route, after all that lie under it. */
function openRoutes(state?: NavigationState | PartialState<NavigationState>): string[] {
  const shown = state?.routes[state.index ?? 0];
  if (!shown) return [];
  const routes = state.type === 'tab' ? [shown] : state.routes;
  return [...routes.map(({ name }) => name), ...openRoutes(shown.state)];
}

const shows = (routes: string[]) =>
  waitFor(() => expect(openRoutes(navigationRef.current?.getRootState())).toEqual(routes));

/** Starts the app with a link. Returns the function that delivers a later one. */
function launch(url: string | null) {
  jest.mocked(Linking.getInitialURL).mockResolvedValue(url);
  const listen = jest.mocked(Linking.addEventListener);
  listen.mockClear().mockReturnValue({ remove() {} } as never);
  render(<App />);
  return (later: string) =>
    act(async () => listen.mock.calls.forEach(([, listener]) => listener({ url: later })));
}

ignoreWarnings('[Reanimated] Reduced motion setting is overwritten');
afterAll(() => supabase.realtime.disconnect());

test.each(TARGETS)('the link of %s starts the app at its screen', async (widget, routes) => {
  await signIn();
  launch(linkOf(widget));
  await shows(routes);

  screen.unmount();
  await supabase.auth.signOut({ scope: 'local' });
  launch(linkOf(widget));
  await shows(['Login']);
  await act(signIn);
  await shows(routes);
});

test.each(TARGETS)('the link of %s closes what covers its screen', async (widget, routes) => {
  await signIn();
  const tap = launch(null);
  await shows(['Main', 'Home', 'HomeMain']);
  await tap(linkOf(widget));
  await shows(routes);

  await act(async () => navigationRef.navigate('TrailerHub'));
  await shows([...routes, 'TrailerHub']);
  await act(async () => navigationRef.navigate('NotificationCenter'));
  await tap(linkOf(widget));
  await shows(routes);
});

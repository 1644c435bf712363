import { transformFileSync } from '@babel/core';
import AsyncStorage from '@react-native-async-storage/async-storage';
import type { JSX } from 'react';

import { supabase } from '@/core/backend/supabase';
import { localDatePlusDays } from '@/core/values/calendarDay';
import { renderPlacedWidgets, type WidgetEvent } from '@/platform/widgets';
import { recheckLibrary } from '@/tracking/libraryChanges';
import { librarySeries } from '@/tracking/libraryStore';
import { removeLibraryRow } from '@/tracking/libraryWrites';
import { markUpNextWatched } from '@/tracking/ticks/episodeTick';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests, lostConnection } from '@backend/testing/requests';
import { expectWarning, ignoreWarnings } from '@backend/testing/warnings';

import { readSnapshot, writeSnapshot } from './snapshot';
import { updateAllWidgets, widgetTaskHandler } from './widgetTasks';

jest.mock('@/platform/widgets', () => ({
  isWidgetPlaced: async () => true,
  renderPlacedWidgets: jest.fn(),
}));
const mockSavedPosters = new Set<string>();
jest.mock('@/platform/widgetPosters', () => ({
  savedPoster: (url: string) => (mockSavedPosters.has(url) ? 'file:///poster.jpg' : null),
  savePoster: jest.fn(async (url: string) => void mockSavedPosters.add(url)),
  limitPosters: () => mockSavedPosters.clear(),
}));

// What the host makes of an element. The package does not export it.
const { buildWidgetTree } = jest.requireActual<{ buildWidgetTree: (element: JSX.Element) => Tree }>(
  '../../node_modules/react-native-android-widget/src/api/build-widget-tree',
);

type Tree = { props: { text?: string; image?: { uri: string } }; children?: Tree[] };

const textsOf = ({ props, children = [] }: Tree): string[] => [
  ...(props.text ? [props.text] : []),
  ...children.flatMap(textsOf),
];

const postersOf = ({ props, children = [] }: Tree): string[] => [
  ...(props.image ? [props.image.uri] : []),
  ...children.flatMap(postersOf),
];

/** Delivers an event as the launcher does, and returns what that widget rendered, first to last. */
async function sendAll(widgetName: string, event: Partial<WidgetEvent> = {}) {
  const trees: Tree[] = [];
  const render = (element: unknown) => void trees.push(buildWidgetTree(element as JSX.Element));
  jest.mocked(renderPlacedWidgets).mockImplementation(async (name, element) => {
    if (name === widgetName) render(element);
  });
  await widgetTaskHandler({
    widgetInfo: { widgetName } as WidgetEvent['widgetInfo'],
    widgetAction: 'WIDGET_UPDATE',
    renderWidget: render,
    ...event,
  });
  return trees;
}

/** The texts of what was rendered last. */
async function send(...event: Parameters<typeof sendAll>) {
  const last = (await sendAll(...event)).at(-1);
  return last && textsOf(last);
}

const check = (id: string, episode = 'S01 | E02') =>
  ({
    widgetAction: 'WIDGET_CLICK',
    clickAction: 'CHECK',
    clickActionData: { id, episode },
  }) as const;

// The catalogue does not know the series of these tests.
ignoreWarnings('TMDB responded 404', 'TMDB request failed (404)');

let userId: string;
let seriesId: string;

beforeEach(async () => {
  await AsyncStorage.clear();
  userId = await signInApp();
  const series = await addToLibrary(userId, {
    title: 'Series',
    poster_path: '/poster.jpg',
    watched_episodes: ['S1E1'],
    watched_count: 1,
    total_episodes: 6,
    aired_episodes: 6,
    behind_count: 5,
    up_next_season: 1,
    up_next_episode: 2,
    up_next_episode_name: 'Second',
    last_progress_at: new Date().toISOString(),
  });
  seriesId = series.id;
});

test('each widget shows its own list', async () => {
  const release_date = localDatePlusDays(3);
  await addToLibrary(userId, {
    title: 'Film',
    media_type: 'movie',
    status: 'planned',
    release_date,
  });
  expect(await send('VondrelContinue')).toEqual([
    'Continue Watching',
    'Open',
    'Series',
    'S01 | E02',
    '  +5',
    'Second',
    '✓',
  ]);
  expect(await send('VondrelWatchlist')).toEqual([
    'Watchlist',
    'Open',
    'Film',
    'Movie',
    release_date.slice(0, 4),
  ]);
  expect(await send('VondrelUpcomingMovies')).toContainEqual(
    expect.stringMatching(/^Release · \w{3} \d+$/),
  );
  expect(await send('VondrelUpcomingShows')).toContain('Nothing here yet');
  expect(await send('Unknown')).toEqual(['Vondrel', 'Open', 'Nothing here yet']);
});

test('a double tap ticks one episode and re-renders all four widgets', async () => {
  const tap = () => sendAll('VondrelContinue', check(seriesId));
  const trees = (await Promise.all([tap(), tap()])).flat();
  expect(trees.map(textsOf)).toEqual([expect.arrayContaining(['S01 | E03'])]);
  expect(renderPlacedWidgets).toHaveBeenCalledTimes(4);
  expect((await libraryRow(seriesId)).watched_episodes).toEqual(['S1E1', 'S1E2']);
});

test('an episode that has not aired cannot be ticked from an old widget', async () => {
  const { id } = await addToLibrary(userId, {
    watched_episodes: ['S1E1'],
    watched_count: 1,
    total_episodes: 6,
    aired_episodes: 1,
    up_next_season: 1,
    up_next_episode: 2,
    next_air_date: localDatePlusDays(1),
  });
  await send('VondrelContinue', check(id));
  expect((await libraryRow(id)).watched_episodes).toEqual(['S1E1']);
});

test('a widget that another device has overtaken ticks nothing, and shows what is next', async () => {
  expect(await send('VondrelContinue', check(seriesId, 'S01 | E01'))).toContain('S01 | E02');
  expect((await libraryRow(seriesId)).watched_episodes).toEqual(['S1E1']);
});

test('a tick and a removal inside the app reach a snapshot that is still fresh', async () => {
  expect(await send('VondrelContinue')).toContain('S01 | E02');
  const { rows } = await librarySeries.load(Infinity);
  await markUpNextWatched(rows[0]!);
  expect(await send('VondrelContinue')).toContain('S01 | E03');
  await removeLibraryRow(seriesId);
  expect(await send('VondrelContinue')).toContain('Nothing here yet');
});

test('the rebuild after a tick in the app reads the ticked row, not the library', async () => {
  const others = Array.from({ length: 300 }, (_, index) => ({
    user_id: userId,
    tmdb_id: 500_000 + index,
    media_type: index % 3 ? ('tv' as const) : ('movie' as const),
    status: 'planned' as const,
  }));
  await supabase.from('watchlist').insert(others).throwOnError();
  await updateAllWidgets({ rebuild: true });
  const { enriched } = await markUpNextWatched(await libraryRow(seriesId));
  await enriched;

  const sizes: number[] = [];
  const request = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const response = await request(address, options);
    sizes.push((await response.clone().text()).length);
    return response;
  });
  await updateAllWidgets({ rebuild: true });
  spy.mockRestore();

  expect(await send('VondrelContinue')).toContain('S01 | E03');
  expect(sizes.length).toBeLessThanOrEqual(3);
  expect(sizes.reduce((sum, size) => sum + size)).toBeLessThan(2_000);
});

test('an old snapshot outlasts a lost connection and a resize, but not a sign-out', async () => {
  await send('VondrelContinue');
  // The clock has been set back since.
  await writeSnapshot({ ...(await readSnapshot()), updatedAt: Date.now() + 3_600_000 });
  // A new token, which the server has not confirmed yet.
  await signInApp();
  expectWarning('TypeError: Network request failed');
  const restore = interceptRequests('GET', '/auth/v1/user', lostConnection);
  expect(await send('VondrelContinue')).toContain('Series');
  restore();

  await supabase.auth.signOut();
  expect(await send('VondrelContinue', { widgetAction: 'WIDGET_RESIZED' })).toContain('Series');
  expect(await send('VondrelContinue')).toContain('Sign in to Vondrel');
});

test('rows show at once and their posters later; the app redraws only what has changed', async () => {
  mockSavedPosters.clear();
  const trees = await sendAll('VondrelContinue');
  expect(trees.map(postersOf)).toEqual([[], ['file:///poster.jpg']]);
  expect(await sendAll('VondrelContinue')).toHaveLength(1);

  await updateAllWidgets();
  jest.mocked(renderPlacedWidgets).mockClear();
  await updateAllWidgets({ rebuild: true });
  expect(renderPlacedWidgets).not.toHaveBeenCalled();
  await markUpNextWatched(await libraryRow(seriesId));
  await updateAllWidgets({ rebuild: true });
  expect(jest.mocked(renderPlacedWidgets).mock.calls.map(([name]) => name)).toEqual([
    'VondrelContinue',
  ]);
});

test('while the library cannot be read, a member keeps their own lists with the tick', async () => {
  await send('VondrelContinue');
  await markUpNextWatched(await libraryRow(seriesId));
  recheckLibrary();
  expectWarning('[progress] watchlist load failed: refused');
  const restore = interceptRequests('GET', '/rest/v1/watchlist', badRequest);
  await updateAllWidgets({ rebuild: true });
  expect(await send('VondrelContinue')).toContain('S01 | E03');

  await signInApp();
  expect(await send('VondrelContinue')).toContain('Nothing here yet');
  restore();
});

test('a tick is drawn again once the catalogue has named the next episode', async () => {
  const { id } = await addToLibrary(userId, {
    tmdb_id: 9_000_002,
    title: 'Known',
    watched_episodes: ['S1E1'],
    watched_count: 1,
    up_next_season: 1,
    up_next_episode: 2,
    last_progress_at: new Date().toISOString(),
  });
  const [first, last] = (await sendAll('VondrelContinue', check(id))).map(textsOf);
  const { up_next_episode_name: name } = await libraryRow(id);
  expect(name).toBeTruthy();
  expect(first).not.toContain(name);
  expect(last).toContain(name);
});

test('the React Compiler adds no hooks to the widget components', () => {
  const compiled = transformFileSync('src/widget/ListWidgetView.tsx', {
    configFile: false,
    parserOpts: { plugins: ['typescript', 'jsx'] },
    plugins: ['babel-plugin-react-compiler'],
  });
  expect(compiled?.code).not.toContain('compiler-runtime');
});

import { act, renderHook, waitFor } from '@testing-library/react-native';

import { supabase } from '@/core/backend/supabase';
import { navigationRef } from '@/core/navigation';
import { localDatePlusDays } from '@/core/values/calendarDay';
import { recountAfterWatch } from '@/goals/activeGoal';
import { buildDraft } from '@/goals/drafts';
import { createGoal } from '@/goals/goalEditing';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { librarySeries } from '@/tracking/libraryStore';
import { removeLibraryRow } from '@/tracking/libraryWrites';
import { changeProgress } from '@/tracking/progressWrites';
import { onWatchLogWritten } from '@/tracking/watchLog/logWrites';
import { readSnapshot } from '@/widget/snapshot';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { refocus } from '@backend/testing/focusOnMount';
import { badRequest, createGate, interceptRequests } from '@backend/testing/requests';
import { expectWarning, ignoreWarnings } from '@backend/testing/warnings';

import { useHome } from './useHome';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  ...jest.requireActual('@backend/testing/focusOnMount'),
}));
jest.mock('@/feedback/quick/QuickFeedbackProvider', () => ({
  useQuickFeedback: () => ({ askAboutTick: jest.fn(), closeQuickFeedback: jest.fn() }),
}));
jest.mock('@/platform/notifications', () => ({ hasNotifications: false }));
jest.mock('@/platform/widgets', () => ({ hasWidgets: true, renderPlacedWidgets: jest.fn() }));
// Its catalogue requests would outlive the test.
jest.mock('@/tracking/continue/recentlyReleased');

// The catalogue does not know the series of these tests.
ignoreWarnings('TMDB responded 404', 'TMDB request failed (404)');
// At the end of a test Home asks a navigator that is not there which screen covers it.
ignoreWarnings("The 'navigation' object hasn't been initialized yet");

const SLOW = { timeout: 15_000 };

function visit(name: string) {
  jest.spyOn(navigationRef, 'getCurrentRoute').mockReturnValue({ key: name, name } as never);
  act(refocus);
}

async function openHome() {
  const userId = await signInApp();
  const row = await addToLibrary(userId, { status: 'dropped' });
  const { result } = renderHook(() => useHome(() => {}));
  const showsTotal = (total: number) =>
    waitFor(() => expect(result.current.main.data?.total).toBe(total), SLOW);
  const another = { user_id: userId, tmdb_id: 77, media_type: 'tv', status: 'dropped' } as const;
  const addOnAnotherDevice = () =>
    act(async () => void (await supabase.from('watchlist').insert(another).throwOnError()));
  await showsTotal(1);
  return { result, row, showsTotal, addOnAnotherDevice };
}

afterEach(() => jest.restoreAllMocks());

test('a failed pull to refresh ends its indicator and keeps Home; the next focus loads again', async () => {
  expectWarning(
    '[progress] watchlist load failed: refused',
    '[Home] load failed: The library could not be read.',
  );
  const { result, showsTotal, addOnAnotherDevice } = await openHome();
  await addOnAnotherDevice();
  const restore = interceptRequests('GET', '/watchlist?', badRequest);
  act(() => result.current.refresh());
  expect(result.current.main.isRefreshing).toBe(true);
  await waitFor(() => expect(result.current.main.error).not.toBeNull(), SLOW);
  expect(result.current.main).toMatchObject({
    isRefreshing: false,
    data: { total: 1 },
  });

  restore();
  visit('ShowDetail');
  await showsTotal(2);
  expect(result.current.main.error).toBeNull();
});

test('counts and activity that a reload cannot read stay on screen', async () => {
  const { result } = await openHome();
  await waitFor(() => expect(result.current.isLoading).toBe(false), SLOW);
  const shown = { counts: result.current.counts, activity: result.current.activity.data };
  expect(shown).toMatchObject({ counts: { theaterCount: 3 }, activity: [{}] });

  expectWarning(
    '[Home] counts failed: trailerCount refused',
    '[Home] activity failed: refused',
    '[Home] taste card failed: refused',
  );
  interceptRequests('POST', '/rpc/', badRequest);
  act(() => result.current.refresh());
  await waitFor(() => expect(result.current.activity.error).not.toBeNull(), SLOW);
  await waitFor(() => expect(result.current.main.isRefreshing).toBe(false), SLOW);
  expect(result.current).toMatchObject({
    counts: shown.counts,
    activity: { data: shown.activity },
  });
});

test('a film that has only a digital date stays in Up Next when that cannot be read', async () => {
  const tmdb_id = 772_001;
  const release = { tmdb_id, release_date: localDatePlusDays(3), provider: 'Reel' };
  await serviceClient().from('movies').upsert({ tmdb_id }).throwOnError();
  await serviceClient().from('digital_releases').insert(release).throwOnError();
  const film = await addToLibrary(await signInApp(), { media_type: 'movie', tmdb_id });
  const { result } = renderHook(() => useHome(() => {}));
  const shown = [{ id: film.id, dateISO: release.release_date }];
  await waitFor(() => expect(result.current.main.data?.upNextItems).toMatchObject(shown), SLOW);

  expectWarning('[homeDashboard] digital query failed', '[upcoming] digital dates failed');
  // Whether these reads end before the test does is not certain.
  ignoreWarnings('[Home] counts failed: digitalCount refused', '[widget] coming films failed');
  interceptRequests('GET', '/digital_releases', badRequest);
  act(() => result.current.refresh());
  await waitFor(() => expect(result.current.main.data?.lacksDigitalDates).toBe(true), SLOW);
  expect(result.current.main.data?.upNextItems).toMatchObject(shown);
});

test('the return from the prompt reloads Home without reading the whole library', async () => {
  const { row, showsTotal, addOnAnotherDevice } = await openHome();
  await addOnAnotherDevice();
  await act(() => removeLibraryRow(row.id));
  const now = Date.now;
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 31_000);

  visit('QuickFeedback');
  await showsTotal(0);
  visit('ShowDetail');
  await showsTotal(1);

  // A phone that was put away with the prompt open.
  await act(async () => void (await supabase.from('watchlist').delete().eq('tmdb_id', 77)));
  jest.spyOn(Date, 'now').mockImplementation(() => now() + 720_000);
  visit('QuickFeedback');
  await showsTotal(0);
});

async function addSeries(userId: string) {
  const now = new Date().toISOString();
  const row = await addToLibrary(userId, {
    watched_episodes: ['S1E1'],
    watched_count: 1,
    total_episodes: 6,
    aired_episodes: 6,
    behind_count: 5,
    up_next_season: 1,
    up_next_episode: 2,
    last_progress_at: now,
    next_checked_at: now,
  });
  // Late background work of the test before can have read this member's library already.
  librarySeries.invalidate();
  return row;
}

const signInWithSeries = async () => addSeries(await signInApp());

test('a write that ends after the return to Home shows there without a load', async () => {
  const userId = await signInApp();
  const [removed, ticked, other] = [
    await addSeries(userId),
    await addSeries(userId),
    await addSeries(userId),
  ];
  const { result } = renderHook(() => useHome(() => {}));
  const upNext = () =>
    Object.fromEntries(
      result.current.main.data?.continueRows.map((row) => [row.id, row.up_next_episode]) ?? [],
    );
  await waitFor(() => expect(Object.keys(upNext())).toHaveLength(3), SLOW);
  const shown = result.current.main.data?.continueRows.find(({ id }) => id === other.id);
  const loadedAt = result.current.main.data?.fullyLoadedAt;

  await act(async () => {
    await changeProgress(ticked.id, () => ({ watched_count: 2, up_next_episode: 3 }));
    await removeLibraryRow(removed.id);
  });
  expect(upNext()).toEqual({ [ticked.id]: 3, [other.id]: 2 });
  expect(result.current.main.data?.continueRows).toContain(shown);
  expect(result.current.main.data?.fullyLoadedAt).toBe(loadedAt);
});

test('a load that ends during a tick leaves the next episode on screen', async () => {
  expectWarning('[progress] up-next bump failed: refused');
  const series = await signInWithSeries();
  const { result } = renderHook(() => useHome(() => {}));
  const upNext = () => result.current.main.data?.continueRows[0]?.up_next_episode;
  await waitFor(() => expect(upNext()).toBe(2), SLOW);

  const refusal = createGate();
  const restore = interceptRequests('PATCH', '/watchlist', () => refusal.opened.then(badRequest));
  act(() => result.current.quickCheck(series as LibraryTvRow));
  await waitFor(() => expect(upNext()).toBe(3), SLOW);
  await act(() => result.current.main.refresh());
  expect(upNext()).toBe(3);
  refusal.open();
  await waitFor(() => expect(upNext()).toBe(2), SLOW);
  restore();
});

test('a tick moves the goal ring with one recount', async () => {
  const series = await signInWithSeries();
  await createGoal({ ...buildDraft({ type: 'episodes' }), target: 4 });
  const { result } = renderHook(() => useHome(() => {}));
  await waitFor(
    () => expect(result.current.main.data && result.current.goal.hasGoal).toBe(true),
    SLOW,
  );

  const unsubscribe = onWatchLogWritten(recountAfterWatch);
  const requests = jest.spyOn(globalThis, 'fetch');
  act(() => result.current.quickCheck(series as LibraryTvRow));
  await waitFor(() => expect(result.current.goal.pct).toBe(0.25), SLOW);
  unsubscribe();
  const recounts = requests.mock.calls.filter(([url]) =>
    /watch_log.*watched_at=gte/.test(`${url}`),
  );
  expect(recounts).toHaveLength(1);
});

test('a tick rebuilds the widgets, and so does the first visit of the next member', async () => {
  const widgetShows = (lines: string[]) =>
    waitFor(
      async () => expect((await readSnapshot())?.continue?.map((row) => row.line1)).toEqual(lines),
      SLOW,
    );
  const series = await signInWithSeries();
  const { result, unmount } = renderHook(() => useHome(() => {}));
  await widgetShows(['S01 | E02']);
  await waitFor(() => expect(result.current.main.data?.continueRows).toHaveLength(1), SLOW);
  act(() => result.current.quickCheck(series as LibraryTvRow));
  await widgetShows(['S01 | E03']);

  unmount();
  await signInApp();
  renderHook(() => useHome(() => {}));
  await widgetShows([]);
});

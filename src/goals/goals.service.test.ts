import AsyncStorage from '@react-native-async-storage/async-storage';

import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { presentLocalNotification } from '@/core/notifications/localNotifications';
import { HOUR_MS, MINUTE_MS } from '@/core/values/calendarDay';
import { onWatchLogWritten } from '@/tracking/watchLog/logWrites';
import { logEpisodesWatched, unlogEpisode } from '@/tracking/watchLog/watchLog';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { badRequest, holdResponses, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { getActiveGoal, recountAfterWatch, reconcileActiveGoalFromWatchLog } from './activeGoal';
import { addTitleToGoal } from './addTitleToGoal';
import { recountGoal } from './counting';
import { buildDraft, newGoal } from './drafts';
import { addGoalProgress, createGoal, saveEditedGoal } from './goalEditing';
import { fetchGoalSources } from './goalSources';
import { readStore, syncGoalStateFromRemote } from './goalStore';
import type { GoalDraft, GoalType } from './goalTypes';
import { choicesOf, completeDraft } from './wizard/choices';

jest.mock('@/platform/notifications', () => ({ hasNotifications: false }));
jest.mock('@/core/notifications/localNotifications', () => ({
  presentLocalNotification: jest.fn(),
}));

let userId: string;
const storageKey = () => `vondrel_weekly_goal_v1:${userId}`;
const draft = (type: GoalType, target = 10) => ({ ...buildDraft({ type }), target });
const film = (tmdb_id: number) =>
  ({ tmdb_id, title: `Film ${tmdb_id}`, poster_path: null, media_type: 'movie' }) as const;
const episodes = (...numbers: number[]) => numbers.map((episode) => ({ season: 1, episode }));
const storedGoal = async () => (await readStore()).activeGoal;
const remoteRow = async () => (await supabase.from('goal_state').select().maybeSingle()).data;
const titleRefs = async () =>
  (await supabase.from('goal_title_refs').select().order('tmdb_id')).data?.map((r) => r.tmdb_id);
const pushed = (goal: object) =>
  eventually(async () => expect((await remoteRow())?.active_goal).toMatchObject(goal));

function writeFromOtherDevice(active_goal: string | { type: string; target: number }) {
  const updated_at = new Date(Date.now() + 3_600_000).toISOString();
  return supabase.from('goal_state').upsert({ user_id: userId, active_goal, updated_at });
}

/** Runs a change while no request for the goals succeeds, neither its own nor those that follow it. */
async function offline(change: () => Promise<unknown>) {
  const send = globalThis.fetch;
  const spy = jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation((address, options) =>
      String(address).includes('goal_state') ? badRequest() : send(address, options),
    );
  await change();
  await syncGoalStateFromRemote();
  spy.mockRestore();
}

/** Holds the next read of the watch log back; resolves with a function that releases it. */
function holdLogRead() {
  const send = globalThis.fetch;
  return new Promise<() => void>((requested) => {
    const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
      if (!String(address).includes('watch_log')) return send(address, options);
      spy.mockRestore();
      const response = await send(address, options);
      await new Promise<void>((release) => requested(release));
      return response;
    });
  });
}

beforeEach(async () => {
  userId = await signInApp();
});

test('a goal follows the log, and is archived and celebrated once', async () => {
  const unsubscribe = onWatchLogWritten(recountAfterWatch);
  const counts = (current: number) =>
    eventually(async () => expect((await storedGoal())?.current).toBe(current));
  const row = await addToLibrary(userId);
  await createGoal(draft('episodes', 3));
  await logEpisodesWatched(row, episodes(1, 2));
  await counts(2);
  await unlogEpisode(row.id, 1, 2, row);
  await counts(1);

  await logEpisodesWatched(row, episodes(2, 3));
  await counts(3);
  unsubscribe();

  const loads = [getActiveGoal({ reconcile: true }), getActiveGoal({ reconcile: true })];
  expect(await Promise.all(loads)).toEqual([null, null]);
  expect((await readStore()).history).toMatchObject([{ completed: true, current: 3 }]);
  expect(presentLocalNotification).toHaveBeenCalledTimes(1);
});

test('a film still counts after a long series has been marked as seen', async () => {
  const log = (tmdb_id: number, media_type: MediaType, minutesAgo: number, episode?: number) => ({
    ...{ user_id: userId, tmdb_id, media_type, title: 'Pier', season: episode && 1, episode },
    watched_at: new Date(Date.now() - minutesAgo * MINUTE_MS).toISOString(),
  });
  const series = Array.from({ length: 400 }, (_, index) => log(8, 'tv', 30, index + 1));
  await supabase.from('watch_log').insert(series).throwOnError();
  await supabase
    .from('watch_log')
    .insert(log(7, 'movie', 1))
    .throwOnError();

  const film = { tmdb_id: 7, media_type: 'movie', title: 'Pier', poster_path: null } as const;
  const byName = { ...film, tmdb_id: null };
  const now = new Date();
  const count = async (goal: GoalDraft) => {
    const begun = newGoal(goal, new Date(now.getTime() - HOUR_MS));
    const counted = recountGoal(begun, await fetchGoalSources(userId, begun, now), now);
    return counted.subGoals?.[0]?.current ?? counted.current;
  };
  expect(await count(draft('movies'))).toBe(1);
  expect(
    await count({ ...draft('specific_movie'), movies: [byName, { ...film, tmdb_id: 9 }] }),
  ).toBe(1);
  expect(await count({ ...draft('mixed'), mixedMovies: [film] })).toBe(1);
});

test('a range of episodes keeps its count when a source cannot be read', async () => {
  const { tmdb_id } = await addToLibrary(userId, { watched_episodes: ['S1E1', 'S1E2'] });
  const show = { tmdb_id, title: 'Pier', poster_path: null, media_type: 'tv' } as const;
  const range = { from: { season: 1, episode: 1 }, to: { season: 1, episode: 5 } };
  await createGoal({ ...draft('specific_show'), show, shows: [show], ...range });
  expect(await reconcileActiveGoalFromWatchLog()).toMatchObject({ current: 2 });
  for (const source of ['/watchlist', '/watch_log']) {
    expectWarning('[goals] recount failed: refused');
    const restore = interceptRequests('GET', source, badRequest);
    expect(await reconcileActiveGoalFromWatchLog()).toMatchObject({ current: 2 });
    restore();
  }
});

test('a slow recount overwrites neither an edited goal nor a later count', async () => {
  const row = await addToLibrary(userId);
  await createGoal(draft('movies'));
  const held = holdLogRead();
  const slow = reconcileActiveGoalFromWatchLog();
  const release = await held;
  await logEpisodesWatched(row, episodes(1));
  const edited = { type: 'episodes', target: 7, current: 1 };
  await saveEditedGoal(draft('episodes', 7));
  await eventually(async () => expect(await storedGoal()).toMatchObject(edited));
  release();
  await slow;
  expect(await storedGoal()).toMatchObject(edited);
  await pushed(edited);
});

test('a recount in flight writes nothing into the next account', async () => {
  expectWarning('[goals] recount failed: Not signed in.');
  await createGoal(draft('episodes'));
  const held = holdLogRead();
  const slow = reconcileActiveGoalFromWatchLog();
  const release = await held;
  await signInApp();
  release();
  await slow;
  expect([await getActiveGoal(), await remoteRow()]).toEqual([null, null]);
});

test('offline a goal is saved and shown, and reaches the backend with the next sync', async () => {
  expectWarning('[goals] title refs clear failed: refused', '[goals] recount failed: refused');
  const refused = jest.spyOn(globalThis, 'fetch').mockImplementation(badRequest);
  await createGoal(draft('episodes'));
  await addGoalProgress({ amount: 3 });
  expect(await getActiveGoal({ reconcile: true })).toMatchObject({ current: 3 });
  refused.mockRestore();
  expect(await getActiveGoal({ reconcile: true })).toMatchObject({ current: 3 });
  await pushed({ current: 3 });
});

test('a device that fails to read once wipes neither a newer goal nor its history', async () => {
  const row = await addToLibrary(userId);
  const old = await createGoal(draft('episodes'));
  await pushed({ type: 'episodes' });
  // Before it ended, the other device had given it another target.
  const history = [{ id: old.id, type: old.type, target: 5 }, { type: 'watch_time' }];
  const newer = { id: 'goal_2', type: 'movies', target: 4, createdAt: new Date().toISOString() };
  const updated_at = newer.createdAt;
  await supabase
    .from('goal_state')
    .upsert({ user_id: userId, active_goal: newer, history, updated_at })
    .throwOnError();

  await logEpisodesWatched(row, episodes(1, 2));
  await offline(async () => {
    expect(await getActiveGoal({ reconcile: true })).toMatchObject({ type: 'episodes' });
    await addGoalProgress({ amount: 1 });
  });
  expect(await getActiveGoal()).toMatchObject({ type: 'movies' });
  expect((await readStore()).history).toMatchObject(history);
  await pushed({ type: 'movies' });

  await saveEditedGoal({ ...old, target: 7 });
  const state = await readStore();
  expect(state.activeGoal).toMatchObject({ type: 'episodes', target: 7 });
  expect(state.history[0]).toMatchObject({ id: 'goal_2', type: 'movies' });
});

test('progress added on a page left open goes to the goal that another device has begun since', async () => {
  await createGoal(draft('episodes'));
  await pushed({ type: 'episodes' });
  const updated_at = new Date(Date.now() + 1).toISOString();
  const active_goal = { id: 'goal_2', type: 'episodes', target: 4, createdAt: updated_at };
  const history = [{ type: 'movies', completed: true }];
  await supabase
    .from('goal_state')
    .upsert({ user_id: userId, active_goal, history, updated_at })
    .throwOnError();
  await Promise.all([addGoalProgress({ amount: 1 }), addGoalProgress({ amount: 1 })]);
  await pushed({ target: 4, current: 2 });
  expect((await remoteRow())?.history).toMatchObject(history);
});

test('a recount that ends after another device has begun a goal does not replace it', async () => {
  const row = await addToLibrary(userId);
  await createGoal(draft('episodes'));
  await pushed({ type: 'episodes' });
  await logEpisodesWatched(row, episodes(1));
  await writeFromOtherDevice({ type: 'movies', target: 4 });
  expect(await reconcileActiveGoalFromWatchLog()).toMatchObject({ type: 'episodes', current: 1 });
  expect(await getActiveGoal()).toMatchObject({ type: 'movies' });
  await pushed({ type: 'movies' });
});

test('a goal whose push fails outlives a later change of the old one elsewhere', async () => {
  const old = await createGoal(draft('episodes'));
  await pushed({ type: 'episodes' });
  await offline(() => createGoal(draft('movies', 4)));
  await writeFromOtherDevice(old);
  expect(await getActiveGoal()).toMatchObject({ type: 'movies' });
  await pushed({ type: 'movies' });
  expect((await readStore()).history).toMatchObject([{ id: old.id }]);
});

test('an edit made offline outlives a later recount on another device', async () => {
  const row = await addToLibrary(userId);
  await createGoal(draft('episodes'));
  await pushed({ type: 'episodes' });
  const otherDevice = (await AsyncStorage.getItem(storageKey()))!;
  await offline(() => saveEditedGoal(draft('episodes', 7)));
  const thisDevice = (await AsyncStorage.getItem(storageKey()))!;

  await AsyncStorage.setItem(storageKey(), otherDevice);
  await logEpisodesWatched(row, episodes(1));
  const held = holdResponses('GET', 'goal_state');
  const sync = syncGoalStateFromRemote();
  await held.arrival;
  await reconcileActiveGoalFromWatchLog();
  held.release();
  await sync;
  await pushed({ target: 10, current: 1 });

  await AsyncStorage.setItem(storageKey(), thisDevice);
  expect(await getActiveGoal({ reconcile: true })).toMatchObject({ target: 7, current: 1 });
  await pushed({ target: 7, current: 1 });
});

test('a goal that has ended on another device goes on after an edit made offline, not after progress', async () => {
  const goal = await createGoal(draft('episodes'));
  await pushed({ target: 10 });
  async function changeWhileItEndsElsewhere(change: () => Promise<unknown>) {
    await offline(change);
    const row = (await remoteRow())!;
    const history = [row.active_goal, ...(row.history as [])];
    const updated_at = new Date().toISOString();
    const ended = { user_id: userId, active_goal: null, history, updated_at };
    await supabase.from('goal_state').upsert(ended).throwOnError();
    return getActiveGoal();
  }
  const edit = () => saveEditedGoal({ ...goal, target: 20 });
  expect(await changeWhileItEndsElsewhere(edit)).toMatchObject({ id: goal.id, target: 20 });
  await pushed({ target: 20 });
  expect(await changeWhileItEndsElsewhere(() => addGoalProgress({ amount: 1 }))).toBeNull();
});

test("a goal set on a new device that cannot reach the backend keeps the account's history", async () => {
  const history = [{ id: 'goal_1', type: 'watch_time', completed: true }];
  const active_goal = { id: 'goal_2', type: 'movies', target: 4 };
  await supabase
    .from('goal_state')
    .insert({ user_id: userId, active_goal, history })
    .throwOnError();
  await offline(async () => {
    await expect(getActiveGoal()).rejects.toThrow('could not be read');
    await createGoal(draft('episodes'));
    await addGoalProgress({ amount: 3 });
  });
  await syncGoalStateFromRemote();
  await pushed({ type: 'episodes', current: 3 });
  await syncGoalStateFromRemote();
  expect((await remoteRow())?.history).toMatchObject([{ type: 'movies' }, ...history]);
});

test('a goal that gives way to a newer one comes before older ones in the history', async () => {
  await offline(() => createGoal(draft('episodes')));
  // The first of January 2021 was in week 53.
  const past = [
    { id: `goal_${Date.parse('2021-03-01')}`, type: 'watch_time', year: 2021, weekNumber: 9 },
    { id: `goal_${Date.parse('2021-01-01')}`, type: 'movies', year: 2021, weekNumber: 53 },
  ];
  const createdAt = new Date(Date.now() + MINUTE_MS).toISOString();
  const newer = { id: 'goal_2', type: 'movies', createdAt };
  await supabase
    .from('goal_state')
    .insert({ user_id: userId, active_goal: newer, history: past })
    .throwOnError();
  expect(await syncGoalStateFromRemote()).toMatchObject({
    activeGoal: { type: 'movies' },
    history: [{ type: 'episodes' }, ...past],
  });
});

test('a failed pull pushes nothing; the later state wins, unless its goal is damaged', async () => {
  await createGoal(draft('episodes'));
  await pushed({ type: 'episodes' });
  await writeFromOtherDevice({ type: 'movies', target: 4 });
  const restore = interceptRequests('GET', 'goal_state', badRequest);
  expect(await getActiveGoal()).toMatchObject({ type: 'episodes' });
  restore();
  expect(await getActiveGoal()).toMatchObject({ type: 'movies' });

  await writeFromOtherDevice('not a goal');
  expect(await getActiveGoal()).toMatchObject({ type: 'movies' });
  // The other device's clock is an hour ahead.
  await saveEditedGoal(draft('movies', 6));
  await pushed({ target: 6 });
  expect((await syncGoalStateFromRemote()).activeGoal?.target).toBe(6);
});

test('a state that cannot be read is never saved over', async () => {
  await createGoal(draft('episodes'));
  await pushed({ type: 'episodes' });
  const getItem = jest.mocked(AsyncStorage.getItem);
  const read = getItem.getMockImplementation()!;
  getItem.mockImplementation((key) =>
    key === storageKey() ? Promise.reject(new Error('Storage failed')) : read(key),
  );
  expect(await storedGoal()).toBeNull();
  await expect(createGoal(draft('movies'))).rejects.toThrow('Storage failed');
  getItem.mockImplementation(read);

  await AsyncStorage.setItem(storageKey(), '{"activeGoal":');
  await createGoal(draft('movies'));
  expect((await readStore()).history).toMatchObject([{ type: 'episodes', completed: false }]);
});

test('titles create and join a goal, and the references list exactly them', async () => {
  const add = (tmdb_id: number, media_type = 'tv') => addTitleToGoal({ tmdb_id, media_type });
  expect(await add(0)).toEqual({ ok: false, error: 'missing_id' });
  expect(await Promise.all([add(10), add(10), add(20), add(10, 'movie')])).toMatchObject([
    { created: true, goalType: 'specific_show' },
    { alreadyIn: true },
    { created: false, goal: { target: 10 } },
    { incompatible: true, goalMedia: 'tv' },
  ]);
  await eventually(async () => expect(await titleRefs()).toEqual([10, 20]));
  await createGoal(buildDraft({ type: 'specific_movie' }));
  expect(await add(40, 'movie')).toMatchObject({ goal: { target: 1 } });
  expect(await add(50, 'movie')).toMatchObject({ goal: { target: 2 } });
  await createGoal(draft('episodes'));
  expect(await add(30)).toMatchObject({ ok: true, autoCounts: true });
  await eventually(async () => expect(await titleRefs()).toEqual([]));
});

test('an edit left open changes nothing but what was edited', async () => {
  const movies = [1, 2, 3].map(film);
  const opened = await createGoal({ ...draft('specific_movie', 3), movies });
  await addTitleToGoal(film(4));
  await addTitleToGoal(film(5));
  await saveEditedGoal({ ...opened, movies: [1, 3, 4].map(film) }, opened);
  const unchanged = completeDraft(opened, choicesOf(opened));
  const edited = await saveEditedGoal({ ...unchanged, weekStartsOn: 'sunday' }, opened);
  expect(edited).toMatchObject({ weekStartsOn: 'sunday', target: 4 });
  expect(edited.movies).toMatchObject([1, 3, 4, 5].map(film));
});

test('two devices that change the films of a goal offline keep the changes of both', async () => {
  const goal = await createGoal({ ...draft('specific_movie', 2), movies: [1, 2].map(film) });
  await pushed({ target: 2 });
  await eventually(async () => expect((await readStore()).syncedGoal).toMatchObject({ target: 2 }));
  const otherDevice = (await AsyncStorage.getItem(storageKey()))!;
  await addTitleToGoal(film(3));
  await pushed({ target: 3 });

  await AsyncStorage.setItem(storageKey(), otherDevice);
  await offline(() => saveEditedGoal({ ...goal, movies: [film(2)], target: 1 }, goal));
  await syncGoalStateFromRemote();
  await pushed({ target: 2, movies: [2, 3].map(film) });
});

test('a mixed goal counts only the shows finished since it began', async () => {
  const watchAll = (show_status: string, at = new Date()) =>
    addToLibrary(userId, { status: 'completed', show_status, last_progress_at: at.toISOString() });
  await watchAll('Ended', new Date(Date.now() - 60_000));
  expect((await createGoal(draft('mixed'))).subGoals?.[3]?.current).toBe(0);
  // Only caught up with.
  await watchAll('Returning Series');
  expect((await reconcileActiveGoalFromWatchLog())?.subGoals?.[3]?.current).toBe(0);
  await watchAll('Ended');
  expect((await reconcileActiveGoalFromWatchLog())?.subGoals?.[3]?.current).toBe(1);
});

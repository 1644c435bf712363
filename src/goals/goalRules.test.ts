import { type CountedWatch, type GoalSources, recountGoal } from './counting';
import { buildDraft, editedGoal, isoWeekNumber, newGoal } from './drafts';
import { activityOfWeek, goalProgress, pushGoalHistory } from './goalProgress';
import { collectGoalTitleRefs, perShowFields } from './goalTitles';
import type { GoalState, GoalType, WeeklyGoal } from './goalTypes';
import { type WatchEvent, withWatchEvent } from './manualProgress';
import { mergeStates } from './mergeStates';
import { GOAL_FILTER_KEYS, summarizeGoals } from './statistics';
import { EMPTY_GOAL_STATE, parseGoalState } from './storedState';
import { choicesOf, completeDraft, withPick, withTitles } from './wizard/choices';

/** A Wednesday. */
const now = new Date(2026, 5, 17, 12);
const tuesday = new Date(2026, 5, 16, 23, 30).toISOString();

const goalOf = (type: GoalType, fields: Partial<WeeklyGoal> = {}, createdAt = now) => ({
  ...newGoal(buildDraft({ type }), createdAt),
  ...fields,
});
const title = (tmdb_id: number, episodeTarget?: number) =>
  ({
    tmdb_id,
    title: `Title ${tmdb_id}`,
    poster_path: null,
    media_type: 'tv',
    episodeTarget,
  }) as const;
const episode = (tmdb_id: number, number: number, season = 1): CountedWatch => ({
  tmdb_id,
  media_type: 'tv',
  title: `Title ${tmdb_id}`,
  season,
  episode: number,
  watched_at: tuesday,
  minutes: null,
});
const film = (tmdb_id: number, minutes = 120): CountedWatch => ({
  ...episode(tmdb_id, 0),
  ...{ media_type: 'movie', season: null, episode: null, minutes },
});
const log = [episode(1, 1), episode(1, 1), episode(1, 2), episode(2, 1), film(1), film(1), film(3)];
const subGoalCounts = (goal: WeeklyGoal) => goal.subGoals?.map((part) => part.current);

test.each<[string, WeeklyGoal, number, number]>([
  ['distinct episodes', goalOf('episodes'), 3, 3],
  ['no more than the target', goalOf('episodes', { target: 2 }), 2, 3],
  ['every watch of a film', goalOf('movies', { target: 9 }), 3, 3],
  ['the hours of every watch', goalOf('watch_time', { target: 20 }), 8.8, 8.8],
  ['each chosen film once', goalOf('specific_movie', { movies: [title(1)] }), 1, 1],
  [
    'a film by its title',
    goalOf('specific_movie', { movie: { ...title(9), title: ' TITLE 3 ' } }),
    1,
    1,
  ],
  [
    'each show up to its target',
    goalOf('specific_show', perShowFields([title(1, 1), title(2, 5)])),
    2,
    3,
  ],
])('a recount counts %s', (_name, goal, current, onTuesday) => {
  const counted = recountGoal(goal, { log }, now);
  expect(counted.current).toBe(current);
  expect(counted.dailyActivity).toEqual([0, expect.closeTo(onTuesday), 0, 0, 0, 0, 0]);
});

test('what was watched last week counts, but is not in the chart of this week', () => {
  const onJune = (day: number) => ({
    ...episode(day, 1),
    watched_at: new Date(2026, 5, day, 20).toISOString(),
  });
  const addedOn = (goal: WeeklyGoal, day: number) =>
    withWatchEvent(goal, { amount: 2 }, new Date(2026, 5, day, 12))!;
  const byHand = addedOn(addedOn(goalOf('episodes', { target: 20 }), 11), 16);
  const goal = recountGoal(byHand, { log: [10, 14, 15, 17].map(onJune) }, now);
  expect(goal).toMatchObject({ current: 8, dailyActivity: [1, 2, 1, 0, 0, 0, 0] });
});

test('a week that begins offline shows nothing of the week before', () => {
  const lastTuesday = new Date(2026, 5, 9, 12);
  const watched = { ...episode(1, 1), watched_at: lastTuesday.toISOString() };
  const goal = recountGoal(goalOf('episodes'), { log: [watched] }, lastTuesday);
  expect(activityOfWeek(goal, lastTuesday)).toEqual([0, 1, 0, 0, 0, 0, 0]);
  expect(activityOfWeek(goal, now)).toEqual([0, 0, 0, 0, 0, 0, 0]);
  const byHand = withWatchEvent(goal, { amount: 2 }, now)!;
  expect(byHand).toMatchObject({ current: 3, dailyActivity: [0, 0, 2, 0, 0, 0, 0] });
});

test('a range counts the library too, and charts only what the log adds', () => {
  const range = { from: { season: 2, episode: 1 }, to: { season: 2, episode: 10 } };
  const sources = {
    series: [{ ...title(1), watched_episodes: ['S2E3', 's02e04', 'S1E1', 'watched'] }],
    log: [episode(1, 3, 2), episode(1, 5, 2), episode(1, 11, 2)],
  };
  const goal = recountGoal(goalOf('specific_show', { show: title(1), ...range }), sources, now);
  expect(goal).toMatchObject({ current: 3, target: 10, dailyActivity: [0, 1, 0, 0, 0, 0, 0] });
});

test('a mixed goal counts its listed titles, and the shows that were finished', () => {
  const count = (goal: WeeklyGoal, finished: GoalSources['finished']) =>
    recountGoal(goal, { log, finished }, now);
  const open = count(goalOf('mixed'), [title(1), title(5)]);
  expect(subGoalCounts(open)).toEqual([2, 3, 6.1, 1]);
  expect(goalProgress(open).percentLabel).toBe('53%');
  expect(subGoalCounts(count(open, null))).toEqual([2, 3, 6.1, 1]);
  expect(subGoalCounts(count({ ...open, mixedShows: [title(2)] }, [title(1)]))).toEqual([
    2, 1, 4.7, 0,
  ]);
});

test.each<[string, WeeklyGoal, WatchEvent, number, number]>([
  ['episodes', goalOf('episodes'), { amount: 3 }, 6, 3],
  ['episodes beyond the target', goalOf('episodes', { target: 4 }), { amount: 3 }, 4, 1],
  ['a film as hours', goalOf('watch_time', { target: 20 }), { mediaType: 'movie' }, 10.7, 1.9],
  ['a sub-goal', goalOf('mixed'), { amount: 2, subGoalId: 'episodes' }, 13.1, 2],
  ['a show', goalOf('specific_show', perShowFields([title(2, 5)])), { amount: 2, tmdbId: 2 }, 3, 2],
  ['another show', goalOf('specific_show', perShowFields([title(2, 5)])), { tmdbId: 7 }, 1, 0],
])('what was added by hand survives recounts: %s', (_name, goal, event, current, today) => {
  const recount = (one: WeeklyGoal) => recountGoal(one, { log }, now);
  const counted = recount(recount(withWatchEvent(recount(goal), { ...event, force: true }, now)!));
  expect(goalProgress(counted).current).toBeCloseTo(current);
  expect(counted.dailyActivity[2]).toBeCloseTo(today);
});

test('an edit keeps manual progress within its type; another type or a new goal drops it', () => {
  const goal = withWatchEvent(goalOf('episodes'), { amount: 3 }, now)!;
  const counted = (one: WeeklyGoal) => recountGoal(one, { log: [] }, now).current;
  expect(withWatchEvent(goal, { mediaType: 'movie' }, now)).toBeNull();
  expect(withWatchEvent(goalOf('specific_movie'), { force: true }, now)).toBeNull();
  const ofShow = goalOf('specific_show', perShowFields([title(2, 5)]));
  const film = { mediaType: 'movie', tmdbId: 2, force: true } as const;
  expect(withWatchEvent(ofShow, film, now)).toBeNull();
  expect(counted(editedGoal(goal, buildDraft({ type: 'episodes' })))).toBe(3);
  expect(counted(editedGoal(goal, { ...goal, type: 'movies' }))).toBe(0);
  expect(counted(newGoal(goal, now))).toBe(0);
});

test('weeks are ISO weeks of the local day', () => {
  const days = [new Date(2024, 11, 31, 23), new Date(2021, 0, 1), now];
  expect(days.map((day) => isoWeekNumber(day))).toEqual([1, 53, 25]);
});

describe('two devices that both changed the goals', () => {
  const june = (day: number) => new Date(2026, 5, day);
  const changed = (state: GoalState, day: number, activeGoal: WeeklyGoal | null): GoalState => ({
    ...state,
    activeGoal,
    updatedAt: june(day).toISOString(),
  });
  const begin = (type: GoalType, day: number) => (state: GoalState) =>
    changed(
      state.activeGoal ? pushGoalHistory(state, state.activeGoal) : state,
      day,
      goalOf(type, {}, june(day)),
    );
  const end = (day: number) => (state: GoalState) =>
    changed(pushGoalHistory(state, state.activeGoal!), day, null);
  const add = (day: number) => (state: GoalState) =>
    changed(state, day, withWatchEvent(state.activeGoal!, { force: true }, june(day)));
  const edit = (target: number, day: number) => (state: GoalState) => {
    const draft = { ...state.activeGoal!, target, editedAt: june(day).toISOString() };
    return changed(state, day, editedGoal(state.activeGoal!, draft));
  };
  const synced = begin('episodes', 1)(EMPTY_GOAL_STATE);
  type Step = (state: GoalState) => GoalState;
  const after = (steps: Step[]) => steps.reduce((state, step) => step(state), synced);

  test.each<[string, Step[], Step[], object | null, string[]]>([
    ['progress, and its end', [add(9)], [end(2)], null, ['episodes']],
    ['progress, and a new goal', [add(9)], [begin('movies', 2)], { type: 'movies' }, ['episodes']],
    [
      'progress, and a new target before its end',
      [add(9)],
      [edit(5, 2), end(3)],
      null,
      ['episodes'],
    ],
    ['an edit, and its end', [edit(20, 2)], [end(3)], { target: 20 }, ['episodes']],
    ['an edit, and progress', [edit(20, 2)], [add(3)], { target: 20, current: 1 }, []],
    [
      'two new goals',
      [begin('watch_time', 2), add(9)],
      [begin('movies', 3)],
      { type: 'movies' },
      ['watch_time', 'episodes'],
    ],
    [
      'a new goal, and the end of the old one',
      [begin('movies', 2)],
      [add(3), end(4)],
      { type: 'movies' },
      ['episodes'],
    ],
  ])('agree after %s', (_name, phone, tablet, goal, past) => {
    const [one, other] = [after(phone), after(tablet)];
    for (const merged of [mergeStates(one, other), mergeStates(other, one)]) {
      if (goal) expect(merged.activeGoal).toMatchObject(goal);
      else expect(merged.activeGoal).toBeNull();
      expect(merged.history.map(({ type }) => type)).toEqual(past);
    }
  });

  test('count what each has added by hand, also when they meet again', () => {
    const [one, other] = [after([add(2), add(3)]), after([add(4)])];
    for (const merged of [mergeStates(one, other), mergeStates(other, one)]) {
      const again = mergeStates(merged, one);
      expect(recountGoal(again.activeGoal!, { log: [] }, now).current).toBe(3);
    }
  });

  test('keep the target that each has set for a part of a mixed goal', () => {
    const syncedGoal = goalOf('mixed', {}, june(1));
    const set = (id: string, target: number, day: number) => {
      const subGoals = syncedGoal.subGoals!.map((one) =>
        one.id === id ? { ...one, target } : one,
      );
      const goal = { ...syncedGoal, subGoals, editedAt: june(day).toISOString() };
      return changed({ ...EMPTY_GOAL_STATE, syncedGoal }, day, goal);
    };
    const merged = mergeStates(set('movies', 5, 2), set('hours', 20, 3));
    expect(merged.activeGoal?.subGoals?.map(({ target }) => target)).toEqual([5, 8, 20, 1]);
  });

  test('keep the range that an older show goal counts', () => {
    const range = { from: { season: 1, episode: 1 }, to: { season: 1, episode: 5 } };
    const activeGoal = goalOf('specific_show', { shows: [title(1)], ...range });
    const state = { ...EMPTY_GOAL_STATE, activeGoal };
    expect(mergeStates(state, state).activeGoal).toEqual(activeGoal);
  });
});

test('statistics sum up the chosen period and the active goal', () => {
  const past = [
    goalOf('watch_time', { current: 8 }, new Date(2025, 5, 1)),
    goalOf('movies', { current: 1 }, new Date(2026, 0, 10)),
    goalOf('episodes', { current: 10, id: 'imported' }, new Date(2026, 4, 1)),
    goalOf('specific_show', { current: 5 }, new Date(2026, 5, 1)),
  ];
  const activeGoal = goalOf('movies', { current: 2 });
  const state = { ...past.reduce(pushGoalHistory, EMPTY_GOAL_STATE), activeGoal };
  const [all, year, recent] = GOAL_FILTER_KEYS.map((key) => summarizeGoals(state, key, now));
  expect(all).toMatchObject({ goalsCompleted: 4, episodesWatched: 15, longestStreak: 3 });
  expect(all?.pie.map((slice) => slice.pct)).toEqual([0.4, 0.4, 0.2, 0]);
  expect([all, year, recent].map((one) => one?.weeksActive)).toEqual([5, 4, 3]);
  expect([all?.watchHours, year?.watchHours]).toEqual([8, 0]);
});

test('a stored goal with fields of any shape can be counted and summed up', () => {
  const fields = Object.keys({ ...goalOf('mixed'), manual: null }).filter((key) => key !== 'type');
  const entries = [null, 3, { tmdb_id: '5', title: 7, id: {}, target: 'x' }, { tmdb_id: -1 }];
  for (const type of ['mixed', 'specific_show', 'specific_movie', 'watch_time', 'constructor']) {
    for (const junk of [null, 'text', -4, {}, entries]) {
      const stored = { type, ...Object.fromEntries(fields.map((field) => [field, junk])) };
      const parsed = parseGoalState({
        activeGoal: stored,
        history: [junk, stored],
        settings: junk,
      });
      const goal = recountGoal(parsed.activeGoal!, { log }, now);
      expect(goalProgress(goal).percentLabel).toMatch(/^\d+%$/);
      expect(collectGoalTitleRefs(goal).every((ref) => ref.tmdb_id === 5)).toBe(true);
      const stats = summarizeGoals({ ...EMPTY_GOAL_STATE, ...parsed }, 'allTime', now);
      expect(stats.watchHours).not.toBeNaN();
    }
  }
});

test('the film count follows its list, and a mixed list holds the last pick', () => {
  const draft = buildDraft({ type: 'specific_movie' });
  const picked = (list: 'movies' | 'mixedMovies') =>
    [1, 2, 2, 3].reduce((choices, id) => withPick(choices, list, title(id)), choicesOf(draft));
  expect(withPick(choicesOf(draft), 'movies', title(1)).count).toBe(1);
  expect(picked('movies').count).toBe(3);
  expect(withTitles(picked('movies'), 'movies', [title(1)]).count).toBe(1);
  expect(withTitles({ ...picked('movies'), count: 5 }, 'movies', [title(1)]).count).toBe(5);
  expect(completeDraft(draft, { ...picked('movies'), count: 1 }).target).toBe(3);
  expect(picked('mixedMovies').mixedMovies).toEqual([title(3)]);
});

/*
 * Checks the rules behind the taste screens with small inputs: feature limits, moods, maturity,
 * wizard blockers, recommendations, recap questions and identity rewrites. Several cases send raw
 * snake_case data through a normalizer first, so they cover the reading of the data along with the
 * rule. Expected texts are in English, which is why the locale is set before the tests run.
 */
import { DAY_MS } from '@/core/values/calendarDay';
import { setAppLocale, translate as t } from '@/i18n/i18n';

import { remainingForFeature } from './aiAccess';
import { questionsForRow } from './ask/recapQuestions';
import { identityNeedsRewrite } from './identity';
import { normalizeTasteMaturity, tasteReadiness, yourPart } from './maturity';
import { normalizeMoodState, previousWasYesterday } from './mood';
import { localizedReasons } from './picks/pickTexts';
import { mergeAiPicks, normalizeRecommendations } from './picks/recommendations';
import {
  emptyTasteSelection,
  finishBlockers,
  localizedBlocker,
  shortTasteSteps,
} from './wizard/selection';

// The blocker and reason tests compare whole sentences, so they depend on this locale.
beforeAll(() => setAppLocale('en'));

// The smaller of two remainders counts. In the first row the feature has 3 - 1 = 2 left but the
// total only 10 - 9 = 1, so 1 is expected. A limit of the feature's own replaces the default (2,
// not 20), overuse gives 0 rather than 1 - 4 = -3, and no limits at all give 0.
test.each([
  [{ default: 3, total: 10 }, 1, 9, 1],
  [{ taste_identity: 2, default: 20 }, 0, 0, 2],
  [{ taste_identity: 1 }, 4, 4, 0],
  [{}, 0, 0, 0],
])('limits %j with %i used, %i in all, leave %i', (limits, used, usedTotal, left) => {
  const state = {
    hasAccess: true,
    tastePublic: false,
    limits,
    usedToday: { taste_identity: used },
    usedTotal,
  };
  expect(remainingForFeature(state, 'taste_identity')).toBe(left);
});

// February 2025 has 28 days, so the 28th is the day before 1 March. Two days before, the same day
// and no date at all don't count.
test.each([
  ['2025-02-28', true],
  ['2025-02-27', false],
  ['2025-03-01', false],
  [null, false],
])('on 1 March a mood of %s is offered again: %s', (previous_date, expected) => {
  expect(
    previousWasYesterday(normalizeMoodState({ local_date: '2025-03-01', previous_date })),
  ).toBe(expected);
});

// Of the six components, 'e' is locked and 'volume' isn't told, which leaves four, with 'c' done
// at 100%. The gain is the weight still open: 'd' 12, 'a' 20 at 50% = 10, 'b' 10. The tie leaves
// 'a' before 'b'.
test('your part counts unlocked told components, the largest gain first', () => {
  const told = (key: string, weight: number, pct: number) => ({ key, track: 'told', weight, pct });
  const maturity = normalizeTasteMaturity({
    learned_score: 9,
    learned_ceiling: 20,
    components: [
      told('a', 20, 50),
      told('b', 10, 0),
      told('c', 30, 100),
      told('d', 12, 0),
      { ...told('e', 50, 0), locked: true },
      { key: 'volume', have: 4, target: 50 },
    ],
  });
  expect(yourPart(maturity)).toMatchObject({
    done: 1,
    total: 4,
    remaining: [{ key: 'd' }, { key: 'a' }, { key: 'b' }],
  });
  // With everything else equal, a learned score of 9 still counts as getting started and 10 no
  // longer does.
  expect(tasteReadiness(maturity).gettingStarted).toBe(true);
  expect(tasteReadiness({ ...maturity, learnedScore: 10 }).gettingStarted).toBe(false);
});

// The index serves as `tmdbId`. All four titles count towards the five favourites, even the unseen
// and the unanswered one, so one more is needed. Only `undefined` is an open question; `false` is
// an answer.
test('blockers name what is missing and point into the steps in use', () => {
  const titles = [true, false, true, undefined].map((watched, tmdbId) => ({
    tmdbId,
    mediaType: 'tv' as const,
    title: 'T',
    posterPath: null,
    watched,
  }));
  const selection = { ...emptyTasteSelection(), genres: ['drama'], titles };
  expect(
    finishBlockers(selection).map((blocker) => [blocker.stepIndex, localizedBlocker(t, blocker)]),
  ).toEqual([
    [0, 'Pick 2 more genres'],
    [2, 'Pick 1 more favourite'],
    [2, 'Answer “Seen it?” on 1 favourite'],
  ]);
  // The short wizard has the titles at step 1 instead of 2, so the same blockers must point
  // elsewhere.
  expect(finishBlockers(selection, shortTasteSteps()).map((blocker) => blocker.stepIndex)).toEqual([
    0, 1, 1,
  ]);
});

// The item without a usable id (0) is dropped. The first pick has finish figures too, but they
// don't make the three. For the second, a score with a single vote gives no reason, so only the
// trackers are named.
test('a crowd pick gives its three strongest reasons', () => {
  const signals = {
    person_name: 'Ada',
    genres: 'Drama',
    genre_hits: 1,
    crowd_score: 8.25,
    crowd_votes: 3,
    finish_pct: 80,
    starters: 5,
  };
  const set = normalizeRecommendations({
    mode: 'signals',
    items: [
      { tmdb_id: 1, title: 'A', ...signals },
      { tmdb_id: 0, title: 'Dropped' },
      { tmdb_id: 2, title: 'B', crowd_score: 9, crowd_votes: 1, trackers: 3 },
    ],
  });
  expect(set.items.map((item) => localizedReasons(t, item, set))).toEqual([
    ['Ada is in it', 'Matches a genre you picked', '8.3 from 3 members here'],
    ['3 members track it'],
  ]);
});

// The crowd goes first. The model's 1 is already in the list and is skipped, which puts 2 and 3
// side by side. Once the model's picks run out the crowd fills up, here to its eighth pick.
test("the model's picks alternate with the crowd's, without repeats", () => {
  const setOf = (ids: number[]) =>
    normalizeRecommendations({ items: ids.map((tmdb_id) => ({ tmdb_id, title: 'T' })) });
  const crowd = setOf([1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12]);
  const merged = mergeAiPicks(crowd, { items: setOf([21, 1, 23, 24]).items, note: null });
  expect(merged.items.map((item) => item.tmdbId)).toEqual([1, 21, 2, 3, 23, 4, 24, 5, 6, 7, 8]);
});

// An unknown date is treated like a long gap, and a date in the future like a recent one. While
// the episode is playing, 'moment' comes first and the previous episode is offered even after one
// day.
test.each([
  [20, false, ['previous_episode', 'season_so_far']],
  [14, false, ['previous_episode', 'season_so_far']],
  [null, false, ['previous_episode', 'season_so_far']],
  [5, false, ['season_so_far']],
  [2, false, ['this_episode', 'season_so_far']],
  [-1, false, ['this_episode', 'season_so_far']],
  [1, true, ['moment', 'previous_episode', 'season_so_far']],
])('recap questions %s days after the last episode, playing: %s', (days, isWatching, expected) => {
  // A fixed `now` is passed in, so the ages in the table don't depend on the day of the run.
  const now = Date.UTC(2026, 0, 30);
  const last_progress_at = days === null ? null : new Date(now - days * DAY_MS).toISOString();
  const row = {
    media_type: 'tv',
    watched_count: 14,
    up_next_season: 2,
    up_next_episode: 5,
    last_progress_at,
  } as const;
  const idsOf = (patch = {}) =>
    questionsForRow({ ...row, ...patch }, { isWatching, now }).map(({ id }) => id);
  expect(idsOf()).toEqual(expected);
  // With nothing watched, only the premise is offered, whatever the other fields say.
  expect(idsOf({ watched_count: 0 })).toEqual(['series_premise']);
});

// Only the language part of a locale counts, so 'fa-IR' suits 'fa'. Without a locale the script of
// the blurb decides, and an empty blurb needs no rewrite.
test.each([
  [{ blurb: 'Calm', locale: 'fa-IR' }, 'fa', false],
  [{ blurb: 'Calm' }, 'fa', true],
  [{ blurb: 'آرام' }, 'en', true],
  [{ blurb: '', locale: 'fa' }, 'en', false],
])('the identity %j needs a rewrite in %s: %s', (identity, language, expected) => {
  expect(identityNeedsRewrite({ title: 'T', ...identity }, language)).toBe(expected);
});

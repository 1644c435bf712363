import { translateToEnglish as t } from '@/i18n/i18n';
import { darkColors } from '@/ui/theme/theme';

import {
  groupActivities,
  makeLocalActivity,
  prependActivity,
  sortNewestFirst,
} from './activityGroups';
import { activityTint, activityTypeLabel } from './activityTypes';

const series = { id: 'row', tmdb_id: 1, title: 'Tide', poster_path: null };
const entry = (time: string, type = 'watched_episode', tmdb_id = 1) =>
  makeLocalActivity(type, { ...series, tmdb_id }, { at: `2020-03-04T${time}Z` });

test.each([
  [['12:00:00', '06:00:00'], [2]],
  [
    ['12:00:00', '05:59:59'],
    [1, 1],
  ],
  [
    ['12:00:00', '08:00:00', '05:00:00'],
    [2, 1],
  ],
])('a group spans six hours from its newest entry: %j', (times, sizes) => {
  const groups = groupActivities(times.map((time) => entry(time)));
  expect(groups.map((group) => group.actions.length)).toEqual(sizes);
});

test('a group takes its time from the newest entry and its face from the priority', () => {
  const groups = groupActivities([
    entry('21:00:00', 'rated'),
    entry('20:30:00', 'finished_series', 2),
    entry('20:10:00', 'finished_watching', 2),
    entry('20:00:00'),
  ]);
  expect(groups.map(({ key, primary }) => [key, primary.type])).toEqual([
    ['tv:1:2020-03-04T21:00:00Z', 'watched_episode'],
    ['tv:2:2020-03-04T20:30:00Z', 'finished_series'],
  ]);
});

test('a new entry moves its title to the front and leaves the given groups alone', () => {
  const groups = groupActivities([entry('12:00:00', 'dropped', 2), entry('11:00:00')]);
  const tick = entry('13:00:00');
  expect(prependActivity(groups, tick)).toMatchObject([
    { primary: { at: tick.at, watchlist_id: 'row' }, actions: { length: 2 } },
    { primary: { type: 'dropped' } },
  ]);
  expect(groups[1]?.actions).toHaveLength(1);
});

test('entries within one millisecond sort as the backend sorts them', () => {
  const [older, newer] = [entry('12:00:00.123'), entry('12:00:00.123004')];
  expect(sortNewestFirst([older, newer])).toEqual([newer, older]);
});

test('an unknown type is readable and has the primary tint', () => {
  expect(activityTypeLabel(t, 'shared_a_title')).toBe('shared a title');
  expect(activityTint('shared_a_title', darkColors)).toBe(darkColors.primary);
});

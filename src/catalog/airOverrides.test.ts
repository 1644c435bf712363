import { supabase } from '@/core/backend/supabase';
import { DAY_MS, HOUR_MS } from '@/core/values/calendarDay';

import {
  applyEpisodeAirOverrideRows,
  applyEpisodeAirOverrides,
  applyTvDetailsAirOverrides,
  clearEpisodeAirOverrideCache,
  type EpisodeAirOverride,
  fetchEpisodeAirOverrides,
} from './airOverrides';
import {
  buildOverrideAirstamp,
  formatOverrideAirTime,
  parseOverrideAirTime,
} from './airOverrideTimes';
import { resolveEpisodeAirstamp } from './airStamps';

jest.mock('@/core/backend/supabase', () => ({ supabase: { from: jest.fn() } }));

const inDays = (days: number) => new Date(Date.now() + days * DAY_MS).toISOString().slice(0, 10);

const override = (
  season_number: number,
  episode_number: number,
  air_date: string,
): EpisodeAirOverride => ({
  tmdb_id: 1,
  season_number,
  episode_number,
  air_date,
  airstamp: null,
  reason: null,
});

function answer(data: EpisodeAirOverride[] | null) {
  clearEpisodeAirOverrideCache();
  const range = jest.fn().mockResolvedValue({ data, error: data ? null : new Error('Offline') });
  const query = { select: (): unknown => query, order: (): unknown => query, range };
  jest.mocked(supabase.from).mockReturnValue(query as never);
  return range;
}

const next = {
  id: 23,
  season_number: 2,
  episode_number: 3,
  name: 'The Third',
  overview: 'About the third.',
  still_path: '/3.jpg',
  air_date: inDays(9),
};
const last = { ...next, episode_number: 2, air_date: inDays(-5) };
const details = { id: 1, next_episode_to_air: next, last_episode_to_air: last };

test('an earlier episode to come is next, with nothing on it of the one it replaces', async () => {
  answer([override(2, 1, inDays(3)), override(2, 5, inDays(1)), override(0, 1, inDays(1))]);
  const corrected = await applyTvDetailsAirOverrides(1, details);
  expect(corrected.next_episode_to_air).toEqual({
    season_number: 2,
    episode_number: 1,
    air_date: inDays(3),
    name: null,
  });
  expect(corrected.last_episode_to_air).toBe(last);
});

test('the next and the last episode keep all but their date', async () => {
  answer([override(2, 3, inDays(4)), override(2, 2, inDays(-1)), override(2, 1, inDays(-8))]);
  expect(await applyTvDetailsAirOverrides(1, details)).toEqual({
    id: 1,
    next_episode_to_air: { ...next, air_date: inDays(4) },
    last_episode_to_air: { ...last, air_date: inDays(-1) },
  });
  answer([]);
  expect(await applyTvDetailsAirOverrides(1, details)).toBe(details);
});

test.each([
  ['by its date', { air_date: inDays(2) }],
  ['to a later hour', { airstamp: new Date(Date.now() + HOUR_MS).toISOString() }],
])('an episode that TMDB counts as aired is next when postponed %s', async (_case, correction) => {
  const postponed = { ...override(2, 2, last.air_date), ...correction };
  answer([postponed]);
  const { season_number, episode_number, air_date } = postponed;
  expect(await applyTvDetailsAirOverrides(1, details)).toMatchObject({
    last_episode_to_air: null,
    next_episode_to_air: { season_number, episode_number, air_date, ...correction },
  });
});

test('an hour entered as noon UTC counts as known', async () => {
  answer([{ ...override(1, 1, '2025-05-20'), airstamp: '2025-05-20T12:00:00+00:00' }]);
  const [{ airstamp }] = (await fetchEpisodeAirOverrides(1)) as [EpisodeAirOverride];
  expect(resolveEpisodeAirstamp(airstamp, null, null)).toBe(airstamp);
  expect(formatOverrideAirTime(airstamp)).toBe('15:30');
});

test('series that ask together share one read, and each gets its own corrections', async () => {
  const [first, second] = [override(1, 1, inDays(1)), { ...override(1, 2, inDays(2)), tmdb_id: 2 }];
  const read = answer([first, second]);
  const found = await Promise.all([1, 2, 3].map(fetchEpisodeAirOverrides));
  expect(found).toEqual([[first], [second], []]);
  expect(read).toHaveBeenCalledTimes(1);
});

test('a failed read rejects and is not kept, and episodes do with the corrections known before', async () => {
  const read = answer(null);
  const asked = [applyTvDetailsAirOverrides(1, details), fetchEpisodeAirOverrides(1)];
  for (const failed of asked) await expect(failed).rejects.toThrow('Offline');
  expect(await applyEpisodeAirOverrides(1, [next])).toEqual([next]);
  const correction = override(2, 3, inDays(4));
  read.mockResolvedValue({ data: [correction], error: null });
  expect(await fetchEpisodeAirOverrides(1)).toEqual([correction]);

  const later = Date.now() + HOUR_MS;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  read.mockResolvedValue({ data: null, error: new Error('Offline') });
  await expect(fetchEpisodeAirOverrides(1)).rejects.toThrow('Offline');
  const { air_date } = correction;
  expect(await applyEpisodeAirOverrides(1, [next])).toMatchObject([{ air_date }]);
  jest.restoreAllMocks();
});

test('a corrected date brings its own time and wins over any other stamp', () => {
  const episodes = [1, 2].map((episode_number) => ({
    season_number: 1,
    episode_number,
    air_date: '2025-01-10',
    airstamp: '2025-01-10T20:00:00Z',
  }));
  const corrected = applyEpisodeAirOverrideRows(episodes, [override(1, 2, '2025-07-10')]);
  expect(corrected[0]).toBe(episodes[0]);
  expect(corrected[1]).toMatchObject({
    air_date: '2025-07-10',
    airstamp: '2025-07-10T01:00:00.000Z',
  });
  expect(applyEpisodeAirOverrideRows(corrected, [override(1, 2, '2025-07-10')])).toBe(corrected);
});

test.each([
  ['7:05', { hour: 7, minute: 5 }],
  [' 23:59 ', { hour: 23, minute: 59 }],
  ['24:00', null],
  ['7:5', null],
  ['07:05:00', null],
  ['', null],
])('reads the time "%s"', (text, time) => {
  expect(parseOverrideAirTime(text)).toEqual(time);
});

test('corrected times are entered and shown by the clocks of Tehran', () => {
  const stamp = buildOverrideAirstamp('2025-05-20', '20:00');
  expect(stamp).toBe('2025-05-20T16:30:00.000Z');
  expect(formatOverrideAirTime(stamp)).toBe('20:00');
  expect(formatOverrideAirTime('2025-05-20T20:30:00Z')).toBe('00:00');
});

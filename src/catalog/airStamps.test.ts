import {
  dateOnlyAirStamp,
  nextAirCalendarDate,
  preciseTvMazeAirstamp,
  resolveEpisodeAirstamp,
  zonedWallClockToUtcIso,
} from './airStamps';

test.each([
  ['follows New York in winter', '2025-01-10', '2025-01-10T02:00:00.000Z'],
  ['and in summer', '2025-07-10', '2025-07-10T01:00:00.000Z'],
  ['on the first of a year', '2025-01-01', '2025-01-01T02:00:00.000Z'],
  ['no date', '10 Jan 2025', null],
])('an air date alone: %s', (_case, date, drop) => {
  expect(dateOnlyAirStamp(date)).toBe(drop);
});

test.each([
  ['a noon placeholder', '2025-01-10T12:00:00Z', '2025-01-10T02:00:00.000Z'],
  ['the form the backend sends', '2025-01-10T12:00:00+00:00', '2025-01-10T02:00:00.000Z'],
  ['noon elsewhere', '2025-01-10T12:00:00+02:00', '2025-01-10T12:00:00+02:00'],
  ['a precise stamp', '2025-01-10T18:30:00Z', '2025-01-10T18:30:00Z'],
  ['none', null, null],
])('resolves %s', (_case, stamp, instant) => {
  expect(resolveEpisodeAirstamp(stamp, '20:00', '2025-03-01')).toBe(instant);
});

test('a wall clock becomes an instant unless the zone skips it', () => {
  expect(zonedWallClockToUtcIso('2025-05-20', 20, 0, 'Asia/Tehran')).toBe(
    '2025-05-20T16:30:00.000Z',
  );
  expect(zonedWallClockToUtcIso('2025-03-09', 2, 30, 'America/New_York')).toBeNull();
  expect(zonedWallClockToUtcIso('2025-02-30', 2)).toBeNull();
});

test.each([
  ['at its drop without a stamp', null, '', '2025-01-10T02:00:00.000Z'],
  ['at its drop without an hour', '2025-01-10T12:00:00+00:00', '', '2025-01-10T02:00:00.000Z'],
  ['at its drop on a US service', '2025-01-10T17:00:00+00:00', '', '2025-01-10T02:00:00.000Z'],
  ['at its hour', '2025-01-10T13:30:00+00:00', '22:30', '2025-01-10T13:30:00+00:00'],
  ['at noon', '2025-01-10T12:00:00+00:00', '21:00', '2025-01-10T12:00:01.000Z'],
])('a TVmaze episode airs %s', (_case, stamp, hour, instant) => {
  expect(preciseTvMazeAirstamp(stamp, hour, '2025-01-10')).toBe(instant);
  expect(resolveEpisodeAirstamp(instant, hour, '2025-01-10')).toBe(instant);
});

test.each([
  ['a known hour gives its local day', new Date(2025, 0, 10, 20).toISOString(), '2025-01-10'],
  ['also soon after midnight', new Date(2025, 0, 11, 0, 30).toISOString(), '2025-01-11'],
  ['a noon placeholder gives its own date', '2025-01-11T12:00:00Z', '2025-01-11'],
  ['so does midnight in California', '2025-01-11T07:00:00+00:00', '2025-01-11'],
  ['the drop of a bare date gives that date', '2025-01-10T02:00:00+00:00', '2025-01-10'],
  ['no stamp gives the air date', null, '2025-01-10'],
])('the day to show: %s', (_case, stamp, day) => {
  expect(nextAirCalendarDate(stamp, '2025-01-10')).toBe(day);
});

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
  ['at its hour', '2025-01-10T13:30:00+00:00', '22:30', '2025-01-10T13:30:00+00:00'],
  ['at noon', '2025-01-10T12:00:00+00:00', '21:00', '2025-01-10T12:00:01.000Z'],
])('a TVmaze episode airs %s', (_case, stamp, hour, instant) => {
  expect(preciseTvMazeAirstamp(stamp, hour, '2025-01-10')).toBe(instant);
  expect(resolveEpisodeAirstamp(instant, hour, '2025-01-10')).toBe(instant);
});

test('the calendar date is that of the stamp, else of the air date', () => {
  expect(nextAirCalendarDate('2025-01-10T12:00:00Z', '2025-02-01')).toBe('2025-01-10');
  expect(nextAirCalendarDate('2025-01-10T02:00:00.000Z', null)).toBe('2025-01-10');
  expect(nextAirCalendarDate(null, '2025-02-01T00:00:00')).toBe('2025-02-01');
});

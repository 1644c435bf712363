import { ensureFutureSelection } from './schedule';

test.each([
  ['19:10', '2026-12-31', '20:00', false],
  ['20:00', '2026-12-31', '20:30', false],
  ['22:00', '2026-12-31', '22:30', true],
  ['22:40', '2026-12-31', '23:00', true],
  ['23:29', '2026-12-31', '23:30', true],
  ['23:30', '2027-01-01', '20:00', false],
  ['23:59', '2027-01-01', '20:00', false],
])('tonight at 20:00, chosen at %s, becomes %s %s', (time, dateKey, timeKey, customTime) => {
  const tonight = { dateKey: '2026-12-31', timeKey: '20:00', customTime: false };
  const now = new Date(`2026-12-31T${time}:00`).getTime();
  expect(ensureFutureSelection(tonight, now)).toEqual({ dateKey, timeKey, customTime });
});

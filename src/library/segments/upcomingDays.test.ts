import { translate } from '@/i18n/i18n';
import type { ShowRow } from '@/library/showRow';

import { withDayHeadings } from './upcomingDays';

test('rows are grouped by air day, and an overdue one goes under today', () => {
  const now = new Date(2026, 2, 10, 0, 30);
  const row = (id: string, next_air_date: string) => ({ id, next_air_date }) as ShowRow;
  const rows = [
    row('within the hour', '2026-03-09'),
    row('tonight', '2026-03-10'),
    row('tomorrow', '2026-03-11'),
    row('in three days', '2026-03-13'),
  ];
  const [early, tonight, tomorrow, later] = rows;
  const day = (key: string, count?: number) =>
    translate(`watchlist.upcomingGroups.${key}`, { count, defaultValue: '' });
  expect(
    withDayHeadings(translate, rows, now).map((item) => ('day' in item ? item.day : item)),
  ).toEqual([day('today'), early, tonight, day('tomorrow'), tomorrow, day('inDays', 3), later]);
});

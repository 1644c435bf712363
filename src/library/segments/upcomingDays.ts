import { nextAirDaysUntil } from '@/catalog/airStamps';
import type { Translate } from '@/i18n/textKeys';
import type { ShowRow } from '@/library/showRow';

/** A heading between the rows of Upcoming. */
export type DayHeading = { id: string; day: string };

function dayLabel(t: Translate, days: number): string {
  if (days <= 0) return t('watchlist.upcomingGroups.today');
  if (days === 1) return t('watchlist.upcomingGroups.tomorrow');
  return t('watchlist.upcomingGroups.inDays', { count: days });
}

/** Groups rows under the day their next episode airs; days are ordered by their first row. */
export function withDayHeadings(
  t: Translate,
  rows: ShowRow[],
  now?: Date,
): (DayHeading | ShowRow)[] {
  const byDay = new Map<string, ShowRow[]>();
  for (const row of rows) {
    const day = dayLabel(t, nextAirDaysUntil(row.next_air_stamp, row.next_air_date, now) ?? 0);
    const group = byDay.get(day);
    if (group) group.push(row);
    else byDay.set(day, [row]);
  }
  return [...byDay].flatMap(([day, group]) => [{ id: `day:${day}`, day }, ...group]);
}

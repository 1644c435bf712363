import { daysUntil } from '@/core/values/calendarDay';
import type { Translate } from '@/i18n/textKeys';
import { type UpNextItem, upNextSortDate } from '@/tracking/upcoming/upNextItems';

export type DayGroup = { label: string; rows: UpNextItem[] };

/** Groups come in the order of their first item. */
function groupByLabel(items: UpNextItem[], labelOf: (date: string) => string): DayGroup[] {
  const groups = new Map<string, DayGroup>();
  for (const item of items) {
    const label = labelOf(upNextSortDate(item));
    const group = groups.get(label) ?? { label, rows: [] };
    group.rows.push(item);
    groups.set(label, group);
  }
  return [...groups.values()];
}

function localizedUpcomingGroupLabel(t: Translate, date: string | null, now?: Date): string {
  const days = daysUntil(date, now) ?? -1;
  if (days < 0 || days >= 14) return t('moviesLibrary.upcomingGroups.later');
  if (days === 0) return t('moviesLibrary.upcomingGroups.today');
  if (days === 1) return t('moviesLibrary.upcomingGroups.tomorrow');
  if (days < 7) return t('moviesLibrary.upcomingGroups.inDays', { count: days });
  return t('moviesLibrary.upcomingGroups.nextWeek');
}

/** The day groups of the Movies tab. */
export function localizedGroupUpcomingMovies(t: Translate, items: UpNextItem[], now?: Date) {
  return groupByLabel(items, (date) => localizedUpcomingGroupLabel(t, date, now));
}

function groupLabel(t: Translate, date: string, now?: Date): string {
  const days = daysUntil(date, now) ?? 0;
  if (days <= 0) return t('upcomingPage.groups.today');
  if (days === 1) return t('upcomingPage.groups.tomorrow');
  return t(days <= 7 ? 'upcomingPage.groups.thisWeek' : 'upcomingPage.groups.later');
}

/** The coarser groups of the Upcoming screen. */
export function buildSections(t: Translate, items: UpNextItem[], now?: Date) {
  return groupByLabel(items, (date) => groupLabel(t, date, now));
}

export type DayHeading = { key: string; label: string };

/** Groups as one flat list, each group's heading before its rows. */
export function withHeadings(groups: DayGroup[]): (DayHeading | UpNextItem)[] {
  return groups.flatMap(({ label, rows }) => [{ key: label, label }, ...rows]);
}

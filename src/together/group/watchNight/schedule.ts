import { localDatePlusDays, MINUTE_MS } from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';
import { twoDigits } from '@/core/values/twoDigits';
import type { Translate } from '@/i18n/textKeys';

export const WATCH_NIGHT_TIME_SLOTS = [
  '18:00',
  '18:30',
  '19:00',
  '19:30',
  '20:00',
  '20:30',
  '21:00',
  '21:30',
  '22:00',
];

/** A local day ("2026-03-06") and time ("20:00"); a custom time came from the picker, not a slot. */
export type Selection = { dateKey: string; timeKey: string; customTime: boolean };

export const toDateKey = (date: Date) => localDatePlusDays(0, date);

export function toTimeKey(date: Date): string {
  return `${twoDigits(date.getHours())}:${twoDigits(date.getMinutes())}`;
}

export function combineLocal(dateKey: string, timeKey: string): Date {
  return new Date(`${dateKey}T${timeKey}:00`);
}

export function isPastLocal(dateKey: string, timeKey: string, now = Date.now()): boolean {
  return !(combineLocal(dateKey, timeKey).getTime() > now);
}

export function defaultDraft(now: number): Selection {
  return { dateKey: localDatePlusDays(1, new Date(now)), timeKey: '20:00', customTime: false };
}

/** Moves a past selection on: to the day's next slot, else its next half hour, else tomorrow. */
export function ensureFutureSelection(selection: Selection, now: number): Selection {
  const { dateKey } = selection;
  if (!isPastLocal(dateKey, selection.timeKey, now)) return selection;
  const slot = WATCH_NIGHT_TIME_SLOTS.find((time) => !isPastLocal(dateKey, time, now));
  if (slot) return { dateKey, timeKey: slot, customTime: false };
  const soon = new Date(now + MINUTE_MS);
  soon.setMinutes(Math.ceil(soon.getMinutes() / 30) * 30);
  return toDateKey(soon) === dateKey
    ? { dateKey, timeKey: toTimeKey(soon), customTime: true }
    : defaultDraft(now);
}

export function formatTimeLabel(dateKey: string, timeKey: string): string {
  return dateText(combineLocal(dateKey, timeKey), { hour: 'numeric', minute: '2-digit' });
}

export function buildDayOptions(t: Translate, now: number) {
  const names = [
    t('together.group.watchNight.scheduleSheet.today'),
    t('together.group.watchNight.scheduleSheet.tomorrow'),
  ];
  return Array.from({ length: 7 }, (_, index) => {
    const key = localDatePlusDays(index, new Date(now));
    const day = combineLocal(key, '12:00');
    const name = names[index];
    return {
      key,
      label: name ?? dateText(day, { weekday: 'short', month: 'short', day: 'numeric' }),
      sub: dateText(day, name ? { month: 'short', day: 'numeric' } : { weekday: 'short' }),
    };
  });
}

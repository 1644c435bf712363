import type { Row } from '@/core/backend/database';
import { dateText } from '@/core/values/dateText';

import type { GroupItem, MemberProfile } from './groupRecords';
import { applyOptimisticMarkCompleted } from './itemMoves';

export type WatchNight = Row<'group_watch_nights'>;

export type RsvpStatus = 'in' | 'maybe' | 'out';

export type WatchNightRsvp = Omit<Row<'group_watch_night_rsvps'>, 'created_at'> & {
  profile: MemberProfile | null;
};

export type WatchNightDetail = WatchNight & {
  item: GroupItem | null;
  rsvps: WatchNightRsvp[];
  inCount: number;
  myRsvp: WatchNightRsvp | null;
};

export function summarizeRsvps(rsvps: WatchNightRsvp[], userId: string | null) {
  return {
    rsvps,
    inCount: rsvps.filter((rsvp) => rsvp.status === 'in').length,
    myRsvp: rsvps.find((rsvp) => rsvp.user_id === userId) ?? null,
  };
}

/** "Fri, Mar 6, 8:00 PM", in the device's locale. */
export function formatWatchNightWhen(timestamp: string | null | undefined): string {
  if (!timestamp) return '';
  const date = new Date(timestamp);
  if (Number.isNaN(date.getTime())) return timestamp;
  return dateText(date, {
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    hour: 'numeric',
    minute: '2-digit',
  });
}

/** Without a status, the user has not answered. */
export function applyOptimisticWatchNightRsvp(
  detail: WatchNightDetail,
  status: RsvpStatus | null,
  userId: string,
  profile: MemberProfile | null = null,
): WatchNightDetail {
  const isMine = (rsvp: WatchNightRsvp) => rsvp.user_id === userId;
  if (!status) {
    const others = detail.rsvps.filter((rsvp) => !isMine(rsvp));
    return { ...detail, ...summarizeRsvps(others, userId) };
  }
  const rsvps = detail.rsvps.some(isMine)
    ? detail.rsvps.map((rsvp) =>
        isMine(rsvp) ? { ...rsvp, status, profile: rsvp.profile ?? profile } : rsvp,
      )
    : [...detail.rsvps, { watch_night_id: detail.id, user_id: userId, status, profile }];
  return { ...detail, ...summarizeRsvps(rsvps, userId) };
}

export function applyOptimisticWatchNightStart(
  detail: WatchNightDetail,
  now = new Date(),
): WatchNightDetail {
  const updated_at = now.toISOString();
  return { ...detail, status: 'live', started_at: detail.started_at ?? updated_at, updated_at };
}

export function applyOptimisticWatchNightComplete(
  items: GroupItem[],
  night: WatchNightDetail,
  now = new Date(),
) {
  return { items: applyOptimisticMarkCompleted(items, night.group_item_id, now), watchNight: null };
}

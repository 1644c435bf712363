import { supabase } from '@/core/backend/supabase';
import { createOwnWrites } from '@/core/writing/ownWrites';
import { hasRow } from '@/core/writing/writeOrConfirm';

import { PROFILE_COLUMNS, type GroupItem } from './groupRecords';
import { currentUserId, dataOf, requireMemberId, sendOrConfirm } from './groupRequests';
import {
  applyOptimisticWatchNightRsvp,
  summarizeRsvps,
  type RsvpStatus,
  type WatchNight,
  type WatchNightDetail,
} from './watchNightRules';

const readNights = () => supabase.from('group_watch_nights').select('*, item:group_items(*)');

/** The group's scheduled or live night. */
export async function getActiveWatchNight(groupId: string): Promise<WatchNightDetail | null> {
  const active = readNights().eq('group_id', groupId).in('status', ['scheduled', 'live']);
  const [night] = await dataOf(active.order('scheduled_at').limit(1));
  return night ? toDetail(night) : null;
}

/** No screen calls this. @public */
export async function getWatchNightDetail(watchNightId: string): Promise<WatchNightDetail> {
  return toDetail(await dataOf(readNights().eq('id', watchNightId).single()));
}

/** The user's answers, by watch night. */
const ownRsvps = createOwnWrites<string, RsvpStatus | null>();

export const onOwnRsvp = ownRsvps.subscribe;

async function toDetail(night: WatchNight & { item: GroupItem | null }): Promise<WatchNightDetail> {
  const missingRsvps = ownRsvps.startRead();
  const rsvps = await dataOf(
    supabase
      .from('group_watch_night_rsvps')
      .select(`watch_night_id, user_id, status, profile:profiles(${PROFILE_COLUMNS})`)
      .eq('watch_night_id', night.id)
      .order('created_at'),
  );
  const userId = await currentUserId();
  const detail = { ...night, ...summarizeRsvps(rsvps, userId) };
  const own = missingRsvps().get(night.id);
  return own && userId ? applyOptimisticWatchNightRsvp(detail, own, userId) : detail;
}

const hasNight = (night: Partial<WatchNight>) =>
  hasRow(supabase.from('group_watch_nights').select('id').match(night));

export async function createWatchNight(
  groupId: string,
  night: { groupItemId: string; scheduledAt: string; title?: string | null },
): Promise<void> {
  const { groupItemId: group_item_id, scheduledAt: scheduled_at } = night;
  await sendOrConfirm(
    supabase.rpc('together_create_watch_night', {
      p_group_id: groupId,
      p_group_item_id: group_item_id,
      p_scheduled_at: scheduled_at,
      p_title: night.title ?? undefined,
    }),
    () => hasNight({ group_id: groupId, group_item_id, scheduled_at, status: 'scheduled' }),
  );
}

/** Shows at once; several answers are sent in order. `before` is the answer that this one replaces. */
export async function setWatchNightRsvp(
  watchNightId: string,
  status: RsvpStatus,
  before: RsvpStatus | null = null,
): Promise<void> {
  const rsvp = { p_watch_night_id: watchNightId, p_status: status };
  await ownRsvps.send(watchNightId, { value: status, stored: before }, () =>
    sendOrConfirm(supabase.rpc('together_set_watch_night_rsvp', rsvp), async () => {
      const stored = { watch_night_id: watchNightId, user_id: await requireMemberId(), status };
      return hasRow(supabase.from('group_watch_night_rsvps').select('status').match(stored));
    }),
  );
}

/** The night's title becomes the group's current one. */
export async function startWatchNight(watchNightId: string): Promise<void> {
  await sendOrConfirm(
    supabase.rpc('together_start_watch_night', { p_watch_night_id: watchNightId }),
    () => hasNight({ id: watchNightId, status: 'live' }),
  );
}

/** Also completes the night's title. */
export async function completeWatchNight(watchNightId: string): Promise<void> {
  await sendOrConfirm(
    supabase.rpc('together_complete_watch_night', { p_watch_night_id: watchNightId }),
    () => hasNight({ id: watchNightId, status: 'completed' }),
  );
}

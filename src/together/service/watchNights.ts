import { supabase } from '@/core/supabase';

import { PROFILE_COLUMNS, type GroupItem } from './groupRecords';
import { currentUserId, dataOf, rowsOrNone } from './groupRequests';
import {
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

export async function getWatchNightDetail(watchNightId: string): Promise<WatchNightDetail> {
  return toDetail(await dataOf(readNights().eq('id', watchNightId).single()));
}

async function toDetail(night: WatchNight & { item: GroupItem | null }): Promise<WatchNightDetail> {
  const rsvps = await rowsOrNone(
    supabase
      .from('group_watch_night_rsvps')
      .select(`watch_night_id, user_id, status, profile:profiles(${PROFILE_COLUMNS})`)
      .eq('watch_night_id', night.id)
      .order('created_at'),
  );
  return { ...night, ...summarizeRsvps(rsvps, await currentUserId()) };
}

export async function createWatchNight(
  groupId: string,
  night: { groupItemId: string; scheduledAt: string; title?: string | null },
): Promise<void> {
  await dataOf(
    supabase.rpc('together_create_watch_night', {
      p_group_id: groupId,
      p_group_item_id: night.groupItemId,
      p_scheduled_at: night.scheduledAt,
      p_title: night.title ?? undefined,
    }),
  );
}

export async function setWatchNightRsvp(watchNightId: string, status: RsvpStatus): Promise<void> {
  const rsvp = { p_watch_night_id: watchNightId, p_status: status };
  await dataOf(supabase.rpc('together_set_watch_night_rsvp', rsvp));
}

/** The night's title becomes the group's current one. */
export async function startWatchNight(watchNightId: string): Promise<void> {
  await dataOf(supabase.rpc('together_start_watch_night', { p_watch_night_id: watchNightId }));
}

/** Also completes the night's title. */
export async function completeWatchNight(watchNightId: string): Promise<void> {
  await dataOf(supabase.rpc('together_complete_watch_night', { p_watch_night_id: watchNightId }));
}

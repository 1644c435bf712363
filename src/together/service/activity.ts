import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';

import { PROFILE_COLUMNS, type MemberProfile } from './groupRecords';
import { dataOf } from './groupRequests';

/** The kinds that the app logs itself; the backend's functions log the others. */
type AnnouncedType =
  'item_added' | 'item_feedback' | 'progress_watched' | 'progress_unwatched' | 'poll_created';

type GroupActivityType =
  | AnnouncedType
  | 'group_created'
  | 'join_requested'
  | 'now_watching'
  | `member_${'joined' | 'left' | 'removed'}`
  | `poll_${'voted' | 'option_added' | 'won' | 'tied' | 'closed' | 'expired' | 'extended'}`
  | `watch_night_${'created' | 'rsvp' | 'started' | 'completed'}`;

export type ActivityMetadata = {
  tmdb_id?: number;
  media_type?: string;
  title?: string | null;
  item_title?: string | null;
  removed_name?: string | null;
  question?: string | null;
  status?: string | null;
  rating?: number | null;
  season_number?: number | null;
  episode_number?: number | null;
};

export type GroupActivityEntry = Omit<Row<'group_activity'>, 'activity_type' | 'metadata'> & {
  activity_type: GroupActivityType;
  metadata: ActivityMetadata;
  profile: MemberProfile | null;
};

/** A page of the log, newest first. */
export async function getGroupActivity(
  groupId: string,
  { limit = 40, offset = 0 } = {},
): Promise<GroupActivityEntry[]> {
  const request = supabase
    .from('group_activity')
    .select(`*, profile:profiles(${PROFILE_COLUMNS})`)
    .eq('group_id', groupId)
    .order('created_at', { ascending: false })
    .range(offset, offset + limit - 1);
  return (await dataOf(request)) as GroupActivityEntry[];
}

export async function announce(
  groupId: string,
  type: AnnouncedType,
  entityId: string,
  metadata: ActivityMetadata,
): Promise<void> {
  await dataOf(
    supabase.rpc('together_touch_group_activity', {
      p_group_id: groupId,
      p_activity_type: type,
      p_entity_id: entityId,
      p_metadata: metadata,
    }),
  );
}

/** For a write that has succeeded whether or not the group hears of it. */
export function announceQuietly(...entry: Parameters<typeof announce>): Promise<void> {
  return announce(...entry).catch((error) => logWarning('[together] announcement failed:', error));
}

import { captureUser } from '@/core/account/userChange';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { ifPatched, writeOrConfirm } from '@/core/writing/writeOrConfirm';

import { announce, announceQuietly, type ActivityMetadata } from './activity';
import type { MemberProfile } from './groupRecords';
import { dataOf, requireMemberId } from './groupRequests';

export type GroupItemProgress = Row<'group_item_progress'>;

export type GroupItemFeedback = Omit<MemberProfile, 'id'> & {
  activity_id: string;
  user_id: string;
  rating: number | null;
  emotions: string[] | null;
  comment: string | null;
  contains_spoilers: boolean;
  /** Both are 0 for the whole title. */
  season_number: number;
  episode_number: number;
};

/**
 * Saves the user's progress that is not in the library: a mark on a film, or a series finished earlier. Ticks in
 * the library reach the groups by themselves. The group's log is told in the background.
 */
export async function setItemProgress(
  groupId: string,
  itemId: string,
  {
    watched,
    seasonNumber,
    episodeNumber,
  }: { watched: boolean; seasonNumber?: number; episodeNumber?: number },
): Promise<GroupItemProgress> {
  const isSameUser = captureUser();
  const now = new Date().toISOString();
  const position = { season_number: seasonNumber ?? null, episode_number: episodeNumber ?? null };
  const key = { group_id: groupId, group_item_id: itemId, user_id: await requireMemberId() };
  const row = { ...key, watched, watched_at: watched ? now : null, ...position, updated_at: now };
  const table = () => supabase.from('group_item_progress');
  const upsert = table().upsert(row, { onConflict: 'group_item_id,user_id' });
  const saved = await writeOrConfirm(
    () => dataOf(upsert.select().single()),
    async () =>
      ifPatched(await dataOf(table().select().match(key).maybeSingle()), { watched, ...position }),
  );
  const type = watched ? 'progress_watched' : 'progress_unwatched';
  if (isSameUser()) void announceQuietly(groupId, type, itemId, position);
  return saved;
}

export function getItemProgress(groupId: string, itemId: string): Promise<GroupItemProgress[]> {
  const item = { group_id: groupId, group_item_id: itemId };
  return dataOf(supabase.from('group_item_progress').select().match(item));
}

/** The active members' feedback on a title and its episodes, latest first. For members only. */
export async function listGroupItemFeedback(
  groupId: string,
  itemId: string,
): Promise<GroupItemFeedback[]> {
  const item = { p_group_id: groupId, p_group_item_id: itemId };
  const rows = await dataOf(supabase.rpc('together_list_item_feedback', item));
  return (rows ?? []) as GroupItemFeedback[];
}

export function announceGroupItemFeedback(
  groupId: string,
  itemId: string,
  metadata: ActivityMetadata = {},
): Promise<void> {
  return announce(groupId, 'item_feedback', itemId, metadata);
}

import { supabase } from '@/core/backend/supabase';
import { hasRow } from '@/core/writing/writeOrConfirm';

import { PROFILE_COLUMNS, type GroupMember, type GroupMembership } from './groupRecords';
import { currentUserId, dataOf, requireMemberId, sendOrConfirm } from './groupRequests';
import { isOfficialGroup } from './groupRules';

/** Active members and join requests, oldest first. */
export function getGroupMembers(groupId: string, { limit = 40 } = {}): Promise<GroupMember[]> {
  return dataOf(
    supabase
      .from('group_members')
      .select(`*, profile:profiles(${PROFILE_COLUMNS})`)
      .eq('group_id', groupId)
      .in('status', ['active', 'pending'])
      .order('joined_at')
      .limit(limit),
  );
}

/** Null for a visitor, except an admin in an official group. */
export async function getMyMembership(groupId: string): Promise<GroupMembership | null> {
  const userId = await currentUserId();
  if (!userId) return null;
  const key = { group_id: groupId, user_id: userId };
  const [row, profile] = await Promise.all([
    dataOf(supabase.from('group_members').select().match(key).maybeSingle()),
    dataOf(supabase.from('profiles').select('is_admin').eq('id', userId).maybeSingle()),
  ]);
  const isAdmin = profile?.is_admin === true;
  if (row) return { ...row, is_admin: isAdmin };
  if (!isAdmin) return null;

  const groups = supabase.from('groups').select('ownership_type').eq('id', groupId);
  const group = await dataOf(groups.is('deleted_at', null).maybeSingle());
  if (!isOfficialGroup(group)) return null;
  return { ...key, role: 'admin', status: 'active', is_admin: true, virtual_vondrel_admin: true };
}

/** Whether a member's row is stored. Throws when it cannot be read. */
function hasMember(group_id: string, user_id: string, row: { status?: 'active' } = {}) {
  return hasRow(
    supabase
      .from('group_members')
      .select('id')
      .match({ group_id, user_id, ...row }),
  );
}

export async function joinGroup(groupId: string): Promise<void> {
  await sendOrConfirm(supabase.rpc('together_join_group', { p_group_id: groupId }), async () =>
    hasMember(groupId, await requireMemberId(), { status: 'active' }),
  );
}

export async function requestJoinGroup(groupId: string): Promise<void> {
  await sendOrConfirm(supabase.rpc('together_request_join', { p_group_id: groupId }), async () =>
    hasMember(groupId, await requireMemberId()),
  );
}

export async function approveMember(groupId: string, userId: string): Promise<void> {
  await sendOrConfirm(
    supabase.rpc('together_approve_member', { p_group_id: groupId, p_user_id: userId }),
    () => hasMember(groupId, userId, { status: 'active' }),
  );
}

export async function leaveGroup(groupId: string): Promise<void> {
  await sendOrConfirm(
    supabase.rpc('together_leave_group', { p_group_id: groupId }),
    async () => !(await hasMember(groupId, await requireMemberId())),
  );
}

/**
 * Also declines a join request. Does nothing when the member's status is no longer the one that the page shows,
 * as when another manager has approved the request.
 */
export async function removeGroupMember(
  groupId: string,
  userId: string,
  status: string,
): Promise<void> {
  const member = { p_group_id: groupId, p_user_id: userId, p_status: status };
  await sendOrConfirm(
    supabase.rpc('together_remove_member', member),
    async () => !(await hasMember(groupId, userId)),
  );
}

import { supabase } from '@/core/supabase';

import { PROFILE_COLUMNS, type GroupMember, type GroupMembership } from './groupRecords';
import { currentUserId, dataOf } from './groupRequests';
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

/** Never throws: a failed read counts as no row. */
export async function getMyMembership(groupId: string): Promise<GroupMembership | null> {
  const userId = await currentUserId();
  if (!userId) return null;
  const key = { group_id: groupId, user_id: userId };
  const [{ data: row }, { data: profile }] = await Promise.all([
    supabase.from('group_members').select().match(key).maybeSingle(),
    supabase.from('profiles').select('is_admin').eq('id', userId).maybeSingle(),
  ]);
  const isAdmin = profile?.is_admin === true;
  if (row) return { ...row, is_admin: isAdmin };
  if (!isAdmin) return null;

  const { data: group } = await supabase
    .from('groups')
    .select('ownership_type')
    .eq('id', groupId)
    .is('deleted_at', null)
    .maybeSingle();
  if (!isOfficialGroup(group)) return null;
  return { ...key, role: 'admin', status: 'active', is_admin: true, virtual_vondrel_admin: true };
}

export async function joinGroup(groupId: string): Promise<void> {
  await dataOf(supabase.rpc('together_join_group', { p_group_id: groupId }));
}

export async function requestJoinGroup(groupId: string): Promise<void> {
  await dataOf(supabase.rpc('together_request_join', { p_group_id: groupId }));
}

export async function approveMember(groupId: string, userId: string): Promise<void> {
  await dataOf(supabase.rpc('together_approve_member', { p_group_id: groupId, p_user_id: userId }));
}

export async function leaveGroup(groupId: string): Promise<void> {
  await dataOf(supabase.rpc('together_leave_group', { p_group_id: groupId }));
}

/** Also declines a join request. */
export async function removeGroupMember(groupId: string, userId: string): Promise<void> {
  await dataOf(supabase.rpc('together_remove_member', { p_group_id: groupId, p_user_id: userId }));
}

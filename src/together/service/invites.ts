import { supabase } from '@/core/backend/supabase';
import { settings } from '@/core/settings';
import { repeatIfLost, writeOrConfirm } from '@/core/writing/writeOrConfirm';

import type { GroupRecord, MemberProfile } from './groupRecords';
import { dataOf } from './groupRequests';

export type GroupInvite = { invite_code: string };

export type InvitePreview = {
  group: Pick<
    GroupRecord,
    | 'id'
    | 'name'
    | 'avatar_url'
    | 'description'
    | 'purpose'
    | 'join_approval_required'
    | 'visibility'
  > | null;
  membership: { status: string } | null;
  inviter: Omit<MemberProfile, 'id'> | null;
};

/** An invite without a use limit or an expiry. */
export async function createInvite(groupId: string): Promise<GroupInvite> {
  // The backend returns the member's earlier invite.
  const invite = await repeatIfLost(() =>
    dataOf(supabase.rpc('together_create_invite', { p_group_id: groupId })),
  );
  return invite as GroupInvite;
}

export async function previewInvite(code: string): Promise<InvitePreview> {
  const request = supabase.rpc('together_preview_invite', { p_code: code.trim() });
  return (await dataOf(request)) as InvitePreview;
}

export async function joinWithInvite(code: string): Promise<{ group_id: string }> {
  const request = supabase.rpc('together_join_with_invite', { p_code: code.trim() });
  return writeOrConfirm(
    async () => (await dataOf(request)) as { group_id: string },
    async () => {
      const { group, membership } = await previewInvite(code);
      return membership?.status === 'active' && group && { group_id: group.id };
    },
  );
}

export function inviteUrl(code: string): string {
  return `${settings.productWebOrigin}/join/${code}`;
}

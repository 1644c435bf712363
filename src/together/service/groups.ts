import { queryInChunks } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { clamp } from '@/core/values/clamp';
import { createOwnWrites } from '@/core/writing/ownWrites';
import { ifPatched, writeOrConfirm } from '@/core/writing/writeOrConfirm';

import {
  GROUP_LIST_COLUMNS,
  lastActivityOf,
  PROFILE_COLUMNS,
  type GroupItem,
  type GroupMember,
  type GroupRecord,
  type ListedGroup,
  type MemberProfile,
} from './groupRecords';
import { currentUserId, dataOf, sendOrConfirm, throwRpcError } from './groupRequests';

export type GroupCard = ListedGroup & {
  currentlyWatching: Pick<
    GroupItem,
    'id' | 'group_id' | 'title' | 'poster_path' | 'tmdb_id' | 'media_type' | 'status'
  > | null;
  /** The first members to join. */
  memberAvatars: (Partial<MemberProfile> & { id: string })[];
  watchProgress: { watchedCount: number; memberCount: number; percent: number } | null;
  /** Only on the user's own groups. */
  membership?: Pick<GroupMember, 'group_id' | 'role' | 'status' | 'joined_at'>;
};

const SETTINGS = [
  'name',
  'description',
  'avatar_url',
  'backdrop_path',
  'category',
  'purpose',
  'member_limit',
  'join_approval_required',
  'spoiler_protection_enabled',
  'media_scope',
  'who_can_create_polls',
] as const;

export type GroupSettings = Partial<Pick<GroupRecord, (typeof SETTINGS)[number]>>;

const AVATARS_PER_CARD = 4;

export function createGroup({
  name,
  mediaScope = 'both',
  visibility = 'private',
  description,
}: {
  name: string;
  mediaScope?: string;
  visibility?: string;
  description?: string | null;
}): Promise<GroupRecord> {
  return dataOf(
    supabase.rpc('together_create_group', {
      p_name: name,
      p_media_scope: mediaScope,
      p_visibility: visibility,
      p_description: description ?? undefined,
    }),
  );
}

/** By group. */
const savedSettings = createOwnWrites<string, GroupSettings>();

/** Saves the settings that are given; null clears one. */
export function updateGroup(groupId: string, settings: GroupSettings): Promise<GroupRecord> {
  const given: GroupSettings = Object.fromEntries(
    SETTINGS.filter((key) => settings[key] !== undefined).map((key) => [key, settings[key]]),
  );
  const patch = { ...given, updated_at: new Date().toISOString() };
  const update = supabase.from('groups').update(patch).eq('id', groupId).select().single();
  const underWay = savedSettings.startRead()().get(groupId);
  return savedSettings.send(groupId, { value: { ...underWay, ...given }, stored: {} }, () =>
    writeOrConfirm(
      () => dataOf(update),
      async () => ifPatched(await readStoredGroup(groupId), given),
    ),
  );
}

export async function deleteGroup(groupId: string): Promise<void> {
  await sendOrConfirm(
    supabase.rpc('together_delete_group', { p_group_id: groupId }),
    async () => !(await readStoredGroup(groupId)),
  );
}

function readStoredGroup(groupId: string): Promise<GroupRecord | null> {
  return dataOf(supabase.from('groups').select().eq('id', groupId).maybeSingle());
}

/** Includes settings that are still being saved: the form would otherwise save the old ones again. */
export async function getGroup(groupId: string): Promise<GroupRecord | null> {
  const missingSettings = savedSettings.startRead();
  const group = await readStoredGroup(groupId);
  return group && { ...group, ...missingSettings().get(groupId) };
}

/** The groups in which the user is active, archived ones too, latest activity first. */
export async function getMyGroups(): Promise<GroupCard[]> {
  const userId = await currentUserId();
  if (!userId) return [];
  const rows = await dataOf(
    supabase
      .from('group_members')
      .select(`group_id, role, status, joined_at, group:groups(${GROUP_LIST_COLUMNS})`)
      .match({ user_id: userId, status: 'active' }),
  );
  // The row rules hide a deleted group, so its membership comes without one.
  const groups = rows.flatMap(({ group, ...membership }) =>
    group ? [{ ...group, membership }] : [],
  );
  groups.sort((a, b) => lastActivityOf(b) - lastActivityOf(a));
  return attachGroupCards(groups).catch(throwRpcError);
}

const LIVE_AND_PUBLIC = { visibility: 'public', status: 'active' };

export function getDiscoverGroups({ limit = 24, offset = 0 } = {}): Promise<ListedGroup[]> {
  return dataOf(
    supabase
      .from('groups')
      .select(GROUP_LIST_COLUMNS)
      .match({ ...LIVE_AND_PUBLIC, discoverable: true, is_archived: false })
      .is('deleted_at', null)
      .order('ownership_type')
      .order('member_count', { ascending: false })
      .range(offset, offset + limit - 1),
  );
}

export function getFeaturedVondrelGroups(): Promise<ListedGroup[]> {
  return dataOf(
    supabase
      .from('groups')
      .select(GROUP_LIST_COLUMNS)
      .match({ ...LIVE_AND_PUBLIC, ownership_type: 'vondrel' })
      .is('deleted_at', null)
      .order('created_at'),
  );
}

/** Public groups whose name contains the text. */
export async function findSimilarPublicGroups(name: string, { limit = 5 } = {}) {
  const text = name.trim();
  if (text.length < 2) return [];
  return dataOf(supabase.rpc('search_public_groups', { p_query: text, p_limit: limit }));
}

/** Adds what a card shows, in three reads however many groups there are. */
async function attachGroupCards<Group extends ListedGroup>(
  groups: Group[],
): Promise<(Group & GroupCard)[]> {
  const groupIds = groups.map((group) => group.id);
  const [items, members] = await Promise.all([
    queryInChunks(groupIds, (ids) =>
      supabase
        .from('group_items')
        .select('id, group_id, title, poster_path, tmdb_id, media_type, status')
        .in('group_id', ids)
        .eq('status', 'currently_watching'),
    ),
    queryInChunks(groupIds, (ids) =>
      supabase
        .from('group_members')
        .select(`group_id, user_id, profile:profiles(${PROFILE_COLUMNS})`)
        .in('group_id', ids)
        .eq('status', 'active')
        .order('joined_at')
        .limit(clamp(6 * groups.length, 24, 120)),
    ),
  ]);
  const watched = await queryInChunks(
    items.map((item) => item.id),
    (ids) =>
      supabase
        .from('group_item_progress')
        .select('group_item_id')
        .in('group_item_id', ids)
        .eq('watched', true),
  );

  return groups.map((group) => {
    const current = items.find((item) => item.group_id === group.id) ?? null;
    const watchedCount = watched.filter((row) => row.group_item_id === current?.id).length;
    const memberCount = group.member_count;
    const percent = memberCount ? Math.round((watchedCount * 100) / memberCount) : 0;
    return {
      ...group,
      currentlyWatching: current,
      memberAvatars: members
        .filter((member) => member.group_id === group.id)
        .slice(0, AVATARS_PER_CARD)
        .map((member) => member.profile ?? { id: member.user_id }),
      watchProgress: current && { watchedCount, memberCount, percent },
    };
  });
}

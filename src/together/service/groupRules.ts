import { isLikelyAnime, type TitleOrigin } from '@/catalog/titleKind';

import type { GroupMember, GroupMembership, GroupRecord, MediaScope } from './groupRecords';

// These rules decide what the screens offer; the backend enforces its own on every write.

type Maybe<Value> = Partial<Value> | null | undefined;
type Group = Maybe<GroupRecord>;
type Membership = Maybe<GroupMembership>;
type Title = TitleOrigin & { media_type?: string | null };

export type GroupSearchMode = MediaScope | 'anime';

export function isOfficialGroup(group: Group): boolean {
  return group?.ownership_type === 'vondrel';
}

export function isActiveMember(membership: Membership): boolean {
  return membership?.status === 'active';
}

export function isVirtualVondrelAdmin(membership: Membership): boolean {
  return membership?.virtual_vondrel_admin === true;
}

const isAdminOfOfficial = (group: Group, membership: Membership) =>
  isOfficialGroup(group) && membership?.is_admin === true;

export function canManageGroup(group: Group, membership: Membership): boolean {
  if (!group) return false;
  if (isAdminOfOfficial(group, membership)) return true;
  return isActiveMember(membership) && ['owner', 'admin'].includes(membership?.role ?? '');
}

export function canCreatePoll(group: Group, membership: Membership): boolean {
  if (!group || !membership || !isActiveMember(membership)) return false;
  return (
    group.who_can_create_polls === 'all_members' ||
    membership.role === 'owner' ||
    (Boolean(group.owner_id) && group.owner_id === membership.user_id) ||
    (isOfficialGroup(group) && canManageGroup(group, membership))
  );
}

export function canShareInvite(group: Group, membership: Membership): boolean {
  if (!isActiveMember(membership)) return false;
  return group?.visibility === 'public' || canManageGroup(group, membership);
}

export function canRemoveGroupMember(
  group: Group,
  viewer: Membership,
  member: Maybe<GroupMember>,
): boolean {
  if (!group || !viewer || !member || member.role === 'owner') return false;
  if (member.user_id && member.user_id === viewer.user_id) return false;
  return isAdminOfOfficial(group, viewer) || (isActiveMember(viewer) && viewer.role === 'owner');
}

export function isAnimeGroup(group: Group): boolean {
  return group?.category?.trim().toLowerCase() === 'anime';
}

export function groupSearchMode(group: Group): GroupSearchMode {
  if (isAnimeGroup(group)) return 'anime';
  const scope = group?.media_scope;
  return scope === 'movies' || scope === 'tv' ? scope : 'both';
}

export function titleFitsGroup(group: Group, title: Title | null | undefined): boolean {
  if (!title) return false;
  const mode = groupSearchMode(group);
  if (mode === 'anime') return isLikelyAnime(title);
  return mode === 'both' || mode === (title.media_type === 'tv' ? 'tv' : 'movies');
}

export function filterTitlesForGroup<Hit extends Title>(
  group: Group,
  titles: Hit[] | null | undefined,
): Hit[] {
  return (titles ?? []).filter((title) => titleFitsGroup(group, title));
}

const MISMATCH_MESSAGES = {
  anime: 'This group is Anime only.',
  movies: 'This group is Movies only.',
  tv: 'This group is TV Shows only.',
  both: 'This title isn’t allowed in this group.',
};

export function groupTitleMismatchMessage(group: Group): string {
  return MISMATCH_MESSAGES[groupSearchMode(group)];
}

/** 999, 1k, 1.3k. */
export function formatMemberCount(count: unknown): string {
  const value = Number(count) || 0;
  return value < 1000 ? String(value) : `${Math.round(value / 100) / 10}k`;
}

export function mediaScopeLabel(scope: string | null | undefined): string {
  if (scope === 'movies') return 'Movies';
  return scope === 'tv' ? 'TV Shows' : 'Movies & TV';
}

export function ownershipBadge(group: Group): string {
  return isOfficialGroup(group) ? 'By Vondrel' : 'By Users';
}

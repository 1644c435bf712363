import type { GroupSnapshot } from '@/together/service/caches';
import type { GroupItem, GroupItemStatus } from '@/together/service/groupRecords';
import {
  isActiveMember,
  isVirtualVondrelAdmin,
  canManageGroup,
  canCreatePoll,
  canShareInvite,
} from '@/together/service/groupRules';
import type { GroupItemProgress } from '@/together/service/itemProgress';

export const ACTIVITY_PAGE = 10;

/** A part that could not be read yet is undefined. */
export type GroupState = Partial<GroupSnapshot> &
  Pick<GroupSnapshot, 'group'> & {
    /** Unset until a second page was read. */
    hasMoreActivity?: boolean;
    /** The item whose progress was read from the backend; unset while the page shows its cache. */
    progressItemId?: string | null;
  };

/** The progress is read with the items. */
const PARTS = ['membership', 'members', 'items', 'poll', 'watchNight', 'activity'] as const;

export const missingPartsOf = (state: GroupState) =>
  PARTS.filter((part) => state[part] === undefined);

export type GroupView = ReturnType<typeof groupViewOf>;

export function currentItemOf(items: GroupItem[] = []): GroupItem | undefined {
  return items.find((item) => item.status === 'currently_watching');
}

/** The page's state with everything that follows from it. */
export function groupViewOf(state: GroupState) {
  const { group, membership, members = [], items = [], progress = [], activity = [] } = state;
  const withStatus = (status: GroupItemStatus) => items.filter((item) => item.status === status);
  const viewerId = membership?.user_id;
  const currentItem = currentItemOf(items);
  const upNextItems = withStatus('candidate');
  const activeMembers = members.filter((member) => member.status === 'active');
  const progressByUser = new Map(progress.map((row) => [row.user_id, row]));
  const isWatched = !!viewerId && !!progressByUser.get(viewerId)?.watched;
  const watchedCount = progress.filter((row) => row.watched).length;
  const isActive = isActiveMember(membership);
  const suggestedItems = withStatus('suggested');
  const { poll } = state;
  const activePoll = poll?.status === 'active' ? poll : null;
  const itemIdsInUse = [
    state.watchNight?.group_item_id,
    ...(activePoll?.options.map((option) => option.group_item_id) ?? []),
  ];
  const memberTotal = activeMembers.length || group.member_count || 0;
  return {
    ...state,
    items,
    activity,
    missingParts: missingPartsOf(state),
    viewerId,
    isActiveMember: isActive,
    /** Known not to be an active member. */
    isOutsider: membership !== undefined && !isActive,
    isOwner: isActive && membership?.role === 'owner',
    isVirtualAdmin: isVirtualVondrelAdmin(membership),
    canManage: canManageGroup(group, membership),
    canPoll: canCreatePoll(group, membership) && poll !== undefined && !activePoll,
    canInvite: canShareInvite(group, membership),
    currentItem,
    upNextItems,
    suggestedItems,
    /** The viewer's own picks, without those that a poll or a watch night uses. */
    removablePicks: suggestedItems.filter(
      (item) => isActive && item.added_by === viewerId && !itemIdsInUse.includes(item.id),
    ),
    completedItems: withStatus('completed'),
    watchNightItem: currentItem ?? upNextItems[0],
    activeMembers,
    pendingMembers: members.filter((member) => member.status === 'pending'),
    progressByUser,
    isWatched,
    watchedCount,
    memberTotal,
    watchedPercent: memberTotal ? Math.round((watchedCount / memberTotal) * 100) : 0,
    spoilerProtection: group.spoiler_protection_enabled !== false,
    watchedItemIds: new Set(currentItem && isWatched ? [currentItem.id] : []),
    hasMoreActivity: state.hasMoreActivity ?? activity.length >= ACTIVITY_PAGE,
  };
}

/** The items after a move. The progress belongs to the current title, and goes when that changes. */
export function afterMove(state: Pick<GroupState, 'items' | 'progress'>, items: GroupItem[]) {
  const isSameTitle = currentItemOf(items)?.id === currentItemOf(state.items)?.id;
  return isSameTitle ? { items } : { items, progress: [] };
}

export type OwnProgress = Pick<GroupItemProgress, 'watched'> & Partial<GroupItemProgress>;

/** The members' progress on the current title, with the viewer's row changed. */
export function withOwnProgress(
  state: GroupState,
  changes: OwnProgress,
  now = new Date(),
): GroupItemProgress[] {
  const { progress = [], membership, group } = state;
  const item = currentItemOf(state.items);
  if (!membership || !item) return progress;
  const old = progress.find((row) => row.user_id === membership.user_id);
  const own = {
    season_number: null,
    episode_number: null,
    ...old,
    ...changes,
    group_id: group.id,
    group_item_id: item.id,
    user_id: membership.user_id,
    watched_at: changes.watched ? now.toISOString() : null,
    updated_at: now.toISOString(),
  };
  return [...progress.filter((row) => row !== old), own];
}

import { onUserChange } from '@/core/account/userChange';
import { getEpoch } from '@/core/loading/epochs';
import { isExpired, MINUTE_MS } from '@/core/values/calendarDay';

import type { GroupActivityEntry } from './activity';
import type {
  GroupItem,
  GroupMember,
  GroupMembership,
  GroupRecord,
  ListedGroup,
} from './groupRecords';
import type { GroupCard } from './groups';
import type { GroupItemProgress } from './itemProgress';
import type { PollDetail } from './pollRules';
import type { WatchNightDetail } from './watchNightRules';

export type TogetherHomeCache = {
  /** A group that was just joined has no card fields yet. */
  myGroups: (ListedGroup & Partial<GroupCard>)[];
  featured: ListedGroup[];
  popular: ListedGroup[];
  savedAt: number;
};

export type TogetherHomeMode = 'mine' | 'discover';

/** Everything that a group's page shows. */
export type GroupSnapshot = {
  group: GroupRecord;
  membership: GroupMembership | null;
  members: GroupMember[];
  items: GroupItem[];
  poll: PollDetail | null;
  watchNight: WatchNightDetail | null;
  activity: GroupActivityEntry[];
  progress: GroupItemProgress[];
};

let home: TogetherHomeCache | null = null;
/** The epoch "groups" at which the cached lists were read. */
let homeEpoch = 0;
let homeMode: TogetherHomeMode = 'mine';
const details = new Map<string, GroupSnapshot>();

onUserChange(() => {
  home = null;
  homeMode = 'mine';
  details.clear();
});

export function getTogetherHomeCache(): TogetherHomeCache | null {
  return home;
}

export function setTogetherHomeCache(
  value?: (Omit<TogetherHomeCache, 'savedAt'> & { savedAt?: number }) | null,
  epoch = homeEpoch,
): void {
  home = value ? { ...value, savedAt: value.savedAt || Date.now() } : null;
  homeEpoch = epoch;
}

/** Any write to a group makes the cache stale. */
export function isTogetherHomeCacheFresh(maxAgeMs = 5 * MINUTE_MS): boolean {
  return home !== null && homeEpoch === getEpoch('groups') && !isExpired(home.savedAt, maxAgeMs);
}

export function getTogetherHomeMode(): TogetherHomeMode {
  return homeMode;
}

export function setTogetherHomeMode(mode: string): void {
  homeMode = mode === 'discover' ? 'discover' : 'mine';
}

/** Puts a group first among the user's cached groups, until the next visit reads its card. */
export function rememberJoinedGroupOnHome(group: ListedGroup): void {
  const { myGroups = [], featured = [], popular = [] } = home ?? {};
  const joined = { ...group, status: 'active', is_archived: false };
  const others = myGroups.filter(({ id }) => id !== group.id);
  setTogetherHomeCache({ myGroups: [joined, ...others], featured, popular });
}

export function getGroupDetailCache(groupId: string): GroupSnapshot | null {
  return details.get(groupId) ?? null;
}

/** A snapshot without a group is not stored. */
export function setGroupDetailCache(
  groupId: string,
  { group, ...parts }: Partial<Omit<GroupSnapshot, 'group'>> & { group?: GroupRecord | null },
): void {
  if (!group) return;
  const { membership = null, poll = null, watchNight = null } = parts;
  const { members = [], items = [], activity = [], progress = [] } = parts;
  details.set(groupId, { group, membership, members, items, poll, watchNight, activity, progress });
}

/** Without an id, drops every entry. */
export function invalidateGroupDetailCache(groupId?: string): void {
  if (groupId) details.delete(groupId);
  else details.clear();
}

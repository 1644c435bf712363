import { getCurrentUserId, getLocalUserId } from '@/core/account/currentUser';
import { queryInChunks } from '@/core/backend/bulkReads';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { supabase } from '@/core/backend/supabase';
import { literalPattern } from '@/core/backend/textSearch';
import { createOwnWrites } from '@/core/writing/ownWrites';
import { hasRow, writeOrConfirm } from '@/core/writing/writeOrConfirm';

// Everything here throws the backend's errors.

export type FollowKind = 'followers' | 'following';

export type FollowListEntry = {
  id: string;
  username: string;
  displayName: string;
  avatarUrl: string | null;
  followedAt: string | null;
  isSelf: boolean;
  viewerIsFollowing: boolean;
};

type FollowCounts = Record<FollowKind, number>;

type FollowListRow = {
  id?: string;
  username?: string | null;
  display_name?: string | null;
  avatar_url?: string | null;
  followed_at?: string;
  is_self?: boolean;
  viewer_is_following?: boolean;
};

const USER_ID = /^[0-9a-f]{8}-[0-9a-f]{4}-[1-5][0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}$/i;

function isUserId(value: unknown): value is string {
  return typeof value === 'string' && USER_ID.test(value);
}

async function requireViewer(): Promise<string> {
  const viewerId = await getCurrentUserId();
  if (!viewerId) throw new Error('Not signed in');
  return viewerId;
}

/** Whom the viewer has just followed or unfollowed, by id. */
const follows = createOwnWrites<string, boolean>();

export const onFollowChange = follows.subscribe;

/** Call before a read. The returned function corrects what its response says about a member. */
export function startFollowRead() {
  const missingFollows = follows.startRead();
  return (userId: string, isFollowed: boolean) => missingFollows().get(userId) ?? isFollowed;
}

/** Those of the given members whom the viewer follows; nobody when signed out. */
export async function getFollowingUserIds(userIds: readonly unknown[] = []): Promise<Set<string>> {
  const viewerId = await getLocalUserId();
  if (!viewerId) return new Set();
  const others = [...new Set(userIds.filter(isUserId))].filter((id) => id !== viewerId);
  const isFollowed = startFollowRead();
  const rows = await queryInChunks(others, (part) =>
    supabase
      .from('follows')
      .select('following_id')
      .eq('follower_id', viewerId)
      .in('following_id', part),
  );
  const stored = new Set(rows.map((row) => row.following_id));
  return new Set(others.filter((id) => isFollowed(id, stored.has(id))));
}

async function writeFollow(userId: string, following: boolean): Promise<void> {
  const viewerId = await requireViewer();
  if (userId.toLowerCase() === viewerId) throw new Error("You can't follow yourself");
  const table = () => supabase.from('follows');
  const pair = { follower_id: viewerId, following_id: userId };
  await writeOrConfirm(
    () => (following ? table().insert(pair) : table().delete().match(pair)).throwOnError(),
    async () => (await hasRow(table().select('id').match(pair))) === following,
  ).catch((error) => {
    if (!isDuplicate(error)) throw error;
  });
}

/** Shows at once wherever `useFollowChanges` listens. Repeating it succeeds and changes nothing. */
export async function setFollowing(userId: unknown, following: boolean): Promise<void> {
  if (!isUserId(userId)) throw new Error('Invalid user id');
  const change = { value: following, stored: !following };
  await follows.send(userId, change, () => writeFollow(userId, following));
}

export const followUser = (userId: unknown) => setFollowing(userId, true);
/** No screen calls this. @public */
export const unfollowUser = (userId: unknown) => setFollowing(userId, false);

export async function listProfileFollows(
  username: string,
  kind: FollowKind,
  { limit = 100 } = {},
): Promise<{ people: FollowListEntry[]; private: boolean }> {
  const name = username.trim();
  if (!name) return { people: [], private: false };
  const isFollowed = startFollowRead();
  const { data } = await supabase
    .rpc('list_profile_follows', { p_username: name, p_kind: kind, p_limit: limit })
    .throwOnError();
  const page = (Array.isArray(data) ? { items: data } : data) as {
    items?: FollowListRow[];
    private?: boolean;
  } | null;
  const people = (Array.isArray(page?.items) ? page.items : []).flatMap((row) =>
    row.id && row.username
      ? {
          id: row.id,
          username: row.username,
          displayName: row.display_name || row.username,
          avatarUrl: row.avatar_url || null,
          followedAt: row.followed_at ?? null,
          isSelf: !!row.is_self,
          viewerIsFollowing: isFollowed(row.id, !!row.viewer_is_following),
        }
      : [],
  );
  return { people, private: !!page?.private };
}

/** No screen calls this. @public */
export async function isFollowingUser(userId: unknown): Promise<boolean> {
  if (!isUserId(userId)) return false;
  await requireViewer();
  return (await getFollowingUserIds([userId])).size > 0;
}

/** No screen calls this. @public */
export async function getFollowCounts(userId: unknown): Promise<FollowCounts> {
  if (!isUserId(userId)) return { followers: 0, following: 0 };
  const countBy = (column: 'following_id' | 'follower_id') =>
    supabase
      .from('follows')
      .select('id', { count: 'exact', head: true })
      .eq(column, userId)
      .throwOnError();
  const [followers, following] = await Promise.all([
    countBy('following_id'),
    countBy('follower_id'),
  ]);
  return { followers: followers.count ?? 0, following: following.count ?? 0 };
}

/** No screen calls this. @public */
export async function getFollowListPrivacy(username: string) {
  const name = username.trim();
  if (!name) return { showFollowers: true, showFollowing: true };
  const { data } = await supabase
    .from('profiles')
    .select('show_followers, show_following')
    .ilike('username', literalPattern(name))
    .maybeSingle()
    .throwOnError();
  return {
    showFollowers: data?.show_followers !== false,
    showFollowing: data?.show_following !== false,
  };
}

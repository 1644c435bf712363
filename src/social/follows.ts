import { queryInChunks } from '@/core/bulkReads';
import { getCurrentUserId, getLocalUserId } from '@/core/currentUser';
import { supabase } from '@/core/supabase';

const UUID = /^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$/i;

async function followOf(userId: string) {
  if (!UUID.test(userId)) throw new Error('Invalid user id');
  const myId = await getCurrentUserId();
  if (!myId) throw new Error('Not signed in');
  return { follower_id: myId, following_id: userId };
}

/** An existing follow counts as success. */
export async function followUser(userId: string): Promise<void> {
  const follow = await followOf(userId);
  if (follow.follower_id === userId) throw new Error("You can't follow yourself");
  const { error } = await supabase.from('follows').insert(follow);
  if (error && error.code !== '23505') throw new Error(error.message);
}

export async function unfollowUser(userId: string): Promise<void> {
  const follow = await followOf(userId);
  await supabase.from('follows').delete().match(follow).throwOnError();
}

/** Those of the users whom the signed-in user follows. */
export async function getFollowingUserIds(userIds: string[]): Promise<Set<string>> {
  const myId = await getLocalUserId();
  if (!myId) return new Set();
  const ids = [...new Set(userIds)].filter((id) => UUID.test(id) && id !== myId);
  const rows = await queryInChunks(ids, (part) =>
    supabase
      .from('follows')
      .select('following_id')
      .eq('follower_id', myId)
      .in('following_id', part),
  );
  return new Set(rows.map((row) => row.following_id));
}

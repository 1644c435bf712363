import { useFocusLoad } from '@/core/loading/useFocusLoad';

import { getFollowingUserIds } from './follows';
import { useFollowChanges } from './useFollowChanges';

/** Whether the viewer follows each member, by id; undefined until it was read. */
export type FollowStates = ReadonlyMap<string, boolean>;

/** Read at each focus, and changed at each follow. */
export function useFollowStates(userIds: string[]): FollowStates {
  const ids = [...new Set(userIds)].sort();
  const states = useFocusLoad(
    async (): Promise<FollowStates> => {
      const followed = await getFollowingUserIds(ids);
      return new Map(ids.map((id) => [id, followed.has(id)]));
    },
    {
      tag: '[follows] follow states failed:',
      key: ids,
      initial: new Map() as FollowStates,
      keepPrevious: true,
    },
  );
  useFollowChanges((userId, isFollowed) =>
    states.setData((shown) => new Map(shown).set(userId, isFollowed)),
  );
  return states.data;
}

import { useFocusLoad } from '@/core/loading/useFocusLoad';

import { getFollowingUserIds } from './follows';
import { useFollowChanges } from './useFollowChanges';

/** Those of the given members whom the viewer follows; read at each focus, and changed at each follow. */
export function useFollowedIds(userIds: string[]): Set<string> {
  const ids = [...new Set(userIds)].sort();
  const followed = useFocusLoad(() => getFollowingUserIds(ids), {
    tag: '[follows] follow states failed:',
    key: ids,
    initial: new Set<string>(),
    keepPrevious: true,
  });
  useFollowChanges((userId, isFollowed) =>
    followed.setData((shown) => {
      const changed = new Set(shown);
      if (isFollowed) changed.add(userId);
      else changed.delete(userId);
      return changed;
    }),
  );
  return followed.data;
}

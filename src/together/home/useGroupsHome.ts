import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { captureUser } from '@/core/account/userChange';
import { getEpoch } from '@/core/loading/epochs';
import type { LoadContext } from '@/core/loading/loader';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import {
  type TogetherHomeCache,
  getTogetherHomeCache,
  getTogetherHomeMode,
  isTogetherHomeCacheFresh,
  setTogetherHomeCache,
  setTogetherHomeMode,
  rememberJoinedGroupOnHome,
} from '@/together/service/caches';
import type { ListedGroup } from '@/together/service/groupRecords';
import { isOfficialGroup } from '@/together/service/groupRules';
import {
  getMyGroups,
  getFeaturedVondrelGroups,
  getDiscoverGroups,
} from '@/together/service/groups';
import { requestJoinGroup, joinGroup } from '@/together/service/members';

/** A list that was never read is undefined. */
export type GroupLists = Partial<Pick<TogetherHomeCache, 'myGroups' | 'featured' | 'popular'>>;

async function loadHome({ readParts, isRefresh }: LoadContext): Promise<GroupLists> {
  if (!isRefresh && isTogetherHomeCacheFresh()) return getTogetherHomeCache()!;
  const isSameUser = captureUser();
  const epoch = getEpoch('groups');
  const reads = {
    myGroups: getMyGroups(),
    featured: getFeaturedVondrelGroups(),
    popular: getDiscoverGroups({ limit: 24 }).then((groups) =>
      groups.filter((group) => !isOfficialGroup(group)),
    ),
  };
  const lists = await readParts(reads);
  // Only a whole home: the next visit asks for a list that failed.
  await Promise.all([reads.myGroups, reads.featured, reads.popular]).then(
    ([myGroups, featured, popular]) =>
      isSameUser() && setTogetherHomeCache({ myGroups, featured, popular }, epoch),
    () => {},
  );
  return lists;
}

/** The viewer's groups and the public ones, from the cache while it is fresh. */
export function useGroupsHome() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [mode, setMode] = useState(getTogetherHomeMode);
  const load = useFocusLoad(
    (context) => {
      setMode(getTogetherHomeMode());
      return loadHome(context);
    },
    {
      tag: '[together] load failed:',
      initial: (getTogetherHomeCache() ?? {}) as GroupLists,
      // The cache decides whether to read.
      gate: { ttlMs: 0, domains: ['groups'] },
      followsWrites: true,
    },
  );

  function openDiscoverGroup(groupId: string) {
    setTogetherHomeMode('discover');
    navigation.navigate('GroupDetail', { groupId });
  }
  const join = useAction(
    async (group: ListedGroup) => {
      if (group.join_approval_required) return void (await requestJoinGroup(group.id));
      const isSameUser = captureUser();
      await joinGroup(group.id);
      // Without a cache this one group would pass for all the lists.
      if (!isSameUser() || !getTogetherHomeCache()) return;
      rememberJoinedGroupOnHome(group);
      load.setData(getTogetherHomeCache()!);
    },
    {
      tag: '[together] join failed:',
      keyOf: (group) => group.id,
      onSuccess: (_result, group) => navigation.isFocused() && openDiscoverGroup(group.id),
      onError: (message) => showDialog(t('together.errors.joinFailed'), message),
    },
  );

  function chooseMode(next: typeof mode) {
    setMode(next);
    setTogetherHomeMode(next);
  }
  return { load, mode, chooseMode, join, openDiscoverGroup };
}

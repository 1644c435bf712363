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

type Lists = Pick<TogetherHomeCache, 'myGroups' | 'featured' | 'popular'>;

const NO_LISTS: Lists = { myGroups: [], featured: [], popular: [] };

/** The viewer's groups and the public ones, from the cache while it is fresh. */
export function useGroupsHome() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [lists, setLists] = useState<Lists | null>(getTogetherHomeCache);
  const [mode, setMode] = useState(getTogetherHomeMode);

  async function loadHome({ isRefresh, isStale }: LoadContext) {
    setMode(getTogetherHomeMode());
    setLists((shown) => getTogetherHomeCache() ?? shown);
    if (!isRefresh && isTogetherHomeCacheFresh()) return;
    const epoch = getEpoch('groups');
    const myGroups = await getMyGroups();
    if (isStale()) return;
    setLists((shown) => ({ ...(shown ?? NO_LISTS), myGroups }));
    const [featured, discovered] = await Promise.all([
      getFeaturedVondrelGroups(),
      getDiscoverGroups({ limit: 24 }),
    ]);
    if (isStale()) return;
    const popular = discovered.filter((group) => !isOfficialGroup(group));
    setTogetherHomeCache({ myGroups, featured, popular }, epoch);
    setLists({ myGroups, featured, popular });
  }
  const load = useFocusLoad(loadHome, {
    tag: '[together] load failed:',
    // The cache decides whether to read.
    gate: { ttlMs: 0, domains: ['groups'] },
    followsWrites: true,
  });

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
      if (isSameUser() && getTogetherHomeCache()) rememberJoinedGroupOnHome(group);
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
  return { lists, load, mode, chooseMode, join, openDiscoverGroup };
}

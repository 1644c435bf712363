import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useEffectEvent, useRef } from 'react';

import { useIsMounted } from '@/core/hooks/useIsMounted';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { translate } from '@/i18n/i18n';
import type { StringDictionary } from '@/i18n/textKeys';
import { showDialog } from '@/platform/dialog';
import { getGroupActivity } from '@/together/service/activity';
import {
  getGroupDetailCache,
  setGroupDetailCache,
  invalidateGroupDetailCache,
  onGroupChanged,
  reportGroupChanged,
} from '@/together/service/caches';
import { getGroup } from '@/together/service/groups';
import { getItemProgress } from '@/together/service/itemProgress';
import { getGroupItems } from '@/together/service/items';
import { getMyMembership, getGroupMembers } from '@/together/service/members';
import { getActivePoll } from '@/together/service/polls';
import { applyOptimisticWatchNightRsvp, type RsvpStatus } from '@/together/service/watchNightRules';
import { getActiveWatchNight, onOwnRsvp } from '@/together/service/watchNights';

import {
  type GroupState,
  type GroupView,
  currentItemOf,
  ACTIVITY_PAGE,
  groupViewOf,
} from './groupView';

/** Twice the largest member limit, so that join requests are listed in a full group too. */
const MEMBER_ROWS = 200;

type Changes = Partial<GroupState>;

/** What the page's tabs and actions work with. */
export type GroupPage = GroupView & {
  loadGroup: () => Promise<void>;
  refreshItemsAndWatchNight: () => Promise<void>;
  /** Like `loadGroup`, but a failure leaves the page as it is. */
  recheck: () => Promise<void>;
  update: (change: (shown: GroupState) => Changes) => void;
  /** Shows changes at once and returns their rollback. */
  predict: (changes: Changes) => () => void;
};

async function readGroup(groupId: string): Promise<GroupState | null> {
  const itemsRead = getGroupItems(groupId);
  const progressRead = itemsRead
    .then(currentItemOf)
    .then((item) => (item ? getItemProgress(groupId, item.id) : []));
  const [group, membership, members, items, progress, poll, watchNight, activity] =
    await Promise.all([
      getGroup(groupId),
      getMyMembership(groupId),
      getGroupMembers(groupId, { limit: MEMBER_ROWS }),
      itemsRead,
      progressRead,
      getActivePoll(groupId),
      getActiveWatchNight(groupId),
      getGroupActivity(groupId, { limit: ACTIVITY_PAGE, offset: 0 }),
    ]);
  const progressItemId = currentItemOf(items)?.id;
  return (
    group && {
      group,
      membership,
      members,
      items,
      progress,
      poll,
      watchNight,
      activity,
      progressItemId,
    }
  );
}

async function readItemsAndWatchNight(groupId: string): Promise<Changes> {
  const [items, watchNight] = await Promise.all([
    getGroupItems(groupId),
    getActiveWatchNight(groupId),
  ]);
  const item = currentItemOf(items);
  const progress = item ? await getItemProgress(groupId, item.id).catch(() => null) : [];
  return { items, watchNight, ...(progress && { progress }) };
}

/** A group's state: painted from the cache, and reloaded at every focus. */
export function useGroupPage(groupId: string) {
  const load = useFocusLoad(() => readGroup(groupId), {
    tag: '[together] group load failed:',
    key: groupId,
    initial: getGroupDetailCache(groupId) as GroupState | null,
    onLoad: (state) =>
      state ? setGroupDetailCache(groupId, state) : invalidateGroupDetailCache(groupId),
  });
  const latestRefresh = useRef(0);
  const { data: state, reload } = load;
  useFocusEffect(
    useCallback(() => onGroupChanged((id) => id === groupId && void reload()), [groupId, reload]),
  );

  // A write can end after its page was closed, and the viewer may have opened the group again.
  const isMounted = useIsMounted();
  const whileOpen = async (refresh: () => Promise<void>) =>
    isMounted() ? refresh() : reportGroupChanged(groupId);

  const update: GroupPage['update'] = (change) =>
    load.setData((shown) => shown && { ...shown, ...change(shown) });

  const showOwnRsvp = useEffectEvent((nightId: string, status: RsvpStatus | null) =>
    update(({ watchNight, membership }) =>
      watchNight?.id === nightId && membership
        ? { watchNight: applyOptimisticWatchNightRsvp(watchNight, status, membership.user_id) }
        : {},
    ),
  );
  useEffect(() => onOwnRsvp(({ key, value }) => showOwnRsvp(key, value)), []);

  async function refreshItemsAndWatchNight() {
    latestRefresh.current += 1;
    const request = latestRefresh.current;
    const changes = await readItemsAndWatchNight(groupId).catch((): Changes => ({}));
    if (request !== latestRefresh.current) return;
    update((shown) => ({
      ...changes,
      progressItemId: currentItemOf(changes.items ?? shown.items)?.id,
    }));
  }

  async function recheck() {
    latestRefresh.current += 1;
    const request = latestRefresh.current;
    const loaded = await readGroup(groupId).catch(() => undefined);
    if (loaded !== undefined && request === latestRefresh.current) load.setData(loaded);
  }

  function predict(changes: Changes) {
    // A refresh that is on its way was read before this change.
    latestRefresh.current += 1;
    const before = Object.fromEntries(
      Object.entries(state ?? {}).filter(([key]) => key in changes),
    );
    update(() => changes);
    return () => update(() => before);
  }

  const page: GroupPage | null = state && {
    ...groupViewOf(state),
    loadGroup: () => whileOpen(reload),
    refreshItemsAndWatchNight: () => whileOpen(refreshItemsAndWatchNight),
    recheck: () => whileOpen(recheck),
    update,
    predict,
  };
  return { page, load };
}

type GroupAlert = keyof StringDictionary['together']['group']['alerts'];
type GroupFailure = keyof StringDictionary['together']['group']['errors'];

/** The options of a `useAction` that reports its failure in a dialog. */
export function alertOnError(title: GroupAlert, fallback?: GroupFailure) {
  return {
    tag: `[together] group action (${title}) failed:` as const,
    onError: (message: string) =>
      showDialog(
        translate(`together.group.alerts.${title}`),
        message || (fallback && translate(`together.group.errors.${fallback}`)),
      ),
  };
}

/** For a write: it may have arrived without its response, or another member made it first. */
export function alertAndRecheck(page: GroupPage, title: GroupAlert, fallback?: GroupFailure) {
  const { tag, onError } = alertOnError(title, fallback);
  return {
    tag,
    onError: (message: string) => {
      onError(message);
      void page.recheck();
    },
  };
}

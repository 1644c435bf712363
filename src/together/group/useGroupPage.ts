import { useEffect, useEffectEvent, useState } from 'react';

import { createSignal, readBeside } from '@/core/async/signal';
import { withTimeout } from '@/core/async/timeout';
import type { LoadContext } from '@/core/loading/loader';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { translate } from '@/i18n/i18n';
import type { StringDictionary } from '@/i18n/textKeys';
import { showDialog } from '@/platform/dialog';
import { getGroupActivity } from '@/together/service/activity';
import {
  getGroupDetailCache,
  setGroupDetailCache,
  invalidateGroupDetailCache,
} from '@/together/service/caches';
import { getGroup } from '@/together/service/groups';
import { getItemProgress } from '@/together/service/itemProgress';
import { getGroupItems } from '@/together/service/items';
import { getMyMembership, getGroupMembers } from '@/together/service/members';
import { getOpenPoll } from '@/together/service/polls';
import { applyOptimisticWatchNightRsvp, type RsvpStatus } from '@/together/service/watchNightRules';
import { getActiveWatchNight, onOwnRsvp } from '@/together/service/watchNights';

import { ticksStored } from './episodes/checklist';
import {
  type GroupState,
  type GroupView,
  currentItemOf,
  ACTIVITY_PAGE,
  groupViewOf,
  missingPartsOf,
} from './groupView';

/** Twice the largest member limit, so that join requests are listed in a full group too. */
const MEMBER_ROWS = 200;
const TICKS_WAIT_MS = 1_500;

type Change = (shown: GroupState) => Partial<GroupState>;

/** What the page's tabs and actions work with. It follows every write that arrives. */
export type GroupPage = GroupView & {
  /** For a write that was refused, as the group has changed, or that stays busy until it shows. */
  reload: () => Promise<void>;
  update: (change: Change) => void;
  /** Shows changes at once and returns their rollback. */
  predict: (changes: Partial<GroupState>) => () => void;
};

/** The titles, and the members' progress on the current one. */
async function readTitles(groupId: string) {
  // Ticks take long on a slow network, and may be another group's. The page follows them anyway.
  await withTimeout(TICKS_WAIT_MS, ticksStored).catch(() => {});
  const items = await getGroupItems(groupId);
  const progressItemId = currentItemOf(items)?.id ?? null;
  const progress = progressItemId ? await getItemProgress(groupId, progressItemId) : [];
  return { items, progress, progressItemId };
}

async function readGroup(
  groupId: string,
  readParts: LoadContext['readParts'],
): Promise<GroupState | null> {
  const titles = readTitles(groupId);
  const parts = await readParts({
    group: getGroup(groupId),
    membership: getMyMembership(groupId),
    members: getGroupMembers(groupId, { limit: MEMBER_ROWS }),
    items: titles.then(({ items }) => items),
    progress: titles.then(({ progress }) => progress),
    progressItemId: titles.then(({ progressItemId }) => progressItemId),
    poll: getOpenPoll(groupId),
    watchNight: getActiveWatchNight(groupId),
    activity: getGroupActivity(groupId, { limit: ACTIVITY_PAGE, offset: 0 }),
  });
  const { group } = parts;
  if (group === undefined) throw new Error(translate('together.group.errors.loadGroup'));
  return group && { ...parts, group };
}

/** A group's state: painted from the cache, and reloaded at every focus and after every write. */
export function useGroupPage(groupId: string) {
  const [changed] = useState(() => createSignal<Change>());
  const load = useFocusLoad(
    ({ readParts }) =>
      readBeside(
        changed.subscribe,
        () => readGroup(groupId, readParts),
        (state, change) => state && { ...state, ...change(state) },
      ),
    {
      tag: '[together] group load failed:',
      key: groupId,
      initial: getGroupDetailCache(groupId) as GroupState | null,
      gate: { ttlMs: 0, domains: ['groups'] },
      followsWrites: true,
      onLoad(state) {
        if (!state) invalidateGroupDetailCache(groupId);
        else if (!missingPartsOf(state).length) setGroupDetailCache(groupId, state);
      },
    },
  );
  const { data: state, reload } = load;

  function update(change: Change) {
    changed.emit(change);
    load.setData((shown) => shown && { ...shown, ...change(shown) });
  }

  const showOwnRsvp = useEffectEvent((nightId: string, status: RsvpStatus | null) =>
    update(({ watchNight, membership }) =>
      watchNight?.id === nightId && membership
        ? { watchNight: applyOptimisticWatchNightRsvp(watchNight, status, membership.user_id) }
        : {},
    ),
  );
  useEffect(() => onOwnRsvp(({ key, value }) => showOwnRsvp(key, value)), []);

  function predict(changes: Partial<GroupState>) {
    const before = Object.fromEntries(
      Object.entries(state ?? {}).filter(([key]) => key in changes),
    );
    update(() => changes);
    return () => update(() => before);
  }

  const page: GroupPage | null = state && { ...groupViewOf(state), reload, update, predict };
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
      void page.reload();
    },
  };
}

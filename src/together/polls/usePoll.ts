import { useEffect, useState } from 'react';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { guardAccount } from '@/core/account/currentUser';
import { captureUser } from '@/core/account/userChange';
import { createSignal, readBeside } from '@/core/async/signal';
import { errorMessage } from '@/core/backend/errorMessage';
import { usePresentTime } from '@/core/hooks/usePresentTime';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useReplaceScreen } from '@/core/navigation';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import type { StringDictionary } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import type { GroupItem, GroupMembership, GroupRecord } from '@/together/service/groupRecords';
import { canCreatePoll, canManageGroup, isActiveMember } from '@/together/service/groupRules';
import { getGroup } from '@/together/service/groups';
import { addToUpNext, ensureGroupItem, toNewGroupItem } from '@/together/service/items';
import { getMyMembership } from '@/together/service/members';
import {
  applyOptimisticPollClearVote,
  applyOptimisticPollClose,
  applyOptimisticPollVote,
  isPollOver,
  type PollDetail,
  type PollOption,
} from '@/together/service/pollRules';
import {
  addPollOption,
  castVote,
  choosePollWinner,
  clearVote,
  closePoll,
  createTiebreakerPoll,
  extendPoll,
  getPollDetail,
} from '@/together/service/polls';
import { confirmAction } from '@/ui/sheet/confirmAction';

type AlertTitle = keyof StringDictionary['together']['group']['alerts'];

type InstantChange = {
  /** One change of each kind runs at a time. */
  kind: 'vote' | 'end';
  alert: AlertTitle;
  predict: (shown: PollDetail) => PollDetail;
  send: () => Promise<void>;
};

export type PollState = ReturnType<typeof usePoll>;

type PollPage = { poll: PollDetail; membership: GroupMembership | null; group: GroupRecord | null };

async function loadPoll(pollId: string, groupId: string): Promise<PollPage> {
  const [poll, membership, group] = await Promise.all([
    getPollDetail(pollId),
    getMyMembership(groupId),
    getGroup(groupId),
  ]);
  return { poll, membership, group };
}

/** One poll, the viewer's rights on it, and everything that can be done with it. */
export function usePoll(pollId: string, groupId: string) {
  const { t } = useTranslation();
  const replaceScreen = useReplaceScreen();
  const alertAs = (title: AlertTitle) => (message: string) =>
    showDialog(t(`together.group.alerts.${title}`), message);
  const [changed] = useState(() => createSignal<PollDetail>());
  const load = useFocusLoad<PollPage>(
    ({ isRefresh, isStale }, getShown) =>
      readBeside(
        changed.subscribe,
        () => loadPoll(pollId, groupId),
        (data, next) => ({ ...data, poll: next }),
      ).catch((error: unknown) => {
        // What is on screen stays, so only a load that the user waits for reports its failure.
        if (!isStale() && (isRefresh || !getShown())) alertAs('poll')(errorMessage(error));
        throw error;
      }),
    {
      tag: '[together] poll failed to load:',
      key: [pollId, groupId],
      gate: { ttlMs: 0, domains: ['groups'] },
      followsWrites: true,
    },
  );
  const { poll, membership, group } = load.data ?? {};
  const isMember = isActiveMember(membership);
  const userId = membership?.user_id ?? '';
  const isActive = poll?.status === 'active';
  const mayManage = canManageGroup(group, membership) || (isMember && userId === poll?.created_by);

  const now = usePresentTime(MINUTE_MS);
  const isDue = isActive && isPollOver(poll, now);
  const { reload } = load;
  // The first read after its time ends a poll, and brings the result.
  useEffect(() => {
    if (isDue) void reload();
  }, [isDue, reload]);

  function show(next: PollDetail) {
    changed.emit(next);
    load.setData((shown) => ({ ...shown, poll: next }));
  }

  /** Reports a refusal, which usually means that the poll has changed. */
  const onError = (title: AlertTitle, message: string) => {
    alertAs(title)(message);
    void load.reload();
  };

  /** Sends a write and waits until the poll shows it. */
  async function writeAndReload(send: () => Promise<unknown>) {
    const isSameUser = captureUser();
    await send();
    if (isSameUser()) await load.reload();
  }

  // Votes and the end show at once; a failure puts the poll back.
  const instant = useAction(({ send }: InstantChange) => send(), {
    tag: '[together] poll change failed:',
    keyOf: ({ kind }) => kind,
    optimistic({ predict }) {
      if (!poll) return;
      show(predict(poll));
      return () => show(poll);
    },
    onError: (message, _error, { alert }) => onError(alert, message),
  });

  function vote(optionId: string) {
    if (!isMember) return alertAs('membersOnly')(t('together.group.poll.detail.joinToVote'));
    void instant.run({
      kind: 'vote',
      alert: 'vote',
      predict: (shown) => applyOptimisticPollVote(shown, optionId, userId),
      send: () => castVote(pollId, optionId),
    });
  }

  function takeVoteBack() {
    if (!userId) return;
    void instant.run({
      kind: 'vote',
      alert: 'undoVote',
      predict: (shown) => applyOptimisticPollClearVote(shown, userId),
      send: () => clearVote(pollId),
    });
  }

  async function endPoll() {
    const isConfirmed = await confirmAction({
      title: t('together.group.poll.detail.endPollConfirm'),
      message: t('together.group.poll.detail.endPollBody'),
      confirmLabel: t('together.group.poll.detail.endPoll'),
      destructive: true,
    });
    if (!isConfirmed) return;
    const send = () => closePoll(pollId);
    await instant.run({ kind: 'end', alert: 'error', predict: applyOptimisticPollClose, send });
  }

  // The other actions wait for the backend, one at a time.
  const action = useAction(
    (_alert: AlertTitle, send: () => Promise<void>) => writeAndReload(send),
    {
      tag: '[together] poll action failed:',
      onError: (message, _error, alert) => onError(alert, message),
    },
  );
  const tiebreaker = useAction(() => createTiebreakerPoll(pollId), {
    tag: '[together] tie-breaker failed:',
    onSuccess: ({ id }) => replaceScreen('GroupPoll', { pollId: id, groupId }),
    onError: (message) => onError('tiebreaker', message),
  });

  async function chooseWinner({ id, item }: PollOption) {
    const title = item?.title || t('together.group.poll.detail.thisOption');
    const isConfirmed = await confirmAction({
      title: t('together.group.poll.detail.chooseWinnerTitle'),
      message: t('together.group.poll.detail.chooseWinnerBody', { title }),
      confirmLabel: t('together.group.poll.detail.choose'),
    });
    if (isConfirmed) await action.run('chooseWinner', () => choosePollWinner(pollId, id));
  }

  const addOption = (result: TmdbSearchResult) =>
    action.run('addOption', async () => {
      const checkAccount = guardAccount();
      const item = await ensureGroupItem(groupId, toNewGroupItem(result));
      checkAccount();
      await addPollOption(pollId, item.id);
    });

  return {
    load,
    isActive,
    mayManage,
    mayCreate: canCreatePoll(group, membership),
    mayAddOptions: isActive && isMember && (poll.allow_member_options !== false || mayManage),
    isVoting: instant.busyKeys.includes('vote'),
    isBusy: action.isBusy || tiebreaker.isBusy,
    vote,
    takeVoteBack,
    endPoll,
    chooseWinner,
    addOption,
    queueWinner: (item: GroupItem) =>
      writeAndReload(() => addToUpNext(groupId, item.id, item.status)),
    startTiebreaker: () => void tiebreaker.run(),
    extend: () => void action.run('extendPoll', () => extendPoll(pollId)),
  };
}

import { StackActions, useNavigation } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { errorMessage } from '@/core/backend/errorMessage';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import type { GroupItem } from '@/together/service/groupRecords';
import { canCreatePoll } from '@/together/service/groupRules';
import { getGroup } from '@/together/service/groups';
import { ensureGroupItem, getGroupItems, toNewGroupItem } from '@/together/service/items';
import { getMyMembership } from '@/together/service/members';
import { POLL_QUESTION_MAX } from '@/together/service/pollRules';
import { createPoll, getActivePoll } from '@/together/service/polls';

export type PollSettings = { endsInDays: number; allowMemberOptions: boolean };

async function loadForm(groupId: string) {
  const [items, membership, group, activePoll] = await Promise.all([
    getGroupItems(groupId),
    getMyMembership(groupId),
    getGroup(groupId),
    getActivePoll(groupId),
  ]);
  const groupPicks = items.filter(({ status }) => status === 'suggested' || status === 'candidate');
  return { membership, group, activePoll, groupPicks };
}

const without = (items: GroupItem[], { id }: GroupItem) => items.filter((item) => item.id !== id);

/** A new poll's question, options and settings, and starting it. */
export function usePollForm(groupId: string) {
  const { t, language } = useTranslation();
  const navigation = useNavigation();
  const defaultQuestion = t('together.group.poll.create.defaultQuestion');
  const [question, setQuestion] = useState(defaultQuestion);
  const [picked, setPicked] = useState<GroupItem[]>([]);
  const [settings, setSettings] = useState<PollSettings>({
    endsInDays: 1,
    allowMemberOptions: true,
  });
  const [error, setError] = useState<string | null>(null);

  const [shownLanguage, setShownLanguage] = useState(language);
  if (shownLanguage !== language) {
    setShownLanguage(language);
    setQuestion(question || defaultQuestion);
  }

  const goBack = () => navigation.goBack();
  const load = useFocusLoad(() => loadForm(groupId), {
    tag: '[together] poll form failed to load:',
    key: groupId,
    onForeground: false,
    onLoad({ group, membership, activePoll }) {
      if (activePoll) {
        const openPoll = StackActions.replace('GroupPoll', { pollId: activePoll.id, groupId });
        showDialog(t('together.group.poll.create.pollAlreadyActive'), undefined, [
          {
            text: t('together.group.poll.create.viewPoll'),
            onPress: () => navigation.dispatch(openPoll),
          },
          { text: t('together.group.poll.create.back'), style: 'cancel', onPress: goBack },
        ]);
      } else if (!canCreatePoll(group, membership)) {
        const ok = { text: 'OK', onPress: goBack };
        showDialog(t('together.group.poll.create.onlyOwnerCanCreate'), undefined, [ok]);
      }
    },
    onError: (failure) => showDialog(t('together.group.alerts.createPoll'), errorMessage(failure)),
  });
  const groupPicks = load.data?.groupPicks ?? [];

  function pick(item: GroupItem) {
    setError(null);
    setPicked((shown) =>
      shown.some(({ tmdb_id }) => tmdb_id === item.tmdb_id) ? shown : [...shown, item],
    );
  }

  function unpick(item: GroupItem) {
    setError(null);
    setPicked((shown) => without(shown, item));
  }

  const suggest = useAction(
    (result: TmdbSearchResult) => {
      const entry = toNewGroupItem(result);
      const title = entry.title || t('together.group.shared.untitled');
      return ensureGroupItem(groupId, { ...entry, title });
    },
    {
      tag: '[together] adding a poll option failed:',
      onSuccess(item) {
        load.setData((shown) => ({
          ...shown,
          groupPicks: [item, ...without(shown.groupPicks, item)],
        }));
        setPicked((shown) => [...without(shown, item), item]);
      },
      onError: (message) => showDialog(t('together.group.alerts.addOption'), message),
    },
  );

  /** Resolves to whether the title is an option now. One that is new to the group is suggested. */
  async function pickResult(result: TmdbSearchResult): Promise<boolean> {
    const known = [...groupPicks, ...picked].find(
      (item) =>
        item.tmdb_id === result.id && (item.media_type === 'tv') === (result.media_type === 'tv'),
    );
    if (!known) return suggest.run(result);
    pick(known);
    return true;
  }

  const retry = useRef(() => {});
  const start = useAction(
    () => {
      const optionItemIds = picked.map(({ id }) => id);
      return createPoll(groupId, { question, optionItemIds, ...settings });
    },
    {
      tag: '[together] starting a poll failed:',
      optimistic: () => setError(null),
      // Not `navigate`, which would pull a viewer who is on another tab by now back to this one.
      onSuccess: () =>
        navigation.dispatch(
          StackActions.popTo('GroupDetail', { groupId, pollCreated: true }, { merge: true }),
        ),
      onError(message) {
        const text = message || t('together.group.errors.createPollFailed');
        setError(text);
        showDialog(t('together.group.alerts.createPoll'), text, [
          { text: t('lists.cancel'), style: 'cancel' },
          { text: t('together.group.poll.create.tryAgain'), onPress: () => retry.current() },
        ]);
      },
    },
  );
  const startPoll = () => void start.run();
  useEffect(() => {
    retry.current = startPoll;
  });

  return {
    load,
    question,
    setQuestion: (text: string) => setQuestion(text.slice(0, POLL_QUESTION_MAX)),
    picked,
    availablePicks: groupPicks.filter((item) => !picked.some(({ id }) => id === item.id)),
    pick,
    unpick,
    pickResult,
    settings,
    setSettings,
    error,
    isValid: question.trim() !== '' && picked.length >= 2,
    isBusy: suggest.isBusy || start.isBusy,
    startPoll,
  };
}

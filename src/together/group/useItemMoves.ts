import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { type DialogButton, showDialog } from '@/platform/dialog';
import type { GroupItem } from '@/together/service/groupRecords';
import {
  applyOptimisticCurrentlyWatching,
  applyOptimisticAddToUpNext,
  applyOptimisticRemoveFromUpNext,
  applyOptimisticRemoveOwnSuggestion,
  applyOptimisticMarkCompleted,
} from '@/together/service/itemMoves';
import {
  setCurrentlyWatching,
  addToUpNext,
  removeFromUpNext,
  removeOwnSuggestion,
  markGroupItemCompleted,
} from '@/together/service/items';

import { afterMove } from './groupView';
import { type GroupPage, alertAndRecheck } from './useGroupPage';

export type ItemMoves = ReturnType<typeof useItemMoves>;

function useMove(
  page: GroupPage,
  alert: 'error' | 'upNext' | 'remove',
  predict: (items: GroupItem[], itemId: string) => GroupItem[],
  request: (groupId: string, itemId: string, from: string) => Promise<unknown>,
) {
  const move = useAction((item: GroupItem) => request(page.group.id, item.id, item.status), {
    ...alertAndRecheck(page, alert),
    keyOf: (item) => item.id,
    optimistic: (item) => page.predict(afterMove(page, predict(page.items, item.id))),
  });
  return (item: GroupItem) => void move.run(item);
}

/** Moves titles between the picks, Up Next, the current title and the completed ones. */
export function useItemMoves(page: GroupPage) {
  const { t } = useTranslation();
  const onStartWatching = useMove(
    page,
    'error',
    applyOptimisticCurrentlyWatching,
    setCurrentlyWatching,
  );
  const onQueueItem = useMove(page, 'upNext', applyOptimisticAddToUpNext, addToUpNext);
  const onRemoveFromUpNext = useMove(
    page,
    'upNext',
    applyOptimisticRemoveFromUpNext,
    removeFromUpNext,
  );
  const onRemoveOwnSuggestion = useMove(
    page,
    'remove',
    applyOptimisticRemoveOwnSuggestion,
    removeOwnSuggestion,
  );
  const onCompleteItem = useMove(
    page,
    'error',
    applyOptimisticMarkCompleted,
    markGroupItemCompleted,
  );

  const offer = (item: GroupItem, choices: DialogButton[]) =>
    showDialog(item.title || t('together.group.shared.untitled'), undefined, [
      { text: t('together.group.pickAction.startWatching'), onPress: () => onStartWatching(item) },
      ...choices,
      { text: t('lists.cancel'), style: 'cancel' },
    ]);
  const onPickAction = (item: GroupItem) =>
    offer(item, [
      { text: t('together.group.pickAction.addToUpNext'), onPress: () => onQueueItem(item) },
    ]);
  const onUpNextAction = (item: GroupItem) =>
    offer(item, [
      { text: t('together.group.watchlist.markCompleted'), onPress: () => onCompleteItem(item) },
      {
        text: t('together.group.watchlist.removeFromUpNext'),
        style: 'destructive',
        onPress: () => onRemoveFromUpNext(item),
      },
    ]);

  return { onQueueItem, onRemoveFromUpNext, onRemoveOwnSuggestion, onPickAction, onUpNextAction };
}

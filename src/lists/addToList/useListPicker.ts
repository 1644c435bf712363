import { useEffect, useState } from 'react';

import { errorMessage } from '@/core/errorMessage';
import { unwrap } from '@/core/result';
import { useAction } from '@/core/useAction';
import { useLoad } from '@/core/useLoad';
import { useTranslation } from '@/i18n/useTranslation';
import { NEW_LIST_FIELDS } from '@/lists/ListFormFields';
import {
  addItem,
  type AddToListItem,
  createList,
  getLists,
  type ListFields,
} from '@/lists/service/listService';
import type { ListRecord } from '@/lists/service/records';

const STATUS_MS = 2000;

type State = {
  opening: number;
  isFormShown: boolean;
  fields: ListFields;
  /** The lists found to hold the title during this opening. */
  addedIds: string[];
  /** A record, so that the same text shown again restarts the timer. */
  status: { text: string } | null;
};

function startState(opening: number): State {
  return { opening, isFormShown: false, fields: NEW_LIST_FIELDS, addedIds: [], status: null };
}

/** The state and the writes of the add-to-list sheet. Each opening starts over, with fresh lists. */
export function useListPicker(item: AddToListItem, opening: number) {
  const { t } = useTranslation();
  const [state, setState] = useState(() => startState(opening));
  if (state.opening !== opening) setState(startState(opening));

  /** Bound to this opening: a response that arrives during a later one is about another title. */
  const update = (change: (shown: State) => Partial<State>) =>
    setState((shown) => (shown.opening === opening ? { ...shown, ...change(shown) } : shown));
  const showStatus = (text: string) => update(() => ({ status: { text } }));

  useEffect(() => {
    if (!state.status) return;
    const timer = setTimeout(() => setState((shown) => ({ ...shown, status: null })), STATUS_MS);
    return () => clearTimeout(timer);
  }, [state.status]);

  const lists = useLoad(async () => unwrap(await getLists()), {
    tag: '[addToList] load failed:',
    key: opening,
    keepPrevious: true,
    initial: [] as ListRecord[],
    onError: (error) => showStatus(errorMessage(error) || t('sheets.addToList.loadError')),
  });

  async function addTo({ id, title }: ListRecord) {
    const result = await addItem(id, item);
    if (!result.success && result.code !== 'ITEM_ALREADY_IN_LIST') {
      return showStatus(result.error || t('sheets.addToList.addError'));
    }
    update(({ addedIds }) => ({ addedIds: [...addedIds, id] }));
    showStatus(t(`sheets.addToList.${result.success ? 'addedTo' : 'alreadyIn'}`, { title }));
    if (!result.success) return;
    lists.setData((rows) =>
      rows.map((row) => (row.id === id ? { ...row, itemCount: (row.itemCount ?? 0) + 1 } : row)),
    );
  }

  const add = useAction(addTo, { keyOf: (list) => list.id });
  const createAndAdd = useAction(async () => {
    const { data: list, error } = await createList(state.fields);
    if (!list) return showStatus(error || t('sheets.addToList.createError'));
    lists.setData((rows) => [list, ...rows.filter((row) => row.id !== list.id)]);
    await addTo(list);
    update(() => ({ isFormShown: false }));
  });

  return {
    ...state,
    rows: lists.data,
    isLoading: lists.isLoading,
    loadError: lists.error,
    reload: lists.reload,
    busyListId: add.busyKeys[0],
    isSaving: createAndAdd.isBusy,
    setFields: (fields: ListFields) => update(() => ({ fields })),
    showForm: (isFormShown: boolean) => update(() => ({ isFormShown })),
    handleAddToList: (list: ListRecord) => void (add.isBusy || add.run(list)),
    handleCreateAndAdd: () => void createAndAdd.run(),
  };
}

import { useEffect, useRef, useState } from 'react';

import { errorMessage } from '@/core/backend/errorMessage';
import { useLoad } from '@/core/loading/useLoad';
import type { LogTag } from '@/core/log';
import { useAction } from '@/core/writing/useAction';
import { useRetryId } from '@/core/writing/useRetryId';
import { translate } from '@/i18n/i18n';
import { NEW_LIST_FIELDS } from '@/lists/ListFormFields';
import type { ListFields } from '@/lists/service/listService';
import { showDialog } from '@/platform/dialog';

const STATUS_MS = 2000;

export type PickerRow = { id: string; title: string; itemCount: number | null };

/** The lists to pick from, and the one item to add. Each call fails by throwing a text to show. */
export type PickerSource<Row> = {
  tag: LogTag;
  load: () => Promise<Row[]>;
  create: (list: ListFields & { id: string }) => Promise<Row>;
  /** Resolves to false when the list holds the item already. */
  add: (row: Row) => Promise<boolean>;
  statusText: (outcome: 'added' | 'duplicate' | 'created', title: string) => string;
};

export type ListPicker<Row extends PickerRow> = ReturnType<typeof useListPicker<Row>>;

type Status = { text: string; kind: 'done' | 'writeFailed' | 'loadFailed' };

type State = {
  opening: number;
  isFormShown: boolean;
  fields: ListFields;
  /** The lists found to hold the title during this opening. */
  addedIds: string[];
  /** A record, so that the same text shown again restarts the timer. */
  status: Status | null;
};

function startState(opening: number): State {
  return { opening, isFormShown: false, fields: NEW_LIST_FIELDS, addedIds: [], status: null };
}

/** The state and the writes of a sheet that adds an item to a list. Each opening starts over, with fresh lists. */
export function useListPicker<Row extends PickerRow>(
  source: PickerSource<Row>,
  opening: number,
  visible: boolean,
) {
  const withId = useRetryId();
  const [state, setState] = useState(() => startState(opening));
  if (state.opening !== opening) setState(startState(opening));

  /** Bound to this opening: a response that arrives during a later one is about another title. */
  const update = (change: (shown: State) => Partial<State>) =>
    setState((shown) => (shown.opening === opening ? { ...shown, ...change(shown) } : shown));
  const showStatus = (text: string, kind: Status['kind']) =>
    update(() => ({ status: { text, kind } }));

  const visibleOpening = useRef<number>(null);
  useEffect(() => {
    visibleOpening.current = visible ? opening : null;
    return () => {
      visibleOpening.current = null;
    };
  }, [visible, opening]);

  /** A write may fail after its sheet has closed. */
  function reportFailure(message: string) {
    if (visibleOpening.current === opening) showStatus(message, 'writeFailed');
    else showDialog(translate('common.error'), message);
  }

  useEffect(() => {
    if (!state.status) return;
    const timer = setTimeout(() => setState((shown) => ({ ...shown, status: null })), STATUS_MS);
    return () => clearTimeout(timer);
  }, [state.status]);

  const lists = useLoad(source.load, {
    tag: source.tag,
    key: opening,
    keepPrevious: true,
    initial: [] as Row[],
    onError: (error) => showStatus(errorMessage(error), 'loadFailed'),
  });

  async function addTo(list: Row, outcome: 'added' | 'created' = 'added') {
    const { id, title } = list;
    const isAdded = await source.add(list);
    update(({ addedIds }) => ({ addedIds: [...addedIds, id] }));
    showStatus(source.statusText(isAdded ? outcome : 'duplicate', title), 'done');
    if (!isAdded) return;
    lists.setData((rows) =>
      rows.map((row) => (row.id === id ? { ...row, itemCount: (row.itemCount ?? 0) + 1 } : row)),
    );
  }

  const add = useAction(addTo, { keyOf: (list) => list.id, onError: reportFailure });
  const createAndAdd = useAction(
    async () => {
      const list = await withId(state.fields, (id) => source.create({ ...state.fields, id }));
      lists.setData((rows) => [list, ...rows.filter((row) => row.id !== list.id)]);
      await addTo(list, 'created').finally(() => update(() => ({ isFormShown: false })));
    },
    { onError: reportFailure },
  );

  return {
    ...state,
    // Without rows, a failed load shows in their place.
    status: state.status?.kind === 'loadFailed' && !lists.data.length ? null : state.status,
    rows: lists.data,
    isLoading: lists.isLoading,
    loadError: lists.error,
    reload: lists.reload,
    busyListId: add.busyKeys[0],
    isSaving: createAndAdd.isBusy,
    setFields: (fields: ListFields) => update(() => ({ fields })),
    showForm: (isFormShown: boolean) => update(() => ({ isFormShown })),
    handleAddToList: (list: Row) => void (add.isBusy || add.run(list)),
    handleCreateAndAdd: () => void createAndAdd.run(),
  };
}

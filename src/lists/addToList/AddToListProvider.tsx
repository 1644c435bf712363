import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react';

import { onUserChange } from '@/core/account/userChange';
import { logWarning } from '@/core/log';
import { translate } from '@/i18n/i18n';
import type { AddToListItem } from '@/lists/service/listService';
import { showDialog } from '@/platform/dialog';
import { ErrorBoundary } from '@/ui/screen/ErrorBoundary';

import type { AddToListSheet } from './AddToListSheet';

type AddToList = { openAddToList: (item: AddToListItem) => void };

type Held = {
  Sheet: typeof AddToListSheet;
  item: AddToListItem;
  visible: boolean;
  /** Counts the times that the sheet has started over. */
  opening: number;
};

const Context = createContext<AddToList | null>(null);

export function useAddToList(): AddToList {
  const value = useContext(Context);
  if (!value) throw new Error('useAddToList() must be called within an AddToListProvider.');
  return value;
}

function hold(held: Held | null, item: AddToListItem, Sheet: Held['Sheet']): Held {
  const isShown =
    held?.visible && held.item.tmdbId === item.tmdbId && held.item.mediaType === item.mediaType;
  return { Sheet, item, visible: true, opening: (held?.opening ?? 0) + (isShown ? 0 : 1) };
}

const loadSheet = async () => (await import('./AddToListSheet')).AddToListSheet;

function reportLoadFailure(error: unknown) {
  logWarning('[addToList] sheet load failed:', error);
  showDialog(translate('common.error'), translate('common.screenLoadFailed'));
}

/** Hosts the app's one add-to-list sheet, whose code is loaded on first use. */
export function AddToListProvider({ children }: PropsWithChildren) {
  const [held, setHeld] = useState<Held | null>(null);
  const [value] = useState<AddToList>(() => ({
    openAddToList(item) {
      if (!item.tmdbId || !item.mediaType) return;
      loadSheet().then((Sheet) => setHeld((shown) => hold(shown, item, Sheet)), reportLoadFailure);
    },
  }));
  function closeFailed() {
    setHeld(null);
    showDialog(translate('common.error'), translate('common.screenFailed'));
  }
  // Unmounts the sheet, and with it the previous member's lists.
  useEffect(() => onUserChange(() => setHeld(null)), []);

  return (
    <Context value={value}>
      {children}
      {held && (
        <ErrorBoundary tag="[addToList] sheet failed to render:" onError={closeFailed}>
          <held.Sheet
            visible={held.visible}
            item={held.item}
            opening={held.opening}
            onClose={() => setHeld({ ...held, visible: false })}
          />
        </ErrorBoundary>
      )}
    </Context>
  );
}

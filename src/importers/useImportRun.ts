import { useNavigation } from '@react-navigation/native';
import { useEffect, useState, useSyncExternalStore } from 'react';

import { createStore } from '@/core/async/store';
import { translate } from '@/i18n/i18n';
import { keepAwake } from '@/platform/keepAwake';
import { runInOneTab } from '@/platform/oneTab';

function createRun() {
  const store = createStore({ isRunning: false, cancelling: false });
  const actions = {
    begin() {
      keepAwake(true);
      store.set({ isRunning: true, cancelling: false });
    },
    /** Lifts the block. `shouldCancel` keeps its answer until the next run begins. */
    end() {
      keepAwake(false);
      store.set({ isRunning: false });
    },
    cancel() {
      if (store.get().isRunning) store.set({ cancelling: true });
    },
    isActive: () => store.get().isRunning,
    shouldCancel: () => store.get().cancelling,
  };
  return { store, actions };
}

/** Runs an import. One in another tab would find the same things missing, and add them a second time. */
export const importInOneTab = <Result>(work: () => Promise<Result>): Promise<Result> =>
  runInOneTab('vondrel-import', work, () => {
    throw new Error(translate('import.common.otherTab'));
  });

/** The flags of a screen's import. Between `begin` and `end` the screen cannot be left. */
export function useImportRun() {
  const navigation = useNavigation();
  const [{ store, actions }] = useState(createRun);
  useEffect(
    () =>
      navigation.addListener('beforeRemove', (event) => {
        if (actions.isActive()) event.preventDefault();
      }),
    [navigation, actions],
  );
  const { isRunning, cancelling } = useSyncExternalStore(store.subscribe, store.get);
  return { ...actions, isRunning, cancelling: isRunning && cancelling };
}

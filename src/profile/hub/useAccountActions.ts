import { useState } from 'react';

import { captureUser } from '@/core/account/userChange';
import { useAction } from '@/core/writing/useAction';
import type { TextKey } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { confirmAction } from '@/ui/sheet/confirmAction';

import { clearLibrary, clearWatchHistory, resetWatching } from './resets';
import { signOut } from './signOut';

type Question = 'resetWatching' | 'clearHistory' | 'clearLibrary' | 'clearLibraryConfirm';

const CONFIRM_LABELS = {
  resetWatching: 'profile.destructive.actions.reset',
  clearHistory: 'profile.destructive.actions.clearHistory',
  clearLibrary: 'profile.destructive.actions.clearLibrary',
  clearLibraryConfirm: 'profile.destructive.actions.confirmClearEverything',
} satisfies Record<Question, TextKey>;

type Reset = {
  questions: Question[];
  run: () => Promise<string>;
  doneTitle: string;
  errorTitle: string;
  /** For a failure without a message. */
  errorText: string;
};

function useReset(reset: Reset, afterwards: () => void) {
  const { t } = useTranslation();
  const action = useAction(reset.run, {
    tag: '[Profile] reset failed:',
    onSuccess(result) {
      showDialog(reset.doneTitle, result);
      afterwards();
    },
    onError: (message) => showDialog(reset.errorTitle, message || reset.errorText),
  });

  async function start() {
    const isSameUser = captureUser();
    for (const question of reset.questions) {
      const isConfirmed = await confirmAction({
        title: t(`profile.destructive.${question}Title`),
        message: t(`profile.destructive.${question}Body`),
        confirmLabel: t(CONFIRM_LABELS[question]),
        destructive: true,
      });
      if (!isConfirmed || !isSameUser()) return;
    }
    await action.run();
  }
  return { start: () => void start(), isBusy: action.isBusy };
}

export type AccountActions = ReturnType<typeof useAccountActions>;

/** The three resets with their confirmations, and the sign-out. */
export function useAccountActions(reloadHub: () => Promise<void>) {
  const { t } = useTranslation();
  const [isReloading, setIsReloading] = useState(false);
  function reload() {
    setIsReloading(true);
    void reloadHub().then(() => setIsReloading(false));
  }

  const titles = { doneTitle: t('common.done'), errorTitle: t('common.error') };
  const watching = useReset(
    {
      questions: ['resetWatching'],
      run: resetWatching,
      doneTitle: 'Done',
      errorTitle: 'Error',
      errorText: 'Could not reset Watching list.',
    },
    reload,
  );
  const history = useReset(
    {
      ...titles,
      questions: ['clearHistory'],
      run: () => clearWatchHistory(t),
      errorText: t('profile.destructive.errors.history'),
    },
    reload,
  );
  const library = useReset(
    {
      ...titles,
      questions: ['clearLibrary', 'clearLibraryConfirm'],
      run: () => clearLibrary(t),
      errorText: t('profile.destructive.errors.library'),
    },
    reload,
  );
  const leave = useAction(signOut, { tag: '[Profile] sign-out failed:' });

  const isResetting = watching.isBusy || history.isBusy || library.isBusy;
  const progress = isResetting || isReloading ? { done: isResetting ? 0 : 1, total: 1 } : null;
  return {
    resetWatching: watching.start,
    clearWatchHistory: history.start,
    clearLibrary: library.start,
    signOut: () => void leave.run(),
    isBusy: progress !== null || leave.isBusy,
    progress,
  };
}

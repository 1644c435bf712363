import { useSyncExternalStore } from 'react';

import { isQuickFeedbackOpen, subscribeQuickFeedbackOpen } from '@/feedback/quick/openState';
import { isModalOpen, subscribeOpenModals } from '@/ui/sheet/openModals';

/** Whether a prompt, sheet or menu is open or about to open: rewards wait until it is gone. */
export const mustRewardsWait = () => isQuickFeedbackOpen() || isModalOpen();

/** Calls the listener when that may have changed. */
export function subscribeRewardsWait(listener: () => void): () => void {
  const subscriptions = [subscribeQuickFeedbackOpen(listener), subscribeOpenModals(listener)];
  return () => subscriptions.forEach((unsubscribe) => unsubscribe());
}

export const useMustRewardsWait = () => useSyncExternalStore(subscribeRewardsWait, mustRewardsWait);

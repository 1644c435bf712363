import { onUserChange } from '@/core/account/userChange';
import { scheduleAfterUi } from '@/core/async/deferredWork';
import { navigationRef } from '@/core/navigation';

import type { QuickFeedbackItem } from './items';

export type QuickFeedbackCallbacks = { onSaved?: () => void; onClosed?: () => void };

/** Route parameters hold no functions, so the callbacks are kept here for the route. */
const waiting = new Map<string, QuickFeedbackCallbacks>();
let lastRequest = 0;
onUserChange(() => waiting.clear());

/** Returns a request's callbacks and removes them. */
export function consumeQuickFeedbackCallbacks(callbackId: string | undefined) {
  const callbacks = waiting.get(callbackId ?? '') ?? {};
  waiting.delete(callbackId ?? '');
  return callbacks;
}

/** Opens the prompt over the current screen after pending interactions. */
export function navigateToQuickFeedback(
  item: QuickFeedbackItem,
  { onSaved, onClosed }: QuickFeedbackCallbacks = {},
): void {
  lastRequest += 1;
  const callbackId = `qf-${lastRequest}`;
  waiting.set(callbackId, { onSaved, onClosed });
  scheduleAfterUi(
    () => {
      if (!waiting.has(callbackId)) return;
      if (navigationRef.isReady()) {
        navigationRef.navigate('QuickFeedback', { item, callbackId });
      } else consumeQuickFeedbackCallbacks(callbackId).onClosed?.();
    },
    { androidDelayMs: 450 },
  );
}

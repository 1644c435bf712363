import { scheduleAfterUi } from '@/core/deferredWork';
import { navigationRef } from '@/core/navigation';
import { onUserChange } from '@/core/userChange';

import type { QuickFeedbackItem } from './items';

export type QuickFeedbackCallbacks = { onSaved?: () => void; onClosed?: () => void };

/** Route parameters hold no functions, so the callbacks wait here for the route to take them. */
const waiting = new Map<string, QuickFeedbackCallbacks>();
let lastRequest = 0;
onUserChange(() => waiting.clear());

/** Takes the callbacks of a request; they are handed out once. */
export function consumeQuickFeedbackCallbacks(callbackId: string | undefined) {
  const callbacks = waiting.get(callbackId ?? '') ?? {};
  waiting.delete(callbackId ?? '');
  return callbacks;
}

/** Opens the prompt over whatever shows, once the screen has come to rest. */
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

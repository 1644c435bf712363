import { createUserValue } from '@/core/account/userValue';
import { createSignal, type Listener } from '@/core/async/signal';

let open = 0;
const changed = createSignal<boolean>();

/** Longer than a prompt takes to open after its tick. */
const EXPECTED_MS = 3000;
let expectation: ReturnType<typeof setTimeout> | undefined;

/** Whether a quick-feedback prompt is on screen or about to open; rewards wait until it is gone. */
export function isQuickFeedbackOpen(): boolean {
  return open > 0 || expectation !== undefined;
}

/** Call it when a prompt will follow, so that no reward flashes up before it. */
export function expectQuickFeedback(): void {
  clearTimeout(expectation);
  expectation = setTimeout(cancelExpectedQuickFeedback, EXPECTED_MS);
  changed.emit(true);
}

/** For a prompt that does not open after all. */
export function cancelExpectedQuickFeedback(): void {
  if (expectation === undefined) return;
  clearTimeout(expectation);
  expectation = undefined;
  changed.emit(isQuickFeedbackOpen());
}

export function notifyQuickFeedbackOpened(): void {
  open += 1;
  cancelExpectedQuickFeedback();
  changed.emit(true);
}

/** A prompt may be reported as closed twice, by its opener and by itself. */
export function notifyQuickFeedbackClosed(): void {
  open = Math.max(0, open - 1);
  changed.emit(isQuickFeedbackOpen());
}

/** Calls the listener with the current state, then on every open and close. */
export function subscribeQuickFeedbackOpen(listener: Listener<boolean>): () => void {
  const unsubscribe = changed.subscribe(listener);
  changed.call(listener, isQuickFeedbackOpen());
  return unsubscribe;
}

/** Whether the member wants the prompt, as last read or changed; null when that is not known yet. */
const promptEnabled = createUserValue<boolean | null>(null);

export const getCachedQuickFeedbackPromptEnabled = promptEnabled.get;
export const setCachedQuickFeedbackPromptEnabled = (value: unknown) =>
  promptEnabled.set(value !== false);

/*
 * Lets code that may have earned the user something ask for a check without knowing who performs
 * it. Badge requests wait for a pause, while XP requests go out at once.
 */
import { onUserChange } from './account/userChange';
import { createSignal } from './async/signal';

const BADGE_DELAY_MS = 700;

const badgeEvaluation = createSignal();
let badgeTimer: ReturnType<typeof setTimeout> | undefined;
// A request still waiting when the user changes must not fire for the next one.
onUserChange(() => clearTimeout(badgeTimer));

/** Requests a badge evaluation, debounced. */
export function requestBadgeEvaluation(): void {
  clearTimeout(badgeTimer);
  badgeTimer = setTimeout(badgeEvaluation.emit, BADGE_DELAY_MS);
}

export const subscribeBadgeEvaluation = badgeEvaluation.subscribe;

const xpFeedbackCheck = createSignal();

/** Requests an immediate check for newly granted XP. */
export const requestXpFeedbackCheck = () => xpFeedbackCheck.emit();
export const subscribeXpFeedbackCheck = xpFeedbackCheck.subscribe;

import { createSignal } from './signal';
import { onUserChange } from './userChange';

const BADGE_DELAY_MS = 700;

const badgeEvaluation = createSignal();
let badgeTimer: ReturnType<typeof setTimeout> | undefined;
onUserChange(() => clearTimeout(badgeTimer));

/** Asks for a look at the member's badges; requests that follow each other closely cost one look. */
export function requestBadgeEvaluation(): void {
  clearTimeout(badgeTimer);
  badgeTimer = setTimeout(badgeEvaluation.emit, BADGE_DELAY_MS);
}

export const subscribeBadgeEvaluation = badgeEvaluation.subscribe;

const xpFeedbackCheck = createSignal();

/** Asks for a look at newly granted XP, at once. */
export const requestXpFeedbackCheck = () => xpFeedbackCheck.emit();
export const subscribeXpFeedbackCheck = xpFeedbackCheck.subscribe;

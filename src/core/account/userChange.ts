import { createSignal } from '@/core/async/signal';

const changed = createSignal();
/** Undefined until the client first reports a user or a sign-out. */
let knownUserId: string | null | undefined;
let changeCount = 0;

/**
 * Registers what to clear when the user signs out or another one signs in. Every module that caches
 * user data calls this once, at its top level. The listener must not await the backend client.
 */
export const onUserChange = changed.subscribe;

/** Call before a request; the returned check tells afterwards whether the user is still the same. */
export function captureUser(): () => boolean {
  const countAtStart = changeCount;
  return () => changeCount === countAtStart;
}

/** Whether a record belongs to the user who is signed in now. */
export const isOwnRecord = (record: { user_id: string }) =>
  knownUserId === undefined || knownUserId === record.user_id;

/** Called by the backend client. Restoring the session at launch is not a change. */
export function reportSessionUser(userId: string | null): void {
  const isChange = knownUserId === undefined ? userId === null : knownUserId !== userId;
  knownUserId = userId;
  if (!isChange) return;
  changeCount += 1;
  changed.emit();
}

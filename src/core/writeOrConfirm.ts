import { withTimeout } from './timeout';
import { captureUser } from './userChange';

/** How long the failure of a write is held back to see whether it arrived after all. */
export const ARRIVAL_CHECK_MS = 3_000;

/**
 * Awaits a write. A failure may only be a lost response, so `hasArrived` then reads what is stored.
 * Throws the write's error unless that confirms it in time, for the same user.
 */
export async function writeOrConfirm(
  write: () => PromiseLike<unknown>,
  hasArrived: () => Promise<boolean>,
  timeoutMs = ARRIVAL_CHECK_MS,
): Promise<void> {
  const isSameUser = captureUser();
  try {
    await write();
  } catch (error) {
    const isStored = isSameUser() && (await withTimeout(timeoutMs, hasArrived).catch(() => false));
    if (!isStored || !isSameUser()) throw error;
  }
}

import { logWarning } from '@/core/log';

/** The longest wait for an idle moment. */
const IDLE_TIMEOUT_MS = 1_000;

function runLater(work: () => unknown, delayMs: number): void {
  setTimeout(async () => {
    try {
      await work();
    } catch (error) {
      logWarning('[deferred] work failed:', error);
    }
  }, delayMs);
}

/**
 * Runs the work a little after touches and animations have finished. Returns a function that cancels
 * it; work that has already started can ask `isCancelled`. `androidDelayMs` is the wait on every platform.
 */
export function scheduleAfterUi(
  work: (isCancelled: () => boolean) => unknown,
  { androidDelayMs = 200 } = {},
): () => void {
  let cancelled = false;
  const start = () => runLater(() => cancelled || work(() => cancelled), androidDelayMs);
  // Not every browser has idle callbacks.
  if (typeof requestIdleCallback === 'function') {
    requestIdleCallback(start, { timeout: IDLE_TIMEOUT_MS });
  } else setTimeout(start, 0);
  return () => {
    cancelled = true;
  };
}

/**
 * Lets a tick's animation render its first frames before the work starts, on every platform. It does not
 * wait for an idle moment: on a slow device that animation keeps one from coming.
 */
export function deferAndroidTickWork(work: () => unknown, { delayMs = 80 } = {}): void {
  runLater(work, delayMs);
}

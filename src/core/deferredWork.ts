/** Waits for a moment without touches and animations, but not for ever. */
const LONGEST_WAIT_MS = 1_000;

function whenIdle(work: () => void): void {
  // Not every browser tells when it is idle.
  if (typeof requestIdleCallback === 'function') {
    requestIdleCallback(work, { timeout: LONGEST_WAIT_MS });
  } else setTimeout(work, 0);
}

/** Runs the work once touches and animations have finished, and a little later. */
export function scheduleAfterUi(work: () => unknown, { androidDelayMs = 200 } = {}): void {
  whenIdle(() => {
    setTimeout(async () => {
      try {
        await work();
      } catch {
        // Nobody waits for the work, so nobody hears of its failure.
      }
    }, androidDelayMs);
  });
}

/** Gives a tick's own animation its first frames before the work of the tick. */
export function deferAndroidTickWork(work: () => unknown, { delayMs = 80 } = {}): void {
  scheduleAfterUi(work, { androidDelayMs: delayMs });
}

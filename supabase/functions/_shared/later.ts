/** Hosted functions stop after their response unless they register the work that goes on. */
declare const EdgeRuntime: { waitUntil(work: Promise<unknown>): void } | undefined;

/** Lets work continue after the response has been sent. A failure is only logged. */
export function later(work: Promise<unknown>) {
  const finished = work.catch((error) => console.warn('[functions] later:', error));
  if (typeof EdgeRuntime !== 'undefined') EdgeRuntime.waitUntil(finished);
}

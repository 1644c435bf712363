/** Lets work go on after the answer has been sent. A failure is only logged. */
export function later(work: Promise<unknown>) {
  const finished = work.catch((error) => console.warn('[functions] later:', error));
  if (typeof EdgeRuntime !== 'undefined') EdgeRuntime.waitUntil(finished);
}

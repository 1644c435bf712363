/** A server on the same computer still responds then, so a request that somebody waits for must be tried first. */
export function isKnownOffline(): boolean {
  return navigator.onLine === false;
}

/** A server on the same computer still responds then, so ask only after a request has failed. */
export function isKnownOffline(): boolean {
  return navigator.onLine === false;
}

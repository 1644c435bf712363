/** Whether the device is known to have no network. The phone does not report it. */
export function isKnownOffline(): boolean {
  return false;
}

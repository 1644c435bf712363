import { activateKeepAwakeAsync, deactivateKeepAwake } from 'expo-keep-awake';

const TAG = 'vondrel';

/** Keeps the screen on, or lets it turn off again. A phone with a dark screen suspends the app. */
export function keepAwake(isNeeded: boolean): void {
  (isNeeded ? activateKeepAwakeAsync(TAG) : deactivateKeepAwake(TAG)).catch(() => {});
}

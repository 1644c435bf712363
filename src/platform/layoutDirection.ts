import { I18nManager } from 'react-native';

/** Whether this run is laid out from right to left; that is fixed until the next start. */
export function isLayoutRightToLeft(): boolean {
  return I18nManager.getConstants().isRTL;
}

/** Sets the direction of the next start; the phone keeps it. */
export function forceLayoutDirection(rightToLeft: boolean): void {
  I18nManager.allowRTL(rightToLeft);
  I18nManager.forceRTL(rightToLeft);
}

/** The phone mirrors "left" and "right" of text alignment in a run from right to left. */
export const MIRRORS_TEXT_ALIGN = true;

/** Starts the app afresh, where an app can do that by itself. */
export const restartApp: (() => void) | null = null;

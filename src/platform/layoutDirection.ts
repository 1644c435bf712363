import { I18nManager } from 'react-native';

/** Whether the layout is right-to-left; that is fixed until the next start. */
export function isLayoutRightToLeft(): boolean {
  return I18nManager.getConstants().isRTL;
}

/** Sets the direction of the next start; the phone keeps it. */
export function forceLayoutDirection(rightToLeft: boolean): void {
  I18nManager.allowRTL(rightToLeft);
  I18nManager.forceRTL(rightToLeft);
}

/** The phone mirrors "left" and "right" of text alignment in a right-to-left layout. */
export const MIRRORS_TEXT_ALIGN = true;

/**
 * Opens a text that reads from left to right. Android ignores `writingDirection` and goes by the first
 * letter, or by the layout for a text without any: "8 / 10" would become "10 / 8".
 */
export const LEFT_TO_RIGHT_MARK = isLayoutRightToLeft() ? '\u200E' : '';

/** Whether a horizontal list knows which of its items are in view. */
export const VIRTUALISES_ROWS = true;

/** Restarts the app; null where the platform doesn't allow that. */
export const restartApp: (() => void) | null = null;

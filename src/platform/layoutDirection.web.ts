import { LOCALE_STORAGE_KEY } from './localeKey';
import './clampedText.web.css';

// Set once, as this module loads: a change of language mirrors the page only at the next load.
const rightToLeft = window.localStorage.getItem(LOCALE_STORAGE_KEY) !== 'en';
document.documentElement.dir = rightToLeft ? 'rtl' : 'ltr';
document.documentElement.lang = rightToLeft ? 'fa' : 'en';

/** Whether this page is laid out from right to left; that is fixed until the next load. */
export function isLayoutRightToLeft(): boolean {
  return rightToLeft;
}

/** Nothing to set: the next load reads the stored language. */
export function forceLayoutDirection(): void {}

/** In the browser "left" and "right" of text alignment are not mirrored. */
export const MIRRORS_TEXT_ALIGN = false;

/** Not needed: the browser knows `writingDirection`. */
export const LEFT_TO_RIGHT_MARK = '';

/** The browser's list misreads the negative scroll offsets of a right-to-left row. */
export const VIRTUALISES_ROWS = !rightToLeft;

export const restartApp: (() => void) | null = () => window.location.reload();

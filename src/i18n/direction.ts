import { forceLayoutDirection, isLayoutRightToLeft } from '@/platform/layoutDirection';

import { isRtlLocale } from './locales';

let startDirection: boolean | undefined;
let appliedDirection: boolean | undefined;

/**
 * Sets the layout direction for the next start. True when the locale reads the other way than this
 * run was started, so that only a restart shows it right.
 */
export function applyRtlForLocale(locale: string): boolean {
  startDirection ??= isLayoutRightToLeft();
  const wanted = isRtlLocale(locale);
  if (wanted !== appliedDirection) {
    appliedDirection = wanted;
    forceLayoutDirection(wanted);
  }
  return wanted !== startDirection;
}

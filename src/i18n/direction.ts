import { forceLayoutDirection, isLayoutRightToLeft } from '@/platform/layoutDirection';

import { isRtlLocale } from './locales';

let startDirection: boolean | undefined;
let appliedDirection: boolean | undefined;

/**
 * Sets the layout direction for the next launch. Returns true if it differs from the current
 * direction, so that a restart is needed.
 */
export function applyRtlForLocale(locale: string): boolean {
  startDirection ??= isLayoutRightToLeft();
  const isRtl = isRtlLocale(locale);
  if (isRtl !== appliedDirection) {
    appliedDirection = isRtl;
    forceLayoutDirection(isRtl);
  }
  return isRtl !== startDirection;
}

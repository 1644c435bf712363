import { isLayoutRightToLeft } from '@/platform/layoutDirection';

const rightToLeft = isLayoutRightToLeft();

/** Icon names for the current layout direction: forward is the reading direction. */
export const CHEVRON_FORWARD = rightToLeft ? 'chevron-back' : 'chevron-forward';
export const CHEVRON_BACK = rightToLeft ? 'chevron-forward' : 'chevron-back';
export const ARROW_FORWARD = rightToLeft ? 'arrow-back' : 'arrow-forward';
export const ARROW_BACK = rightToLeft ? 'arrow-forward' : 'arrow-back';

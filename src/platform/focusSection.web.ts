import { focusArea } from './keepFocus.web';

/** In a browser a native layout event names its element. */
export function focusSection(layoutEvent: { target?: HTMLElement } | undefined): void {
  if (layoutEvent?.target) focusArea(layoutEvent.target);
}

import { useLayoutEffect } from 'react';

/** What had the focus before a sheet, or the first of several in a row, took it. */
let opener: Element | null = null;

/** By then a closed sheet has faded out. */
const FADED_MS = 400;

/** For the opener, which a closing modal focuses: the sheet's action may have scrolled the page. */
function focusWithoutScroll(this: HTMLElement): void {
  HTMLElement.prototype.focus.call(this, { preventScroll: true });
}

/**
 * A modal restores the focus to its opener. When one sheet replaces another that element is gone,
 * so the focus returns to the opener of the first.
 */
export function useReturnFocus(isOpen: boolean): void {
  useLayoutEffect(() => {
    if (!isOpen) return;
    const focused = document.activeElement;
    if (focused instanceof HTMLElement) focused.focus = focusWithoutScroll;
    if (!focused?.closest('[role=dialog]')) opener = focused;
    return () => {
      setTimeout(() => {
        const isLost = document.activeElement === document.body;
        if (isLost && opener instanceof HTMLElement) opener.focus();
      }, FADED_MS);
    };
  }, [isOpen]);
}

import { useLayoutEffect } from 'react';

/** What had the focus before a sheet, or the first of several in a row, took it. */
let opener: HTMLElement | null = null;

// Not read when a sheet opens: a field in it that focuses itself already has the focus by then.
document.addEventListener('focusin', ({ target }) => {
  // Sheets, and alerts above them, lie outside the root.
  if (target instanceof HTMLElement && target.closest('#root')) opener = target;
});
document.addEventListener('focusout', ({ target, relatedTarget }) => {
  if (target === opener && !relatedTarget) opener = null;
});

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
    for (const element of [document.activeElement, opener])
      if (element instanceof HTMLElement) element.focus = focusWithoutScroll;
    return () => {
      setTimeout(() => {
        if (document.activeElement === document.body) opener?.focus();
      }, FADED_MS);
    };
  }, [isOpen]);
}

/** A button that is disabled while it is busy loses the focus in a browser. This gives it back afterwards. */
export function returnFocusToBusyButtons(): void {
  let lastFocused: EventTarget | null = null;
  document.addEventListener('focusin', ({ target }) => (lastFocused = target));
  new MutationObserver((changes) => {
    // Unless something else has taken the focus since.
    if (document.activeElement !== document.body) return;
    const button = changes.find(({ target }) => target === lastFocused)?.target;
    if (button instanceof HTMLButtonElement) button.focus({ preventScroll: true });
  }).observe(document.body, { subtree: true, attributeFilter: ['disabled'] });
}

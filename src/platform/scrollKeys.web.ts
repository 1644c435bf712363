/** How far each key scrolls, in heights of the page, whose end lies under the floating bars. */
const DISTANCES: Record<string, number> = {
  ' ': 0.75,
  PageDown: 0.75,
  PageUp: -0.75,
  ArrowDown: 0.05,
  ArrowUp: -0.05,
  // Past either end.
  End: 1e4,
  Home: -1e4,
};

function canScroll(element: Element): boolean {
  const { overflowY } = getComputedStyle(element);
  return overflowY === 'auto' && element.scrollHeight > element.clientHeight;
}

/**
 * The browser scrolls what the focus is in. On a screen that has just opened, and on a tab button, the
 * focus is in nothing that scrolls; then these keys move what lies in the middle of the window.
 */
document.addEventListener('keydown', (event) => {
  const distance = DISTANCES[event.key];
  const { target } = event;
  if (!distance || event.defaultPrevented || event.ctrlKey || event.altKey || event.metaKey) return;
  if (!(target instanceof Element) || target.matches('input, textarea')) return;
  for (let outer: Element | null = target; outer; outer = outer.parentElement)
    if (canScroll(outer)) return;

  const modal = target.closest('[aria-modal]');
  const page = document
    .elementsFromPoint(window.innerWidth / 2, window.innerHeight * 0.6)
    .find((element) => canScroll(element) && (!modal || modal.contains(element)));
  if (!page) return;
  event.preventDefault();
  const isUpward = event.key === ' ' && event.shiftKey;
  page.scrollBy({
    top: page.clientHeight * (isUpward ? -distance : distance),
    behavior: event.repeat ? 'instant' : 'smooth',
  });
});

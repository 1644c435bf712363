import { focusArea } from './keepFocus.web';

const SCROLL_KEYS = [' ', 'PageDown', 'PageUp', 'ArrowDown', 'ArrowUp', 'End', 'Home'];

function canScroll(element: Element): boolean {
  const { overflowY } = getComputedStyle(element);
  return overflowY === 'auto' && element.scrollHeight > element.clientHeight;
}

/**
 * A browser scrolls the container that holds the focus. On a screen that has just opened, and on a tab button,
 * no container around the focus scrolls, so it first moves to the one in the middle of the window.
 */
document.addEventListener('keydown', ({ key, target, defaultPrevented }) => {
  if (!SCROLL_KEYS.includes(key) || defaultPrevented || !(target instanceof HTMLElement)) return;
  // Space presses a control.
  if (target.matches('input, textarea') || (key === ' ' && target.tabIndex === 0)) return;
  for (let outer: Element | null = target; outer; outer = outer.parentElement)
    if (canScroll(outer)) return;

  const scope = target.closest('[aria-modal]') ?? document;
  const page = document
    .elementsFromPoint(window.innerWidth / 2, window.innerHeight * 0.6)
    .filter((element) => element instanceof HTMLDivElement)
    .find((element) => canScroll(element) && scope.contains(element));
  if (page) focusArea(page);
});

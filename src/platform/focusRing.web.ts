import './focusRing.web.css';

let wasClicked = false;
document.addEventListener('pointerdown', () => (wasClicked = true), true);
document.addEventListener(
  'keydown',
  ({ isTrusted }) => {
    // The Escape that stands for the browser's back button is no key press.
    if (!isTrusted) return;
    wasClicked = false;
    document.activeElement?.removeAttribute('data-clicked');
  },
  true,
);

/** How far the ring reaches beyond its element. */
const RING_REACH = 4;

/** Whether a row that scrolls, or another container, cuts off what is drawn around the element. */
function isCutOff(element: Element): boolean {
  const { top, right, bottom, left } = element.getBoundingClientRect();
  for (let parent = element.parentElement; parent; parent = parent.parentElement) {
    if (getComputedStyle(parent).overflow === 'visible') continue;
    const frame = parent.getBoundingClientRect();
    const room = [top - frame.top, frame.right - right, frame.bottom - bottom, left - frame.left];
    if (Math.min(...room) < RING_REACH) return true;
  }
  return false;
}

// Safari also shows the ring on what a script focuses after a click, such as a dialog's first button.
document.addEventListener('focusin', ({ target }) => {
  if (!(target instanceof Element)) return;
  target.toggleAttribute('data-clicked', wasClicked);
  // By the next frame the browser has scrolled to the element.
  requestAnimationFrame(() => target.toggleAttribute('data-ring-inside', isCutOff(target)));
});

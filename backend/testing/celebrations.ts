/**
 * A script for the page that ends level-ups and badge celebrations as they appear, and hides XP
 * toasts. They come at any moment, also from other browsers signed in as the same member. While they
 * fade, they have no role, or a dialog of the journey would be one of two. Clicks go through them: one that
 * appears between press and release would swallow the journey's own click.
 */
export const SKIP_CELEBRATIONS = `addEventListener('DOMContentLoaded', () => {
  const style = document.createElement('style');
  style.textContent = '.celebration, .celebration * { pointer-events: none !important } [role=status][aria-label*=" XP. "] { display: none }';
  document.head.append(style);
});
new MutationObserver(() => {
  document.querySelector('[aria-label="Level up"], [aria-label="Badge Earned"]')?.closest('body > *').classList.add('celebration');
  document.querySelector('[aria-label="Dismiss level up"]')?.click();
  document.querySelector('[aria-label="Badge Earned"] :is([aria-label="View All"], [aria-label="Done"], [aria-label="Continue"])')?.click();
  document.querySelector('[role=dialog]:is([aria-label="Level up"], [aria-label="Badge Earned"])')?.removeAttribute('role');
}).observe(document, { childList: true, subtree: true, attributeFilter: ['role'] })`;

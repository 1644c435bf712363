/**
 * A script for the page that ends level-ups and badge celebrations as they appear, and empties XP
 * toasts. They come at any moment, also from other browsers signed in as the same member.
 */
export const SKIP_CELEBRATIONS = `new MutationObserver(() => {
  document.querySelector('[aria-label="Dismiss level up"]')?.click();
  document.querySelector('[aria-label="Badge Earned"] :is([aria-label="View All"], [aria-label="Done"], [aria-label="Continue"])')?.click();
  const toast = document.querySelector('[role=status][aria-label*=" XP. "]');
  toast?.removeAttribute('aria-label');
  toast?.replaceChildren();
}).observe(document, { childList: true, subtree: true })`;

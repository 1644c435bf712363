type Navigation = { isReady: () => boolean; canGoBack: () => boolean; goBack: () => void };

let navigation: Navigation | undefined;
/** Whether our extra history entry is on top, so that the back button pops it first. */
let hasEntry = false;

// After a reload, Firefox would open the next title where the last one had been scrolled to.
window.history.scrollRestoration = 'manual';

/** Makes the browser's back button close a sheet or a screen. Call it on every navigation. */
export function followBackButton(screens: Navigation): void {
  navigation = screens;
  if (hasEntry) return;
  window.history.pushState(null, '');
  hasEntry = true;
}

window.addEventListener('popstate', () => {
  if (!hasEntry || !navigation) return;
  hasEntry = false;
  const escape = new KeyboardEvent('keydown', { key: 'Escape', cancelable: true });
  const closedSheet = !document.dispatchEvent(escape);
  if (!closedSheet && !(navigation.isReady() && navigation.canGoBack())) {
    window.history.back();
    return;
  }
  if (!closedSheet) navigation.goBack();
  followBackButton(navigation);
});

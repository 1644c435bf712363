type Navigation = { isReady: () => boolean; canGoBack: () => boolean; goBack: () => void };

let navigation: Navigation | undefined;
/** Whether the page has an entry of ours in the browser's history, which the back button takes first. */
let hasEntry = false;

/** Has the browser's back button close a sheet or a screen, as a phone's does; called as screens change. */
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

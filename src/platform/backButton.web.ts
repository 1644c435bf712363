type Navigation = { isReady: () => boolean; canGoBack: () => boolean; goBack: () => void };

let navigation: Navigation | undefined;

/** The state of our extra history entry, which the back button pops first. It outlives a reload. */
const ENTRY_STATE = 'vondrel-back';

// After a reload, Firefox would open the next title where the last one had been scrolled to.
window.history.scrollRestoration = 'manual';

const hasEntry = () => window.history.state === ENTRY_STATE;

function addEntry(): void {
  if (!hasEntry()) window.history.pushState(ENTRY_STATE, '');
}

/** Makes the browser's back button close a sheet or a screen. */
export function followBackButton(screens: Navigation): void {
  navigation = screens;
  // The back button skips entries that were added before the first press in the page.
  for (const press of ['pointerup', 'keyup', 'click']) {
    window.addEventListener(press, addEntry, true);
  }
}

window.addEventListener('popstate', () => {
  // The forward button leads to the entry.
  if (hasEntry() || !navigation) return;
  const escape = new KeyboardEvent('keydown', { key: 'Escape', cancelable: true });
  const closedSheet = !document.dispatchEvent(escape);
  if (!closedSheet && !(navigation.isReady() && navigation.canGoBack())) {
    window.history.back();
    return;
  }
  if (!closedSheet) navigation.goBack();
  addEntry();
});

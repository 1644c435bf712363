import './dialog.web.css';

/**
 * A `<dialog>` in the app's theme, which may differ from the system's. The browser's back button cancels
 * it, as Escape does.
 */
export function createDialogElement(): HTMLDialogElement {
  const dialog = document.createElement('dialog');
  dialog.className = 'vondrel-dialog';
  const { colorScheme } = getComputedStyle(document.documentElement);
  dialog.classList.toggle('dark', colorScheme === 'dark');

  function cancelOnBack(event: KeyboardEvent) {
    if (!dialog.isConnected) return document.removeEventListener('keydown', cancelOnBack, true);
    // The Escape that stands for the back button is sent to the document.
    if (event.key !== 'Escape' || event.target !== document) return;
    const isOnTop = [...document.querySelectorAll('dialog')].at(-1) === dialog;
    if (!isOnTop || event.defaultPrevented) return;
    event.preventDefault();
    dialog.dispatchEvent(new Event('cancel', { cancelable: true }));
  }
  document.addEventListener('keydown', cancelOnBack, true);
  return dialog;
}

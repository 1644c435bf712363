import './dialog.web.css';

/** A `<dialog>` in the app's theme, which may differ from the system's. */
export function createDialogElement(): HTMLDialogElement {
  const dialog = document.createElement('dialog');
  dialog.className = 'vondrel-dialog';
  const { colorScheme } = getComputedStyle(document.documentElement);
  dialog.classList.toggle('dark', colorScheme === 'dark');
  return dialog;
}

import './dialog.web.css';

/** A dialog of the browser in the app's theme, which style sheets alone do not know. */
export function createDialogElement(): HTMLDialogElement {
  const dialog = document.createElement('dialog');
  dialog.className = 'vondrel-dialog';
  const { colorScheme } = getComputedStyle(document.documentElement);
  dialog.classList.toggle('dark', colorScheme === 'dark');
  return dialog;
}

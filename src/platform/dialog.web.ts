import type { DialogButton } from './dialog';
import { createDialogElement } from './dialogElement.web';
import { dialogLabel } from './dialogLabels';
import { directionMark } from './directionMark';

/**
 * The browser's own modal dialog: it keeps the focus inside and lies above everything. Escape presses
 * the button that cancels, or the only one.
 */
export function showDialog(title: string, message?: string, buttons?: DialogButton[]): void {
  const choices: DialogButton[] = buttons?.length ? buttons : [{ text: dialogLabel('ok') }];
  const dialog = createDialogElement();
  dialog.setAttribute('role', 'alertdialog');
  dialog.dir = 'auto';

  const heading = document.createElement('h2');
  heading.append(isolated(title));
  dialog.append(heading);
  dialog.setAttribute('aria-label', title);
  if (message) {
    const text = document.createElement('p');
    text.append(isolated(message));
    dialog.append(text);
  }

  function answer(choice: DialogButton) {
    dialog.close();
    dialog.remove();
    ignoreRestOfDoubleTap();
    choice.onPress?.();
  }

  const row = document.createElement('div');
  row.className = choices.length > 2 ? 'column' : 'row';
  for (const choice of choices) {
    const button = document.createElement('button');
    button.type = 'button';
    button.textContent = choice.text;
    button.className = choice.style ?? 'default';
    button.addEventListener('click', () => answer(choice));
    row.append(button);
  }
  dialog.append(row);

  dialog.addEventListener('cancel', (event) => {
    event.preventDefault();
    const fallback = choices.find((choice) => choice.style === 'cancel') ?? choices[0];
    if (fallback && (fallback.style === 'cancel' || choices.length === 1)) answer(fallback);
  });
  // A browser closes it at the third Escape, even if the first two were prevented.
  dialog.addEventListener('close', () => {
    if (dialog.isConnected) dialog.showModal();
  });
  // The app's own key handlers would take the Escape for the screen below.
  dialog.addEventListener('keydown', (event) => event.stopPropagation());

  document.body.append(dialog);
  dialog.showModal();
  ignoreRestOfDoubleTap();
}

/** The second tap would press what has taken the first one's place, such as the next confirmation. */
function ignoreRestOfDoubleTap(): void {
  const ignore = (event: MouseEvent) => event.detail > 1 && event.stopPropagation();
  window.addEventListener('click', ignore, { capture: true, once: true });
}

/** Keeps its own direction and leaves the dialog's to the buttons, which are in the app's language. */
function isolated(text: string): HTMLElement {
  const element = document.createElement('bdi');
  element.textContent = directionMark(text) + text;
  return element;
}

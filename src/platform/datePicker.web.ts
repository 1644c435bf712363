import type { DateRequest } from './datePicker';
import { createDialogElement } from './dialogElement.web';
import { dialogLabel } from './dialogLabels';
import './datePicker.web.css';

const pad = (number: number) => String(number).padStart(2, '0');

/** A local day as a date input writes it. */
function dayOf(date: Date): string {
  return `${date.getFullYear()}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`;
}

/** The day at the time of day of the start date, as the phone's picker returns it. */
function onDay(day: string, start: Date): Date {
  const [year = 0, month = 1, date = 1] = day.split('-').map(Number);
  const picked = new Date(start);
  picked.setFullYear(year, month - 1, date);
  return picked;
}

/** Asks for a day with the browser's date input; null when it is dismissed. */
export function pickDate({ start, latest }: DateRequest): Promise<Date | null> {
  return new Promise((resolve) => {
    const dialog = createDialogElement();
    dialog.classList.add('vondrel-date');
    dialog.setAttribute('aria-label', dialogLabel('date'));

    const form = document.createElement('form');
    const input = document.createElement('input');
    input.type = 'date';
    input.required = true;
    input.value = dayOf(start);
    input.max = dayOf(latest);
    input.setAttribute('aria-label', dialogLabel('date'));

    const row = document.createElement('div');
    const cancel = button(dialogLabel('cancel'), 'button');
    cancel.className = 'cancel';
    row.append(cancel, button(dialogLabel('ok'), 'submit'));
    form.append(input, row);
    dialog.append(form);

    function answer(date: Date | null) {
      dialog.close();
      dialog.remove();
      resolve(date);
    }
    cancel.addEventListener('click', () => answer(null));
    // The browser submits the form only with a valid day up to the latest.
    form.addEventListener('submit', (event) => {
      event.preventDefault();
      answer(onDay(input.value, start));
    });
    dialog.addEventListener('cancel', (event) => {
      event.preventDefault();
      answer(null);
    });
    // A press on the backdrop has the dialog itself for its target.
    dialog.addEventListener('click', (event) => {
      if (event.target === dialog) answer(null);
    });
    dialog.addEventListener('keydown', (event) => event.stopPropagation());

    document.body.append(dialog);
    dialog.showModal();
  });
}

function button(text: string, type: 'button' | 'submit'): HTMLButtonElement {
  const element = document.createElement('button');
  element.type = type;
  element.textContent = text;
  return element;
}

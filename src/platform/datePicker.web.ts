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
export async function pickDate({ start, earliest, latest }: DateRequest): Promise<Date | null> {
  const day = await ask('date', {
    value: dayOf(start),
    // Refuses a year typed with two digits, which the input reads as one of the first century.
    min: earliest ? dayOf(earliest) : '1900-01-01',
    max: latest ? dayOf(latest) : '',
  });
  return day ? onDay(day, start) : null;
}

/** Asks for a time of day on the day of `start`; null when the dialog is dismissed. */
export async function pickTime(start: Date): Promise<Date | null> {
  const time = await ask('time', { value: `${pad(start.getHours())}:${pad(start.getMinutes())}` });
  if (!time) return null;
  const [hours = 0, minutes = 0] = time.split(':').map(Number);
  return new Date(new Date(start).setHours(hours, minutes, 0, 0));
}

type InputValues = { value: string; min?: string; max?: string };

function ask(type: 'date' | 'time', values: InputValues): Promise<string | null> {
  return new Promise((resolve) => {
    const dialog = createDialogElement();
    dialog.classList.add('vondrel-date');
    dialog.setAttribute('aria-label', dialogLabel(type));

    const form = document.createElement('form');
    const input = document.createElement('input');
    Object.assign(input, { type, required: true }, values);
    input.setAttribute('aria-label', dialogLabel(type));

    const row = document.createElement('div');
    const cancel = button(dialogLabel('cancel'), 'button');
    cancel.className = 'cancel';
    row.append(cancel, button(dialogLabel('ok'), 'submit'));
    form.append(input, row);
    dialog.append(form);

    function answer(value: string | null) {
      dialog.close();
      dialog.remove();
      resolve(value);
    }
    cancel.addEventListener('click', () => answer(null));
    // The browser submits the form only with a valid value within the limits.
    form.addEventListener('submit', (event) => {
      event.preventDefault();
      answer(input.value);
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

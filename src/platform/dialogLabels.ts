type DialogLabel = 'ok' | 'cancel' | 'date' | 'time';

let translate: (label: DialogLabel) => string = (label) => label;

/** The browser's dialogs get their own words from the translation runtime, which registers here. */
export function translateDialogLabelsWith(translator: typeof translate): void {
  translate = translator;
}

export function dialogLabel(label: DialogLabel): string {
  return translate(label);
}

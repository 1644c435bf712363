/** Marks a control as the selected one among its neighbours. */
export function selectedProps(selected: boolean | undefined, _role: string | undefined): object {
  return { 'aria-selected': selected };
}

/** What a screen reader says after a control's name. */
export function hintProps(hint: string | undefined): object {
  return { accessibilityHint: hint };
}

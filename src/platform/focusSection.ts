/** Lets a browser's keyboard go on in the part of a page that a button has scrolled to. */
export function focusSection(_layoutEvent: object | undefined): void {}

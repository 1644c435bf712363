/** The phone's back button reaches the screens by itself. */
export function followBackButton(_screens: object): void {}

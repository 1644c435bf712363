/** On a phone the navigator handles the back button. */
export function followBackButton(_screens: object): void {}

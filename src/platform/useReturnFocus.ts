/** Only a browser keeps track of what has the focus. */
export function useReturnFocus(_isOpen: boolean): void {}

/** The phone has no Escape key; its back button is handled where the app listens to it. */
export function useEscape(_onEscape: () => void, _enabled = true): void {}

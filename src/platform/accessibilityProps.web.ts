/** ARIA allows `aria-selected` on few roles: a button is "pressed", anything else "current". */
export function selectedProps(selected: boolean | undefined, role: string | undefined): object {
  if (role === 'tab' || role === 'option') return { 'aria-selected': selected };
  return role === 'button' ? { 'aria-pressed': selected } : { 'aria-current': selected };
}

/** react-native-web forwards neither `accessibilityHint` nor `aria-description`. */
export function nameProps(name: string | undefined, hint: string | undefined): object {
  if (!hint) return { accessibilityLabel: name };
  return {
    accessibilityLabel: name,
    ref(element: HTMLElement | null) {
      element?.setAttribute('aria-description', hint);
      return () => element?.removeAttribute('aria-description');
    },
  };
}

/** Browsers go by the role and `aria-live` themselves. */
export function liveProps(_props: object): object | undefined {
  return undefined;
}

const ARROW_KEYS: Record<string, 1 | -1> = {
  ArrowRight: 1,
  ArrowUp: 1,
  ArrowLeft: -1,
  ArrowDown: -1,
};

/** In a browser a slider is a tab stop that the arrow keys move. */
export function adjustableProps(step: (direction: 1 | -1) => void): object {
  return {
    tabIndex: 0,
    onKeyDown(event: KeyboardEvent) {
      const direction = ARROW_KEYS[event.key];
      if (!direction) return;
      event.preventDefault();
      step(direction);
    },
  };
}

/** A merely transparent layer would keep its tab stops. */
export const HIDDEN_LAYER: object = { visibility: 'hidden' };

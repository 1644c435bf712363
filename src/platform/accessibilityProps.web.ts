/** ARIA allows `aria-selected` on few roles: a button is "pressed", anything else "current". */
export function selectedProps(selected: boolean | undefined, role: string | undefined): object {
  if (role === 'tab' || role === 'option') return { 'aria-selected': selected };
  return role === 'button' ? { 'aria-pressed': selected } : { 'aria-current': selected };
}

/** react-native-web forwards neither `accessibilityHint` nor `aria-description`. */
export function hintProps(hint: string | undefined): object {
  if (!hint) return {};
  return {
    ref(element: HTMLElement | null) {
      element?.setAttribute('aria-description', hint);
      return () => element?.removeAttribute('aria-description');
    },
  };
}

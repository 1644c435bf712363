import type { AccessibilityState } from 'react-native';

/** The state of a control in the form that the phone and the browser both understand. */
export function ariaState(state: AccessibilityState | undefined) {
  return {
    'aria-busy': state?.busy,
    'aria-checked': state?.checked,
    'aria-disabled': state?.disabled,
    'aria-expanded': state?.expanded,
    'aria-selected': state?.selected,
  };
}

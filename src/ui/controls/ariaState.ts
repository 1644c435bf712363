import type { AccessibilityState } from 'react-native';

import { selectedProps } from '@/platform/accessibilityProps';

/** A control's state as the props that both the phone and the browser understand. */
export function ariaState(state: AccessibilityState | undefined, role = 'button') {
  return {
    'aria-busy': state?.busy,
    'aria-checked': state?.checked,
    'aria-disabled': state?.disabled,
    'aria-expanded': state?.expanded,
    ...selectedProps(state?.selected, role),
  };
}

import type { ViewProps } from 'react-native';

/** Marks a control as the selected one among its neighbours. */
export function selectedProps(selected: boolean | undefined, _role: string | undefined): object {
  return { 'aria-selected': selected };
}

/**
 * A control's name, and a hint that tells it from its neighbours, such as the title that it ticks. Not everybody
 * has hints read aloud, so it becomes a part of the name.
 */
export function nameProps(name: string | undefined, hint: string | undefined): object {
  return name && hint
    ? { accessibilityLabel: `${name}, ${hint}` }
    : { accessibilityLabel: name, accessibilityHint: hint };
}

/**
 * Has a text or view with `role="alert"` or `aria-live` read aloud. Android doesn't take that from a role, nor
 * for a text from `aria-live`, and it leaves out a view that draws nothing.
 */
export function liveProps(props: Pick<ViewProps, 'role' | 'aria-live'>): object | undefined {
  const accessibilityLiveRegion = props.role === 'alert' ? 'assertive' : props['aria-live'];
  return accessibilityLiveRegion ? { accessibilityLiveRegion, collapsable: false } : undefined;
}

/** Lets a screen reader step a slider up and down. */
export function adjustableProps(step: (direction: 1 | -1) => void): ViewProps {
  return {
    accessibilityActions: [{ name: 'increment' }, { name: 'decrement' }],
    onAccessibilityAction: ({ nativeEvent }) =>
      step(nativeEvent.actionName === 'increment' ? 1 : -1),
  };
}

/** The style of a layer that keeps its layout and scroll position while nobody can see or reach it. */
export const HIDDEN_LAYER: object = { opacity: 0, pointerEvents: 'none', zIndex: -1 };

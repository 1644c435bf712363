import { useEffect } from 'react';

type Effect = () => (() => void) | void;

const screens = new Map<Effect, ReturnType<Effect>>();

/** Stands in for React Navigation where a test renders a hook alone: `jest.mock` with this module. */
export const useFocusEffect = (effect: Effect) =>
  useEffect(() => {
    screens.set(effect, effect());
    return () => {
      screens.get(effect)?.();
      screens.delete(effect);
    };
  }, [effect]);

/** Leaves the rendered screen. */
export function blur(): void {
  for (const [effect, cleanUp] of screens) {
    cleanUp?.();
    screens.set(effect, undefined);
  }
}

/** Leaves the rendered screen and returns to it. */
export function refocus(): void {
  blur();
  for (const effect of screens.keys()) screens.set(effect, effect());
}

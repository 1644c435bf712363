import { useEffect } from 'react';

/** Stands in for React Navigation where a test renders a hook alone: `jest.mock` with this module. */
export const useFocusEffect = (effect: () => void) => useEffect(effect, [effect]);

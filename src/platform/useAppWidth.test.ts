import { renderHook } from '@testing-library/react-native';
import { Dimensions } from 'react-native';

import { useAppWidth } from './useAppWidth';

test.each([
  ['a tablet held upright', 800, 1280, 800],
  ['the same tablet held sideways', 1280, 800, 800],
  ['half of the screen of a phone', 412, 380, 412],
])('on %s the app is as wide as in an upright window', (_name, width, height, expected) => {
  const window = { width, height, scale: 2, fontScale: 1 };
  Dimensions.set({ window, screen: window });
  expect(renderHook(useAppWidth).result.current).toBe(expected);
});

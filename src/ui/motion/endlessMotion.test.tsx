/*
 * Renders each endlessly repeating animation uncovered, then freezes it in place, and expects the
 * freeze to cancel the animation. Only `cancelAnimation` is mocked; the rest of the library stays
 * real.
 */
import { act, render } from '@testing-library/react-native';
import { View } from 'react-native';
import { cancelAnimation } from 'react-native-reanimated';

import { Freeze } from '@/platform/Freeze';
import { CheckWaveDots } from '@/ui/controls/CheckWaveDots';
import { Skeleton } from '@/ui/skeleton/Skeleton';

import { useSwing } from './useSwing';

jest.mock('react-native-reanimated', () => ({
  ...jest.requireActual('react-native-reanimated'),
  __esModule: true,
  cancelAnimation: jest.fn(),
}));

function Swing() {
  useSwing(true, { rest: 0, to: 1, duration: 100 });
  return <View />;
}

// The cases share one mock, so calls left from an earlier case would fail the first expectation of
// the next.
beforeEach(() => jest.mocked(cancelAnimation).mockClear());

test.each([
  ['a placeholder', <Skeleton key="a" />],
  ['a busy button', <CheckWaveDots key="b" size={20} color="red" />],
  ['a picture', <Swing key="c" />],
])('%s on a covered screen does not move for ever', async (_case, element) => {
  const screen = render(<Freeze freeze={false}>{element}</Freeze>);
  expect(cancelAnimation).not.toHaveBeenCalled();
  // `useSwing` cancels only when its layout effect is cleaned up, so `Swing` passes only if
  // freezing runs that cleanup.
  await act(async () => screen.rerender(<Freeze freeze>{element}</Freeze>));
  expect(cancelAnimation).toHaveBeenCalled();
});

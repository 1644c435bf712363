import { fireEvent, render, screen } from '@testing-library/react-native';

import { navTokens } from '@/ui/tabBar/navTokens';
import { TabButton } from '@/ui/tabBar/TabButton';

import { acceptPress } from './doubleTap';
import { IconButton } from './IconButton';
import { QuickCheckButton } from './QuickCheckButton';

type Press = { after: number; x?: number; y?: number; detail?: number; pointerType?: string };

let clock = 0;

/** A press so many milliseconds after the last one, at 100 | 100 unless it says where. */
function press({ after, x = 100, y = 100, ...click }: Press) {
  clock += after;
  return { timeStamp: clock, nativeEvent: { pageX: x, pageY: y, ...click } };
}
const accepts = (event: object) => acceptPress(event as Parameters<typeof acceptPress>[0]);

// The last press of one test is long past in the next.
beforeEach(() => {
  clock += 10_000;
});

test.each<[string, Press, boolean]>([
  ['at once', { after: 0 }, false],
  ['just before 400 ms', { after: 399 }, false],
  ['after 400 ms', { after: 400 }, true],
  ['24 points away', { after: 200, x: 124 }, false],
  ['further away along both axes', { after: 200, x: 118, y: 118 }, true],
  ['as the second click of a finger', { after: 200, detail: 2, pointerType: 'touch' }, false],
  ['as a first click of a finger', { after: 200, detail: 1, pointerType: 'touch' }, false],
  ['as the second click of a mouse', { after: 200, detail: 2, pointerType: 'mouse' }, false],
  ['as a single click of a mouse', { after: 200, detail: 1, pointerType: 'mouse' }, true],
  ['by keyboard or screen reader', { after: 200, detail: 0, pointerType: '' }, true],
])('a second press %s', (_case, second, isAccepted) => {
  expect(accepts(press({ after: 0 }))).toBe(true);
  expect(accepts(press(second))).toBe(isAccepted);
});

test('a press without an event or a position always counts, and no press starts from an ignored one', () => {
  expect(accepts(press({ after: 0 }))).toBe(true);
  expect(acceptPress()).toBe(true);
  expect(accepts({ timeStamp: clock, nativeEvent: {} })).toBe(true);
  expect(accepts(press({ after: 250 }))).toBe(false);
  expect(accepts(press({ after: 250 }))).toBe(true);
});

test('the second half of a double tap is ignored on every control but a stepper', () => {
  const taps = { tick: jest.fn(), remove: jest.fn(), open: jest.fn(), step: jest.fn() };
  render(
    <>
      <QuickCheckButton accessibilityLabel="Tick" onPress={taps.tick} />
      <IconButton icon="close" label="Remove" onPress={taps.remove} />
      <TabButton
        route={{ name: 'Home' }}
        focused={false}
        accessibilityLabel="Home"
        nav={navTokens('dark')}
        onPress={taps.open}
      />
      <IconButton icon="add" label="More" repeatable onPress={taps.step} />
    </>,
  );
  const tap = (name: string, after: number) =>
    fireEvent.press(screen.getByLabelText(name), press({ after }));

  tap('Tick', 0);
  tap('Tick', 150);
  tap('Remove', 100);
  tap('Home', 100);
  expect(taps.tick).toHaveBeenCalledTimes(1);
  expect(taps.remove).not.toHaveBeenCalled();
  expect(taps.open).not.toHaveBeenCalled();

  for (const after of [1000, 100, 100]) tap('More', after);
  tap('Remove', 100);
  expect(taps.step).toHaveBeenCalledTimes(3);
  expect(taps.remove).not.toHaveBeenCalled();
});

import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { Chip } from './Chip';
import { PressableScale } from './PressableScale';

const at = (x: number, y: number) => {
  const touch = { pageX: x, pageY: y };
  return { nativeEvent: { ...touch, touches: [touch] } };
};

function renderCard() {
  const calls = { onPress: jest.fn(), onLongPress: jest.fn(), onPressOut: jest.fn() };
  render(
    <PressableScale {...calls}>
      <Text>Card</Text>
    </PressableScale>,
  );
  return { ...calls, card: screen.getByText('Card') };
}

test.each([
  ['exactly 8 along x', [108, 200], 1],
  ['8.5 along x', [108.5, 200], 0],
  ['8.5 upwards', [100, 191.5], 0],
  ['6 along both axes', [106, 206], 1],
])('a touch that moved %s', (_case, [x = 0, y = 0], taps) => {
  const { card, onPress, onLongPress } = renderCard();
  fireEvent(card, 'pressIn', at(100, 200));
  fireEvent(card, 'touchMove', at(x, y));
  fireEvent(card, 'longPress', at(x, y));
  fireEvent(card, 'press', at(x, y));
  expect(onPress).toHaveBeenCalledTimes(taps);
  expect(onLongPress).toHaveBeenCalledTimes(taps);
});

test('a scroll is not a tap even when release is reported first; the next touch taps', () => {
  const { card, onPress, onPressOut } = renderCard();
  fireEvent(card, 'pressIn', at(100, 200));
  fireEvent(card, 'touchMove', at(100, 220));
  fireEvent(card, 'touchMove', at(100, 200));
  expect(onPressOut).not.toHaveBeenCalled();
  fireEvent(card, 'pressOut', at(100, 200));
  fireEvent(card, 'press', at(100, 200));
  expect(onPressOut).toHaveBeenCalledTimes(1);
  expect(onPress).not.toHaveBeenCalled();

  fireEvent(card, 'pressIn', at(100, 200));
  fireEvent(card, 'pressOut', at(100, 200));
  fireEvent(card, 'press', at(100, 200));
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('a screen reader presses a card from which a scroll has started', () => {
  const { card, onPress } = renderCard();
  fireEvent(card, 'pressIn', at(100, 200));
  fireEvent(card, 'touchMove', at(100, 220));
  fireEvent(card, 'press', { nativeEvent: {} });
  expect(onPress).toHaveBeenCalledTimes(1);
});

test('the name holds what tells a control from its neighbours', () => {
  render(<Chip label="Seen it" accessibilityHint="Harbour Dogs" />);
  expect(screen.getByLabelText('Seen it, Harbour Dogs')).toBeTruthy();
});

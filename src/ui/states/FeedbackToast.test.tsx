import { act, fireEvent, render, renderHook, screen } from '@testing-library/react-native';
import type { GestureResponderEvent } from 'react-native';

import { acceptPress } from '@/ui/controls/doubleTap';
import { useCoverScreen } from '@/ui/screen/screenCover';

import { FeedbackToast } from './FeedbackToast';

const press = (nativeEvent: object) =>
  acceptPress({ timeStamp: 0, nativeEvent } as GestureResponderEvent);
beforeEach(() => {
  jest.useFakeTimers();
  press({ pageX: 100, pageY: 100 });
});
const pass = (ms: number) => act(() => jest.advanceTimersByTime(ms));

test('a new message stays its full time', () => {
  const onHide = jest.fn();
  render(<FeedbackToast message="Saved" onHide={onHide} />);
  pass(1000);
  screen.rerender(<FeedbackToast message="Removed" onHide={onHide} />);
  pass(1290);
  expect(onHide).not.toHaveBeenCalled();
  pass(300);
  expect(onHide).toHaveBeenCalledTimes(1);
});

test('an action runs and hides the toast once', () => {
  const onHide = jest.fn();
  const onAction = jest.fn();
  render(<FeedbackToast message="Ticked" actionLabel="UNDO" onAction={onAction} onHide={onHide} />);
  pass(3000);
  fireEvent.press(screen.getByText('UNDO'));
  expect(onAction).toHaveBeenCalledTimes(1);
  pass(5000);
  expect(onHide).toHaveBeenCalledTimes(1);
});

test('an action gets its full time after a celebration has covered it', () => {
  const onHide = jest.fn();
  render(<FeedbackToast message="Ticked" actionLabel="UNDO" onHide={onHide} />);
  pass(1000);
  const celebration = renderHook(useCoverScreen);
  pass(10_000);
  celebration.unmount();
  pass(3400);
  expect(onHide).not.toHaveBeenCalled();
  pass(400);
  expect(onHide).toHaveBeenCalledTimes(1);
});

test('an action waits longer for keyboards and TalkBack, which take a while to reach it', () => {
  const onHide = jest.fn();
  press({});
  render(<FeedbackToast message="Ticked" actionLabel="UNDO" onHide={onHide} />);
  pass(19_000);
  expect(onHide).not.toHaveBeenCalled();
  pass(1300);
  expect(onHide).toHaveBeenCalledTimes(1);
});

import { fireEvent, render, screen } from '@testing-library/react-native';

import { SheetFrame } from './SheetFrame';

test('a slow double tap on what opened a sheet leaves it open', () => {
  jest.useFakeTimers();
  const onClose = jest.fn();
  render(
    <SheetFrame backdropLabel="Close" onClose={onClose}>
      {null}
    </SheetFrame>,
  );
  jest.advanceTimersByTime(399);
  fireEvent.press(screen.getByLabelText('Close'));
  expect(onClose).not.toHaveBeenCalled();
  jest.advanceTimersByTime(1);
  fireEvent.press(screen.getByLabelText('Close'));
  expect(onClose).toHaveBeenCalledTimes(1);
});

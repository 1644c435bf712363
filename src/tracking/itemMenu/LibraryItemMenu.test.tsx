import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { setAppLocale } from '@/i18n/i18n';

import { LibraryItemMenu } from './LibraryItemMenu';

beforeAll(() => setAppLocale('en'));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('the menu closes before its action runs, and the picker outlives it', () => {
  const onClose = jest.fn();
  const onSelectBackdrop = jest.fn();
  const onAddToList = jest.fn();
  const menu = (visible: boolean) => (
    <LibraryItemMenu
      visible={visible}
      onClose={onClose}
      inLibrary={false}
      onAddToList={onAddToList}
      onAddToGoal={jest.fn()}
      backdrops={[{ file_path: '/sea.jpg' }]}
      onSelectBackdrop={onSelectBackdrop}
    />
  );
  render(menu(true));
  expect(screen.getAllByText('Track first')).toHaveLength(2);
  expect(screen.getByText('No artwork')).toBeTruthy();
  fireEvent.press(screen.getByText('Add to List'));
  expect(onClose).not.toHaveBeenCalled();

  fireEvent.press(screen.getByText('Change Backdrop'));
  expect(onClose).toHaveBeenCalledTimes(1);
  screen.rerender(menu(false));
  expect(screen.queryByText('Choose Backdrop')).toBeNull();
  act(() => jest.advanceTimersByTime(220));
  expect(screen.getByText('Choose Backdrop')).toBeTruthy();

  fireEvent.press(screen.getByRole('radio'));
  expect(onSelectBackdrop).toHaveBeenCalledWith('/sea.jpg');
  expect(screen.queryByText('Choose Backdrop')).toBeNull();
  expect(onAddToList).not.toHaveBeenCalled();
});

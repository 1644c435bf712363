import { act, fireEvent, render, screen } from '@testing-library/react-native';

import { setAppLocale } from '@/i18n/i18n';
import { pickDate } from '@/platform/datePicker';

import { WatchDateSheet } from './WatchDateSheet';

jest.mock('@/platform/datePicker', () => ({ pickDate: jest.fn() }));

beforeAll(() => setAppLocale('en'));

test('a dismissed date picker leads back to the question, a picked day answers it', async () => {
  const onSelect = jest.fn();
  const onCancel = jest.fn();
  render(<WatchDateSheet visible title="" onCancel={onCancel} onSelect={onSelect} />);
  expect(screen.getByText('When did you watch this')).toBeTruthy();

  let answer: (date: Date | null) => void = () => {};
  const ask = () => {
    jest.mocked(pickDate).mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
    fireEvent.press(screen.getByText('Other Date...'));
    expect(screen.queryByText('Just Now')).toBeNull();
  };
  ask();
  await act(async () => answer(null));
  expect(onSelect).not.toHaveBeenCalled();

  ask();
  const otherDate = new Date(2024, 4, 2);
  await act(async () => answer(otherDate));
  expect(onSelect).toHaveBeenCalledWith('other', { otherDate });

  fireEvent.press(screen.getByText('Use Air Dates'));
  expect(onSelect).toHaveBeenLastCalledWith('air_dates');
  expect(onCancel).not.toHaveBeenCalled();
});

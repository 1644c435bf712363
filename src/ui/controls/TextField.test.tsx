import { fireEvent, render, screen } from '@testing-library/react-native';

import { TextField } from './TextField';

test('a field drops what the database refuses, and one for numbers takes Persian digits', () => {
  const onChangeText = jest.fn();
  const { rerender } = render(<TextField label="Text" onChangeText={onChangeText} />);
  fireEvent.changeText(screen.getByLabelText('Text'), 'قسمت ۱\0');
  rerender(<TextField label="Text" keyboardType="number-pad" onChangeText={onChangeText} />);
  fireEvent.changeText(screen.getByLabelText('Text'), '۱۲٣');
  expect(onChangeText.mock.calls).toEqual([['قسمت ۱'], ['123']]);
});

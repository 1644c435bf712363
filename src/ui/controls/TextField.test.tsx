import { fireEvent, render, screen } from '@testing-library/react-native';

import { SearchField } from './SearchField';
import { TextField, type TextFieldProps } from './TextField';

test.each<[TextFieldProps['keyboardType'], string, string]>([
  [undefined, '\u200fقسمت ۱\0', '\u200fقسمت ۱'],
  ['number-pad', '۱۲٣', '123'],
  ['email-address', '\u200fsara۲۴\u200c@mail.test', 'sara24@mail.test'],
  ['url', '\u200ehttps://mail.test/فیلم‌های_۹۰', 'https://mail.test/فیلم‌های_۹۰'],
])('a field for %s takes what a Persian keyboard writes', (keyboardType, typed, text) => {
  const onChangeText = jest.fn();
  render(<TextField label="Text" keyboardType={keyboardType} onChangeText={onChangeText} />);
  fireEvent.changeText(screen.getByLabelText('Text'), typed);
  expect(onChangeText).toHaveBeenCalledWith(text);
});

test('a copied title is searched without its invisible marks', () => {
  const onChangeText = jest.fn();
  render(<SearchField placeholder="Search" value="" onChangeText={onChangeText} />);
  fireEvent.changeText(
    screen.getByPlaceholderText('Search'),
    '\u061c\u2068باغ شیشه‌ای\u2069\u200b',
  );
  expect(onChangeText).toHaveBeenCalledWith('باغ شیشه‌ای');
});

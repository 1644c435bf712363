import AsyncStorage from '@react-native-async-storage/async-storage';
import { fireEvent, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import { ThemeProvider, useTheme } from './ThemeProvider';

const seen = jest.fn();

function Screen() {
  const { mode, colors, toggleTheme } = useTheme();
  seen(mode);
  return <Text onPress={toggleTheme}>{`${mode} ${colors.bg}`}</Text>;
}

beforeEach(async () => {
  seen.mockClear();
  await AsyncStorage.clear();
});

test.each([
  ['light', 'light #FAFAF7'],
  ['Light', 'dark #0A0A0C'],
  [null, 'dark #0A0A0C'],
])('with %s stored the first thing drawn is %s', async (stored, drawn) => {
  if (stored) await AsyncStorage.setItem('tolvek_theme_mode', stored);
  render(<Screen />, { wrapper: ThemeProvider });
  expect(seen).not.toHaveBeenCalled();
  await screen.findByText(drawn);
  expect(new Set(seen.mock.calls.flat()).size).toBe(1);
});

test('a store that cannot be read leaves the dark theme; a switch is stored', async () => {
  jest.spyOn(AsyncStorage, 'getItem').mockRejectedValueOnce(new Error('no store'));
  render(<Screen />, { wrapper: ThemeProvider });
  fireEvent.press(await screen.findByText(/^dark/));
  await screen.findByText(/^light/);
  expect(await AsyncStorage.getItem('tolvek_theme_mode')).toBe('light');
});

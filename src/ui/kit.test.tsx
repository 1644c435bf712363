import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';

import { setAppLocale } from '@/i18n/i18n';

import { Button } from './controls/Button';
import { Avatar } from './pictures/Avatar';
import { ErrorState } from './states/ErrorState';
import { useToast } from './states/useToast';
import { Text } from './Text';

jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

test('Persian text loses its letter spacing unless it is Latin; nested text inherits', async () => {
  await setAppLocale('fa');
  render(
    <>
      <Text style={{ letterSpacing: 2 }}>سریال</Text>
      <Text latin variant="title" color="danger" style={{ letterSpacing: 2 }} testID="code">
        S01<Text weight="900">E02</Text>
      </Text>
    </>,
  );
  expect(screen.getByText('سریال')).toHaveStyle({ letterSpacing: 0 });
  expect(screen.getByTestId('code')).toHaveStyle({ letterSpacing: 2 });
  const nested = StyleSheet.flatten(screen.getByText('E02').props.style);
  expect(nested).not.toHaveProperty('fontSize');
  expect(nested).not.toHaveProperty('color');
  expect(nested).not.toHaveProperty('letterSpacing');
});

test('a picture that fails or is not to be drawn shows the fallback, and the next one gets its own try', () => {
  const initial = () => screen.queryByText('M', { includeHiddenElements: true });
  const show = (name: string) =>
    screen.rerender(<Avatar uri={`https://image.tmdb.org/${name}.jpg`} name="mina" />);
  const picture = () => screen.UNSAFE_getByType(Image).props;
  render(<Avatar uri="https://elsewhere.test/spy.jpg" name="mina" />);
  expect(screen.UNSAFE_queryByType(Image)).toBeNull();
  expect(initial()).toBeTruthy();

  show('gone');
  expect(initial()).toBeNull();
  act(() => void picture().onError({ error: '404' }));
  expect(initial()).toBeTruthy();

  show('huge');
  expect(initial()).toBeNull();
  act(() => void picture().onLoad({ source: { width: 20_000, height: 20 } }));
  expect(initial()).toBeTruthy();

  show('photo');
  act(() => void picture().onLoad({ source: { width: 6120, height: 6120 } }));
  expect(initial()).toBeNull();
});

test('a toast shown again with the same message stays its full time', () => {
  jest.useFakeTimers();
  function Page() {
    const { toast, showToast } = useToast();
    return (
      <>
        <Button label="Tick" onPress={() => showToast('Saved')} />
        {toast}
      </>
    );
  }
  render(<Page />);
  for (let press = 0; press < 2; press++) {
    fireEvent.press(screen.getByText('Tick'));
    act(() => jest.advanceTimersByTime(1200));
  }
  expect(screen.getByText('Saved')).toBeTruthy();
  act(() => jest.advanceTimersByTime(500));
  expect(screen.queryByText('Saved')).toBeNull();
});

test('Android reads errors and live texts aloud', () => {
  render(
    <>
      <ErrorState message="Offline" />
      <Text role="alert">Too long</Text>
      <Text aria-live="polite">3 selected</Text>
    </>,
  );
  const regionOf = (text: string) => {
    let node: ReturnType<typeof screen.getByText> | null = screen.getByText(text);
    while (node && !node.props.accessibilityLiveRegion) node = node.parent;
    return node?.props.accessibilityLiveRegion;
  };
  expect(['Offline', 'Too long', '3 selected'].map(regionOf)).toEqual([
    'assertive',
    'assertive',
    'polite',
  ]);
});

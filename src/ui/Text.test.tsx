import { render, screen } from '@testing-library/react-native';

import { setAppLocale } from '@/i18n/i18n';

import { Text } from './Text';

jest.mock('@/platform/layoutDirection', () => ({
  ...jest.requireActual('@/platform/layoutDirection'),
  LEFT_TO_RIGHT_MARK: '>',
}));

test.each([
  [{ children: '8 / 10' }, '>8 / 10'],
  [{ children: '+15' }, '>+15'],
  [{ children: '2008–2013' }, '>2008–2013'],
  [{ children: [8, '/10'] }, '>8/10'],
  [{ children: ['@', 'mina'], latin: true }, '>@mina'],
  [{ children: 'VONDREL-7', latin: true, selectable: true }, 'VONDREL-7'],
  [{ children: '8 قسمت' }, '8 قسمت'],
  [{ children: [1, '.'] }, '\u200F1.'],
])('in a mirrored layout %j reads %j', (props, expected) => {
  render(<Text {...props} testID="text" />);
  expect(screen.getByTestId('text')).toHaveTextContent(expected);
});

test.each([
  ['fa', 'Dune خیلی خوب بود', '\u200F'],
  ['fa', 'The Last Garden', ''],
  ['fa', 'I love باران', ''],
  ['en', 'باران was lovely', '\u200E'],
  ['en', 'باران خوب بود', ''],
] as const)('in "%s" a name in the other script does not turn "%s" around', async (...args) => {
  const [language, text, mark] = args;
  await setAppLocale(language);
  render(<Text testID="text">{text}</Text>);
  expect(screen.getByTestId('text')).toHaveTextContent(mark + text);
});

test('a text neither garbles nor pushes away what is around it', () => {
  render(
    <>
      <Text testID="name">
        {'\u202EMina'}
        <Text> watched </Text>
        {'Fog'}
      </Text>
      <Text testID="long">{`First${'\n'.repeat(9_000)}last`}</Text>
    </>,
  );
  expect(screen.getByTestId('name')).toHaveTextContent(/^Mina watched Fog$/);
  const shown = String(screen.getByTestId('long').props.children);
  expect(shown.split('\n')).toHaveLength(50);
  expect(shown).toMatch(/last$/);
});

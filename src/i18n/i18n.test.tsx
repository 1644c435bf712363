import type AsyncStorage from '@react-native-async-storage/async-storage';
import { act, render, screen } from '@testing-library/react-native';
import { Text } from 'react-native';

import type * as Dialog from '@/platform/dialog';
import type * as Layout from '@/platform/layoutDirection';

import type * as Runtime from './i18n';
import { setAppLocale, translate, translateToEnglish } from './i18n';
import { I18nProvider } from './I18nProvider';
import { i18nLayout } from './useI18nLayout';
import { useTranslation } from './useTranslation';

jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));
jest.mock('@/platform/layoutDirection', () => ({
  isLayoutRightToLeft: jest.fn(() => true),
  forceLayoutDirection: jest.fn(),
  MIRRORS_TEXT_ALIGN: true,
  restartApp: null,
}));

/** A fresh process on a phone with this stored choice and this layout. */
async function startApp(stored: string, rightToLeft: boolean) {
  jest.resetModules();
  const layout = jest.requireMock<typeof Layout>('@/platform/layoutDirection');
  const { showDialog } = jest.requireMock<typeof Dialog>('@/platform/dialog');
  const storage = jest.requireMock<typeof AsyncStorage>(
    '@react-native-async-storage/async-storage',
  );
  const runtime = jest.requireActual<typeof Runtime>('./i18n');
  await storage.setItem('vondrel_locale', stored);
  jest.mocked(layout.isLayoutRightToLeft).mockReturnValue(rightToLeft);
  await runtime.ensureI18n();
  const forced = jest.mocked(layout.forceLayoutDirection).mock;
  return { ...runtime, storage, forced, dialogs: jest.mocked(showDialog).mock.calls };
}

test.each([
  ['en', 'en', [[false]]],
  ['fa', 'fa', [[true]]],
  ['de', 'fa', [[true]]],
])('stored "%s": starts in "%s" without a word', async (stored, language, forced) => {
  const app = await startApp(stored, true);
  expect(app.i18n.language).toBe(language);
  expect(app.forced.calls).toEqual(forced);
  expect(app.dialogs).toEqual([]);
});

test('asks for a restart only when the new language reads the other way than this run', async () => {
  const app = await startApp('fa', true);
  await app.setAppLocale('en');
  expect(app.dialogs).toEqual([
    ['Restart required', expect.stringContaining('reopen Vondrel'), undefined],
  ]);
  expect(await app.storage.getItem('vondrel_locale')).toBe('en');
  await app.setAppLocale('fa');
  await app.setAppLocale('de' as 'en');
  expect(app.dialogs).toHaveLength(1);
  expect(await app.storage.getItem('vondrel_locale')).toBe('fa');
});

test('the screens wait for the language and follow its change', async () => {
  function Heading() {
    return <Text>{useTranslation().t('nav.home')}</Text>;
  }
  render(
    <I18nProvider>
      <Heading />
    </I18nProvider>,
  );
  expect(screen.toJSON()).toBeNull();
  expect(await screen.findByText('خانه')).toBeTruthy();
  await act(() => setAppLocale('en'));
  expect(screen.getByText('Home')).toBeTruthy();
});

test('a Persian name, or a mark in a name, does not turn an English sentence around', async () => {
  const joined = (name: string) => translate('together.group.activity.memberJoined', { name });
  await setAppLocale('en');
  expect(['Ann', 'سارا', 'Ann\u200f'].map(joined)).toEqual([
    'Ann joined the group',
    '\u200e\u2068سارا\u2069 joined the group',
    '\u200e\u2068Ann\u200f\u2069 joined the group',
  ]);
  await setAppLocale('fa');
  const added = translateToEnglish('listDetail.planToWatch.added', { title: 'باران' });
  expect(added).toBe('✓ \u200e\u2068باران\u2069 added to Plan to Watch');
});

test('picks the text for a count and falls back where a key is missing', async () => {
  await setAppLocale('en');
  expect(translate('sheets.addToList.title')).toBe('Add to List');
  expect(translate('sheets.addToList.title', { count: 1 })).toBe('title');
  expect(translate('moviesLibrary.summary.watched', { count: 1 })).toBe('1 movie watched');
  expect(translate('moviesLibrary.summary.watched', { count: 2 })).toBe('2 movies watched');
  expect(translate('common.dates.inHours', { count: 0 })).toBe('In 0 hours');
  expect(translate('appUpdate.errors.OTHER', { defaultValue: '' })).toBe('');
  expect(translate('appUpdate.errors.OTHER' as 'appUpdate.title')).toBe('appUpdate.errors.OTHER');

  // In Persian nought takes the singular.
  const app = await startApp('fa', true);
  app.i18n.addResource('fa', 'translation', 'common.dates.inHours_one', 'singular');
  expect(app.translate('common.dates.inHours', { count: 0 })).toBe('singular');
  expect(app.translate('common.dates.inHours', { count: 2 })).not.toBe('singular');
});

// A run from right to left mirrors rows, ends and, on the phone, text alignment once more.
test.each([
  ['fa', true, 'row', 'flex-end', 'left'],
  ['fa', false, 'row-reverse', 'flex-start', 'right'],
  ['en', true, 'row-reverse', 'flex-start', 'right'],
  ['en', false, 'row', 'flex-end', 'left'],
] as const)('layout of "%s", run from right to left: %s', (locale, rightToLeft, ...styles) => {
  const layout = i18nLayout(locale, { rightToLeft, mirrorsTextAlign: true });
  expect([layout.row.flexDirection, layout.alignEnd, layout.textAlign]).toEqual(styles);
  const inBrowser = i18nLayout(locale, { rightToLeft, mirrorsTextAlign: false });
  expect(inBrowser.textAlign).toBe(locale === 'fa' ? 'right' : 'left');
  expect(layout.fieldAlign).toBe(inBrowser.textAlign);
});

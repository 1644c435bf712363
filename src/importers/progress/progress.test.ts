import { act, renderHook } from '@testing-library/react-native';

import { ensureI18n, i18n, translate } from '@/i18n/i18n';

import { defaultImdbListName, formatImportEta } from './importTexts';
import { useImportProgressController } from './useImportProgressController';

beforeAll(async () => {
  await ensureI18n();
  await i18n.changeLanguage('en');
});
afterEach(() => jest.useRealTimers());

test.each([
  [null, 'Calculating time remaining…'],
  [5, 'Almost done'],
  [5.4, 'About 8 seconds remaining'],
  [60, 'About a minute remaining'],
  [150, 'About 3 minutes remaining'],
  [210, 'A few minutes remaining'],
])('%s seconds left', (seconds, text) => {
  expect(formatImportEta(translate, seconds)).toBe(text);
});

test.each([
  ['My Watchlist.csv', 'My Watchlist'],
  ['', 'IMDb List'],
  ['98fcfa09-96b4-44c8-ab65-737cacc3572c.csv', ''],
  ['98fcfa09-96b4-44c8-ab65-737cacc3572c (1).csv', ''],
  ['ls012345678.csv', ''],
])('a list from the file "%s" is called "%s"', (file, name) => {
  expect(defaultImdbListName(translate, file)).toBe(name);
});

test('the percentage follows the counts, never falls, and passes 97 only at the end', async () => {
  jest.useFakeTimers();
  const { result } = await renderHook(useImportProgressController);
  const { onPhase, onProgress, markComplete, reset } = result.current;
  async function percentAfter(event: () => void) {
    await act(async () => {
      event();
      jest.advanceTimersByTime(5000);
    });
    return result.current.percentLabel;
  }

  await percentAfter(() => onPhase('shows'));
  expect(await percentAfter(() => onProgress({ phase: 'shows', done: 30, total: 60 }))).toBe(31);
  expect(await percentAfter(() => onProgress({ phase: 'shows', done: 1, total: 60 }))).toBe(31);
  await percentAfter(() => onPhase('comments'));
  expect(result.current.stages.find((stage) => stage.status === 'active')?.key).toBe('lists');
  expect(await percentAfter(() => onPhase('finalize'))).toBe(97);
  expect(await percentAfter(markComplete)).toBe(100);
  await act(async () => reset());
  expect(result.current).toMatchObject({
    displayPct: 0,
    complete: false,
    counters: { showsTotal: 0 },
  });
});

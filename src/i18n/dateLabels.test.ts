import type * as DateLabels from './dateLabels';
import {
  localizedActivitySectionLabel,
  localizedActivityTimeLabel,
  localizedAirStampLabel,
  localizedRelativeDateLabel,
  localizedTimeAgoLabel,
} from './dateLabels';
import { setAppLocale, translate as t } from './i18n';

const NOW = new Date(2024, 4, 20, 12);
const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const at = (difference: number) => new Date(NOW.getTime() + difference).toISOString();

beforeAll(async () => {
  jest.useFakeTimers({ now: NOW, doNotFake: ['nextTick', 'setImmediate'] });
  await setAppLocale('en');
});
afterAll(() => jest.useRealTimers());

test.each([
  ['2024-05-20', 'Today'],
  ['2024-05-21', 'Tomorrow'],
  ['2025-05-20', 'In 365 days'],
  ['2024-05-06', '14 days ago'],
  ['2024-05-05', 'May 5, 2024'],
  [null, ''],
])('day label of %s: %s', (date, label) => {
  expect(localizedRelativeDateLabel(t, date)).toBe(label);
});

test.each([
  [new Date(2024, 4, 19, 22, 8), 'Yesterday • 10:08 PM'],
  [new Date(2024, 4, 20, 1), 'Today • 1:00 AM'],
])('the day of %s is the local one, like its time', (instant, label) => {
  expect(localizedActivityTimeLabel(t, instant.toISOString()).replace(/\s/g, ' ')).toBe(label);
  const heading = localizedActivitySectionLabel(t, instant.toISOString());
  expect(label.startsWith(heading)).toBe(true);
});

test.each([
  [59_000, 'Just now'],
  [90 * MINUTE, '1h ago'],
  [7 * DAY - MINUTE, '6d ago'],
  [34 * DAY, '4w ago'],
  [35 * DAY, 'Apr 15'],
])('age of %d ms: %s', (age, label) => {
  expect(localizedTimeAgoLabel(t, at(-age))).toBe(label);
});

test("a film's release date ages from its local midnight", () => {
  expect(localizedTimeAgoLabel(t, '2024-05-20')).toBe('12h ago');
});

test.each([
  [0.5 * MINUTE, 'In 1 min'],
  [59.7 * MINUTE, 'In 1 hour'],
  [23.7 * 60 * MINUTE, 'Tomorrow'],
  [-1.4 * MINUTE, 'Just now'],
  [-120 * MINUTE, '2 hours ago'],
])('episode %d ms ahead: %s', (ahead, label) => {
  const resolvers = {
    resolveEpisodeAirstamp: (stamp: string | null) => stamp,
    nextAirCalendarDate: () => '2024-05-21',
  };
  expect(localizedAirStampLabel(t, at(ahead), '2024-05-21', resolvers)).toBe(label);
});

test.each([
  [at(3 * DAY), 'Today'],
  [at(-7 * DAY), 'Last Week'],
  [at(-15 * DAY), 'This Month'],
  [at(-30 * DAY), 'April'],
  [at(-200 * DAY), 'November 2023'],
])('journal heading of %s: %s', (instant, label) => {
  expect(localizedActivitySectionLabel(t, instant)).toBe(label);
});

test('on a Persian device the journal goes by the Persian months that it names', () => {
  const { DateTimeFormat } = Intl;
  jest
    .spyOn(Intl, 'DateTimeFormat')
    .mockImplementation((locale = 'fa-IR', fields) => new DateTimeFormat(locale, fields));
  jest.isolateModules(() => {
    const { localizedActivitySectionLabel: headingOf } =
      jest.requireActual<typeof DateLabels>('./dateLabels');
    const headings = [-30, -31, -60, -70].map((days) => headingOf(t, at(days * DAY)));
    expect(headings).toEqual(['This Month', 'فروردین', 'فروردین', 'اسفند ۱۴۰۲']);
  });
});

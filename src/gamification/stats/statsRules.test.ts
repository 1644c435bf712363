import { translateToEnglish } from '@/i18n/i18n';

import { localizedFormatWeekRange, weeksOfMonth } from './statsPeriods';
import { barScale, buildWatchStats, pctChange, statsWindowStart } from './statsRules';

const local = (text: string) => new Date(text.includes('T') ? text : `${text}T00:00`);
const selection = {
  weekOffset: 0,
  monthOffset: 0,
  now: local('2026-12-27T23:50'),
  t: translateToEnglish,
  language: 'en',
};
const statsOf = (times: string[], change = {}) =>
  buildWatchStats(
    times.map((time) => local(time).getTime()),
    { ...selection, ...change },
  );

test.each([
  [5, 0, 100],
  [0, 0, 0],
  [3, 4, -25],
  [13, 8, 63],
  [3, 8, -62],
])('%d against %d is a change of %d percent', (current, base, pct) =>
  expect(pctChange(current, base)).toBe(pct),
);

test('a week runs from Monday 00:00, also when seen on its Sunday', () => {
  const times = ['2026-12-20T23:59', '2026-12-21', '2026-12-27T20:00', '2026-12-27T21:00'];
  const { week } = statsOf(times);
  expect(week.chartData.map((bar) => bar.value)).toEqual([1, 0, 0, 0, 0, 0, 2]);
  expect(week.comparisons.map((card) => card.value)).toEqual([1, 3, 0]);
  expect(week).toMatchObject({ dateRangeLabel: 'Dec 21 – 27, 2026', canGoForward: false });
  expect(week.insight.body).toContain('200% more');
  expect(statsOf(times, { weekOffset: -1 }).week).toMatchObject({
    total: 1,
    periodLabel: 'Selected Week',
    canGoForward: true,
  });
});

test('the days after the fourth week count in the month but in no curve', () => {
  const { month, compare } = statsOf(['2026-11-01', '2026-11-30', '2026-12-06', '2026-12-31']);
  expect(month.chartData.map((bar) => `${bar.sublabel}: ${bar.value}`)).toEqual([
    'Dec 1: 1',
    'Dec 7: 0',
    'Dec 14: 0',
    'Dec 21: 0',
    'Dec 28: 1',
  ]);
  expect(compare.lines.map((line) => line.values.join())).toEqual([
    '1,0,0,0',
    '1,0,0,0',
    '0,0,0,0',
  ]);
  expect([month.total, compare.comparePct]).toEqual([2, 0]);
  expect(['2027-02-01', '2026-11-01'].map((day) => weeksOfMonth(local(day)).length)).toEqual([
    4, 6,
  ]);
});

test.each([
  [[], 'New record! 🏆'],
  [['2026-10-02', '2026-10-03', '2026-12-02'], 'Trending up 📈'],
  [['2026-11-02'], 'Every episode counts'],
])('the insight of a month after %j', (times, title) => {
  expect(statsOf(times).month.insight.title).toBe(title);
});

test('the log is read from far enough back for an early week', () => {
  expect(statsWindowStart(selection)).toEqual(local('2026-09-01'));
  expect(statsWindowStart({ ...selection, weekOffset: -20 })).toEqual(local('2026-07-20'));
});

test.each([
  ['2026-12-28', 'en', 'Dec 28 – Jan 3, 2026'],
  ['2026-12-28', 'fa', '۲۸ دسامبر – ۳ ژانویه، ۲۰۲۶'],
  ['2026-12-21', 'fa', '۲۱ دسامبر – ۲۷، ۲۰۲۶'],
])('the week from %s in %s', (monday, language, label) => {
  expect(localizedFormatWeekRange(local(monday), language)).toBe(label);
});

test('the scale of the bars ends on a grid line', () => {
  expect([0, 5, 7, 12, 13].map((max) => barScale([max]).top)).toEqual([2, 6, 9, 12, 16]);
});

import { choosePeriod, formatRecapDuration, LOCKED_INDEX, periodLabel } from './recaps';

jest.mock('@/core/backend/supabase', () => ({}));

test('durations keep their two largest units', () => {
  expect([-3, 'x', 59.6, 65, 1440, 1505].map(formatRecapDuration)).toEqual([
    '0m',
    '0m',
    '1h',
    '1h 5m',
    '1d',
    '1d 1h',
  ]);
});

test('in Persian a month is named in Persian, but stays Gregorian', () => {
  const march = { period: '2026-03', label: 'March 2026' };
  expect([periodLabel(march, 'en'), periodLabel(march, 'fa')]).toEqual(['March 2026', 'مارس 2026']);
});

test.each([
  [['2024', '2025'], '2024', { kind: 'year', period: '2024' }],
  [['2024', '2025'], '1999', { kind: 'year', period: '2025' }],
  [[], '2024', { kind: 'month', period: '2026-02' }],
])('with the years %j, asking for %s', (years, period, expected) => {
  const periods = (keys: string[]) => keys.map((key) => ({ period: key, label: key }));
  const index = { ...LOCKED_INDEX, months: periods(['2026-01', '2026-02']), years: periods(years) };
  expect(choosePeriod(index, { kind: 'year', period })).toEqual(expected);
});

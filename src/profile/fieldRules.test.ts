import { DAY_MS } from '@/core/values/calendarDay';
import { formatDuration, localizedFormatDuration } from '@/i18n/duration';
import { ensureI18nSync } from '@/i18n/i18n';
import type { Translate } from '@/i18n/textKeys';

import {
  daysUntilDobUnlock,
  isAtLeastMinAge,
  parseDateOnly,
  toDateOnlyString,
  translateUsernameError,
  validateUsername,
} from './fieldRules';
import { isValidSocialUrl, sanitizeSocialLinks } from './socialLinks';

const persian = ensureI18nSync().getFixedT('fa') as Translate;
const INVALID = 'Use lowercase letters, numbers, and underscores only.';

test.each([
  ['\u200f@@Mina_۱ ', null],
  ['@', 'Username is required.'],
  ['ab', 'At least 3 characters.'],
  ['a'.repeat(21), 'Max 20 characters.'],
  ['@ mina', INVALID],
  ['mina.k', INVALID],
  ['مینا', INVALID],
])('the username %j gives %j, which has a translation', (typed, error) => {
  expect(validateUsername(typed).error).toBe(error);
  if (error) expect(translateUsernameError(persian, error)).not.toMatch(/[a-z]/);
});

test('a name that the profile page reads as none cannot be chosen', () => {
  expect(validateUsername('@User').error).toBe('That username is taken.');
});

test('a date of birth is a local day, from 13 years back, and locks for 30 days', () => {
  const now = new Date(2026, 6, 15, 0, 30);
  expect(toDateOnlyString(parseDateOnly('2000-02-30'))).toBe('2000-03-01');
  expect(toDateOnlyString(new Date(2000, 0, 1, 0, 10))).toBe('2000-01-01');
  expect(isAtLeastMinAge(parseDateOnly('2013-07-15'), now)).toBe(true);
  expect(isAtLeastMinAge(parseDateOnly('2013-07-16'), now)).toBe(false);

  const ages = [10 * DAY_MS, 10 * DAY_MS - 1, 30 * DAY_MS];
  const changes = [...ages.map((age) => new Date(now.getTime() - age)), 'never', null];
  expect(changes.map((at) => daysUntilDobUnlock(at, now))).toEqual([20, 21, 0, 0, 0]);
});

test.each([
  ['instagram', 'www.Instagram.com/mina', true],
  ['instagram', 'instagram.com.example/mina', false],
  ['instagram', 'instagram.com@site.example', false],
  ['youtube', 'instagram.com/youtube.com', false],
  ['x', 'HTTP://mobile.twitter.com/mina', true],
  ['x', 'netflix.com', false],
  ['website', 'mina.example', true],
  ['website', 'javascript:alert(1)', false],
  ['website', ' ', false],
])('a %s link to %j is valid: %s', (type, url, isValid) => {
  expect(isValidSocialUrl(type, url)).toBe(isValid);
});

test('the first link of a type is saved, but an invalid later one fails the save', () => {
  const x = (url: string) => ({ type: 'x', url });
  expect(sanitizeSocialLinks([x(''), x('x.com/a'), x('x.com/b')])).toEqual([x('https://x.com/a')]);
  expect(() => sanitizeSocialLinks([x('x.com/a'), x('b.org')])).toThrow('Enter a valid x URL.');
});

test.each([
  [0.5, '0m', '۰ د'],
  [125, '2h 5m', '۲ س ۵ د'],
  [1441, '1d', '۱ روز'],
  [30 * 1440 + 60, '1mo', '۱ ماه'],
  [365 * 1440, '12mo 5d', '۱۲ ماه ۵ روز'],
])('%d minutes read %s', (minutes, english, inPersian) => {
  expect(formatDuration(minutes)).toBe(english);
  expect(localizedFormatDuration(persian, minutes, 'fa')).toBe(inPersian);
});

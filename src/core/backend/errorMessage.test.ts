import { FunctionsHttpError, PostgrestError } from '@supabase/supabase-js';

import { TimeoutError } from '@/core/async/timeout';
import { logWarning } from '@/core/log';
import { ensureI18nSync, translate } from '@/i18n/i18n';
import { expectWarning } from '@backend/testing/warnings';

import { errorMessage } from './errorMessage';

beforeAll(() => ensureI18nSync().changeLanguage('fa'));

const refusal = (code: string, message: string) => ({ code, message, details: '', hint: '' });
const timeout = refusal('57014', 'canceling statement due to statement timeout');

test.each([
  [new TypeError('Failed to fetch'), 'connectionFailed'],
  [{ message: 'TypeError: Network request failed' }, 'connectionFailed'],
  [{ message: 'Error: fetch failed: java.net.UnknownHostException' }, 'connectionFailed'],
  [{ message: String(new TimeoutError()) }, 'requestTimedOut'],
  [new TimeoutError('No response from the catalogue.'), 'requestTimedOut'],
  [new FunctionsHttpError(null), 'serverUnavailable'],
  [new Error('TMDB request failed (503)'), 'serverUnavailable'],
  [new Error('TMDB request failed (429)'), 'serverUnavailable'],
  [new Error('TMDB proxy unreachable (502) — is it deployed?'), 'serverUnavailable'],
  [timeout, 'requestFailed'],
  [new PostgrestError(timeout), 'requestFailed'],
  [
    refusal('23503', 'insert on "comments" violates foreign key constraint "x"'),
    'noLongerAvailable',
  ],
] as const)('%p is shown as %s', (error, key) => {
  expect(errorMessage(error)).toBe(translate(`common.${key}`));
});

test("a worded refusal and a log line keep the error's own words", () => {
  expect(errorMessage(new Error('Failed to fetch ratings'))).toBe('Failed to fetch ratings');
  expect(errorMessage(refusal('P0001', 'The group is full.'))).toBe('The group is full.');
  expectWarning('[lists] load failed: Failed to fetch');
  logWarning('[lists] load failed:', new TypeError('Failed to fetch'));
});

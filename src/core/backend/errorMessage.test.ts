import { FunctionsHttpError } from '@supabase/supabase-js';

import { TimeoutError } from '@/core/async/timeout';
import { logWarning } from '@/core/log';
import { ensureI18nSync, translate } from '@/i18n/i18n';
import { expectWarning } from '@backend/testing/warnings';

import { errorMessage } from './errorMessage';

beforeAll(() => ensureI18nSync().changeLanguage('fa'));

test.each([
  [new TypeError('Failed to fetch'), 'connectionFailed'],
  [{ message: 'TypeError: Network request failed' }, 'connectionFailed'],
  [{ message: 'Error: fetch failed: java.net.UnknownHostException' }, 'connectionFailed'],
  [{ message: String(new TimeoutError()) }, 'requestTimedOut'],
  [new FunctionsHttpError(null), 'serverUnavailable'],
] as const)('%p is shown as %s', (error, key) => {
  expect(errorMessage(error)).toBe(translate(`common.${key}`));
});

test("a refusal and a log line keep the error's own words", () => {
  expect(errorMessage({ message: 'Failed to fetch ratings' })).toBe('Failed to fetch ratings');
  expectWarning('[lists] load failed: Failed to fetch');
  logWarning('[lists] load failed:', new TypeError('Failed to fetch'));
});

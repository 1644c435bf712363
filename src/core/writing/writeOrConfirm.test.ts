import { reportSessionUser } from '@/core/account/userChange';
import { TimeoutError } from '@/core/async/timeout';

import { ARRIVAL_CHECK_MS, writeOrConfirm, ifPatched } from './writeOrConfirm';

const LOST = new TypeError('Network request failed');
const found = async () => 'stored';

beforeEach(() => {
  jest.useFakeTimers();
  reportSessionUser('first');
});
afterEach(() => jest.useRealTimers());

test.each([LOST, new TimeoutError()])(
  'after "%s" the stored effect is the result',
  async (error) => {
    expect(await writeOrConfirm(() => Promise.reject(error), found)).toBe('stored');
  },
);

test.each<[string, unknown, () => Promise<unknown>]>([
  ['the backend refused', { code: '23505' }, found],
  ['nothing is found', LOST, async () => null],
  ['the check fails', LOST, () => Promise.reject(new Error('offline'))],
  ['the check hangs', LOST, () => new Promise(() => {})],
  ['the account changes during the check', LOST, () => (reportSessionUser('second'), found())],
])('the failure stands when %s', async (_name, error, findStored) => {
  const outcome = writeOrConfirm(() => Promise.reject(error), findStored).catch((thrown) => thrown);
  await jest.advanceTimersByTimeAsync(ARRIVAL_CHECK_MS);
  expect(await outcome).toBe(error);
});

test('a patch is recognised whatever the order of the keys in a JSON column', () => {
  const row = { bio: null, links: [{ url: 'a', type: 'b' }] };
  expect(ifPatched(row, { bio: undefined, links: [{ type: 'b', url: 'a' }] })).toBe(row);
  expect(ifPatched(row, { bio: 'Mine' })).toBeNull();
});

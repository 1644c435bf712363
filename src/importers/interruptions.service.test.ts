import { supabase } from '@/core/supabase';
import { translate } from '@/i18n/i18n';
import { signInApp } from '@backend/testing/appMember';
import { loseResponses } from '@backend/testing/requests';

import { unzipTextFiles } from './files/unzip';
import { parseImdbCsv } from './imdb/parseImdbCsv';
import { runImdbListImport, runImdbRatingsImport } from './imdb/runImdbImport';
import { parseTraktEntries } from './trakt/parseTraktEntries';
import { runTraktImport } from './trakt/runTraktImport';

const sample = (name: string) => fetch(`${process.env.BACKEND_URL}/imports/${name}`);
const imdbItems = async (name: string) => parseImdbCsv(await (await sample(name)).text()).items;

const RUNS = {
  'IMDb ratings': async () => runImdbRatingsImport(await imdbItems('imdb-ratings.csv')),
  'IMDb list': async () => runImdbListImport(await imdbItems('imdb-list.csv')),
  async Trakt() {
    const bytes = new Uint8Array(await (await sample('trakt.zip')).arrayBuffer());
    return runTraktImport(await parseTraktEntries(await unzipTextFiles(bytes)));
  },
};

/** Each importer, with the table at whose write it is interrupted. */
const CASES = [
  ['IMDb ratings', 'reviews'],
  ['IMDb list', 'lists'],
  ['Trakt', 'watchlist'],
  ['Trakt', 'watch_log'],
] as const;

async function rowCounts(userId: string) {
  const tables = ['watchlist', 'watch_log', 'reviews', 'episode_activity', 'lists'] as const;
  return Promise.all(
    tables.map(async (table) => {
      const request = supabase.from(table).select('*', { count: 'exact', head: true });
      return (await request.eq('user_id', userId).throwOnError()).count;
    }),
  );
}

beforeEach(() => void jest.spyOn(console, 'warn').mockImplementation(() => {}));
afterEach(() => jest.restoreAllMocks());

test.each(CASES)('%s: a second run makes up for a lost response from %s', async (name, table) => {
  const undisturbed = await signInApp();
  await RUNS[name]();
  const expected = await rowCounts(undisturbed);

  const userId = await signInApp();
  const restore = loseResponses('POST', `/rest/v1/${table}`);
  await expect(RUNS[name]()).rejects.toThrow(translate('import.common.connectionLost'));
  restore();
  await RUNS[name]();
  expect(await rowCounts(userId)).toEqual(expected);
});

test.each(CASES)(
  '%s: an account that signs in during a write to %s gets nothing',
  async (name, table) => {
    await signInApp();
    let nextUser = '';
    const send = globalThis.fetch;
    const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
      if (options?.method === 'POST' && String(address).includes(`/rest/v1/${table}`)) {
        spy.mockRestore();
        nextUser = await signInApp();
      }
      return send(address, options);
    });
    await expect(RUNS[name]()).rejects.toThrow('Not signed in.');
    expect(await rowCounts(nextUser)).toEqual([0, 0, 0, 0, 0]);
  },
);

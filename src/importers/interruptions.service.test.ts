import * as pauses from '@/core/async/pause';
import { supabase } from '@/core/backend/supabase';
import { translate } from '@/i18n/i18n';
import { signInApp } from '@backend/testing/appMember';
import { loseResponses } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { unzipTextFiles } from './files/unzip';
import { parseImdbCsv } from './imdb/parseImdbCsv';
import { runImdbListImport, runImdbRatingsImport } from './imdb/runImdbImport';
import type { RunOptions } from './progress/stageModel';
import { parseTraktEntries } from './trakt/parseTraktEntries';
import { runTraktImport } from './trakt/runTraktImport';
import { categorizeFiles } from './tvtime/read/readExport';
import { runTvTimeImport } from './tvtime/runTvTimeImport';

const sample = (name: string) => fetch(`${process.env.BACKEND_URL}/imports/${name}`);
const imdbItems = async (name: string) =>
  (await parseImdbCsv(await (await sample(name)).text())).items;

const unzipped = async (name: string) =>
  unzipTextFiles(new Uint8Array(await (await sample(name)).arrayBuffer()));

const RUNS = {
  'IMDb ratings': async (options?: RunOptions) =>
    runImdbRatingsImport(await imdbItems('imdb-ratings.csv'), options),
  'IMDb list': async (options?: RunOptions) =>
    runImdbListImport(await imdbItems('98fcfa09-96b4-44c8-ab65-737cacc3572c.csv'), options),
  Trakt: async (options?: RunOptions) =>
    runTraktImport(await parseTraktEntries(await unzipped('trakt.zip')), options),
  'TV Time': async (options?: RunOptions) =>
    runTvTimeImport(await categorizeFiles(await unzipped('tvtime.zip')), options),
};

/** Each importer, with the table at whose write it is interrupted. */
const CASES = [
  ['IMDb ratings', 'reviews'],
  ['IMDb ratings', 'user_activity'],
  ['IMDb list', 'lists'],
  ['IMDb list', 'list_items'],
  ['TV Time', 'comments'],
  ['Trakt', 'watchlist'],
  ['Trakt', 'watch_log'],
] as const;

async function rowCounts(userId: string) {
  const tables = [
    'watchlist',
    'watch_log',
    'user_activity',
    'reviews',
    'episode_activity',
    'lists',
  ] as const;
  return Promise.all(
    tables.map(async (table) => {
      const request = supabase.from(table).select('*', { count: 'exact', head: true });
      return (await request.eq('user_id', userId).throwOnError()).count;
    }),
  );
}

/** What the member has watched, by title. */
async function progressOf(userId: string) {
  const [{ data: rows }, { data: log }] = await Promise.all([
    supabase
      .from('watchlist')
      .select('id, tmdb_id, media_type, status, watched_count, watched_episodes')
      .eq('user_id', userId)
      .order('media_type')
      .order('tmdb_id')
      .throwOnError(),
    supabase.from('watch_log').select('watchlist_id').eq('user_id', userId).throwOnError(),
  ]);
  return rows.map(({ id, ...row }) => ({
    ...row,
    logged: log.filter(({ watchlist_id }) => watchlist_id === id).length,
  }));
}

type Progress = Awaited<ReturnType<typeof progressOf>>[number];
const titleKey = ({ media_type, tmdb_id }: Progress) => `${media_type}-${tmdb_id}`;

/** Runs `work` before the first request of this kind is sent. */
function beforeFirst(method: string, table: string, work: (request: string) => Promise<unknown>) {
  const send = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    if (options?.method === method && String(address).includes(`/rest/v1/${table}`)) {
      spy.mockRestore();
      await work(`${address} ${String(options.body)}`);
    }
    return send(address, options);
  });
}

/** Removes the title whose id the expression has found. */
async function removeTitle(found: RegExpExecArray | null) {
  await supabase.from('watchlist').delete().eq('id', found![1]!).throwOnError();
}

beforeEach(() => {
  jest.spyOn(pauses, 'pause').mockResolvedValue();
});
afterEach(() => jest.restoreAllMocks());

test.each([
  ['IMDb ratings', { matched: 0 }],
  ['IMDb list', { matched: 0 }],
  [
    'Trakt',
    { moviesRated: 0, showsRated: 0, moviesWatched: 0, showsWatched: 0, watchlistAdded: 0 },
  ],
  ['TV Time', { added: 0, movies: { added: 0 } }],
] as const)('%s: a cancel stops the run before its next batch', async (name, counts) => {
  await signInApp();
  expect(await RUNS[name]({ shouldCancel: () => true })).toMatchObject(counts);
});

test.each(CASES)(
  '%s: a response from %s that is lost once changes nothing',
  async (name, table) => {
    const undisturbed = await signInApp();
    const result = await RUNS[name]();
    const expected = await rowCounts(undisturbed);

    const userId = await signInApp();
    loseResponses('POST', `/rest/v1/${table}`, { later: 'succeed' });
    expect({ ...(await RUNS[name]()), listId: null }).toEqual({ ...result, listId: null });
    expect(await rowCounts(userId)).toEqual(expected);
  },
);

test.each(CASES)('%s: a second run makes up for an outage at %s', async (name, table) => {
  expectWarning('[Import] connection lost: Network request failed');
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
    expect(await rowCounts(nextUser)).toEqual([0, 0, 0, 0, 0, 0]);
  },
);

test.each(['IMDb ratings', 'Trakt', 'TV Time'] as const)(
  '%s: titles added during the run get their history, and only those removed are left out',
  async (name) => {
    const undisturbed = await signInApp();
    await RUNS[name]();
    const expected = await progressOf(undisturbed);

    const userId = await signInApp();
    const planned = expected.map(({ tmdb_id, media_type }) => ({
      user_id: userId,
      tmdb_id,
      media_type,
      status: 'planned' as const,
    }));
    beforeFirst('POST', 'watchlist', async () => {
      await supabase.from('watchlist').insert(planned).throwOnError();
      beforeFirst('PATCH', 'watchlist', async (update) => {
        await removeTitle(/[?&]id=eq\.([^&]+)/.exec(update));
        beforeFirst('POST', 'watch_log', (log) =>
          removeTitle(/"watchlist_id":"([^"]+)"/.exec(log)),
        );
      });
    });
    await RUNS[name]();
    const stored = await progressOf(userId);
    // IMDb's files have no history to log.
    expect(stored).toHaveLength(expected.length - (name === 'IMDb ratings' ? 1 : 2));
    const titles = stored.map(titleKey);
    expect(stored).toEqual(expected.filter((row) => titles.includes(titleKey(row))));
  },
);

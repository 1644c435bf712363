import type { Page } from 'playwright-core';

import { textEntry } from '@/importers/files/entries';
import { categorizeCsvFiles } from '@/importers/tvtime/read/csvFiles';

import { largeData } from './data/data.ts';
import { launchBrowser, newPhone, serve, signIn, tab } from './harness.ts';
import { medians, ms, type Options, print, timed, times } from './measure.ts';
import { csv, zip } from '../demo/imports/formats.ts';
import { temporaryCopy } from '../testing/preparedData.ts';

const SERIES = 1_000;
const EPISODES_EACH = 50;
const FIRST_ID = 20_000_000;

function exportFiles(series: number): Record<string, string> {
  const ids = Array.from({ length: series }, (_, index) => FIRST_ID + index);
  const watchesOf = (id: number) =>
    Array.from({ length: EPISODES_EACH }, (_, index) => [
      `watch-episode-${id}-${index}`,
      `Series ${id}`,
      1 + Math.floor(index / 10),
      1 + (index % 10),
      '2021-03-04 12:00:00',
      id,
    ]);
  return {
    'shows.csv': csv(
      'tv_show_name,nb_episodes_seen,is_followed',
      ids.map((id) => [`Series ${id}`, EPISODES_EACH, 1]),
    ),
    'tracking.csv': csv(
      'key,series_name,season_number,episode_number,created_at,s_id',
      ids.flatMap(watchesOf),
    ),
  };
}

/** In processor time, and the tenth ten times over, so that a busy machine slows both alike. */
async function benchParsing(): Promise<void> {
  const parse = (parts: number) => {
    const entries = Object.entries(exportFiles(SERIES / parts)).map(([name, text]) =>
      textEntry(name, text),
    );
    return async () => {
      const start = process.cpuUsage();
      const results = [];
      for (let part = 0; part < parts; part += 1) results.push(await categorizeCsvFiles(entries));
      return process.cpuUsage(start).user / 1000 / results.length;
    };
  };
  const [tenth = NaN, whole = NaN] = await medians(9, [parse(10), parse(1)]);
  print('Parsing', [ms(whole)], `${times(whole / tenth)} a tenth; target: 12`);
}

/** The demo catalogue has too few series, so the export's own are answered here. */
function answerLookups(page: Page) {
  return page.route('**/tmdb-proxy', (route) => {
    const id = Number(/\/find\/(\d+)/.exec(route.request().postData() ?? '')?.[1]);
    if (!(id >= FIRST_ID)) return route.fallback();
    const headers = { 'access-control-allow-origin': '*' };
    return route.fulfill({ headers, json: { tv_results: [{ id, name: `Series ${id}` }] } });
  });
}

/** Keeps the longest time for which the page could not draw. */
const WATCH_FREEZES = `window.longestFreeze = 0;
  new PerformanceObserver((list) => {
    for (const task of list.getEntries()) longestFreeze = Math.max(longestFreeze, task.duration);
  }).observe({ type: 'longtask' })`;

async function benchRuns(): Promise<void> {
  const { address, database, stop } = await serve(temporaryCopy(await largeData()), {
    withApp: true,
  });
  const browser = await launchBrowser();
  const page = await newPhone(browser);
  page.setDefaultTimeout(300_000);
  await answerLookups(page);
  let writes = 0;
  page.on('request', (request) => (writes += request.headers()['x-import'] ? 1 : 0));
  const stored = async (table: string) => {
    const text = `select count(*)::integer as count from public.${table} where tmdb_id >= ${FIRST_ID}`;
    return (await database.query<{ count: number }>(text)).rows[0]?.count;
  };
  const file = {
    name: 'export.zip',
    mimeType: 'application/zip',
    buffer: Buffer.from(zip(exportFiles(SERIES))),
  };
  const importButton = page.getByRole('button', { name: 'Import from TV Time' }).last();
  await page.goto(address);
  await signIn(page, 'empty');

  for (const name of ['First run', 'Second run']) {
    await page.goto(address);
    await tab(page, 'Profile').click();
    await importButton.click();
    await page.getByText('How do I export my data?').waitFor();
    const [chooser] = await Promise.all([page.waitForEvent('filechooser'), importButton.click()]);
    await page.evaluate(WATCH_FREEZES);
    writes = 0;
    const time = await timed(async () => {
      await chooser.setFiles(file);
      await page.getByText('Import Complete').first().waitFor();
    });
    const freeze = ms(await page.evaluate<number>('longestFreeze'));
    const [series, episodes] = [await stored('watchlist'), await stored('watch_log')];
    print(name, [ms(time), writes, freeze], `stored: ${series} series, ${episodes} episodes`);
    if (series !== SERIES || episodes !== SERIES * EPISODES_EACH) process.exitCode = 1;
  }
  await browser.close();
  await stop();
}

/** A TV Time export of ten years, imported twice in the browser. */
export async function benchImports({ includes }: Options): Promise<void> {
  print('Import of 1,000 series and 50,000 episodes', ['time', 'writes', 'freeze']);
  if (includes('Parsing')) await benchParsing();
  if (includes('First run, Second run')) await benchRuns();
}

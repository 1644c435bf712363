import { setTimeout as sleep } from 'node:timers/promises';

import type { Browser, Page, Route } from 'playwright-core';

import { crowdedData } from './data/data.ts';
import { launchBrowser, newPhone, serve, signIn } from './harness.ts';
import { largeCatalogue } from './largeCatalogue.ts';
import { kilobytes, print } from './measure.ts';
import type { Screen } from './screens.ts';
import { memberId } from '../demo/ids.ts';
import { temporaryCopy } from '../testing/preparedData.ts';

const MEMBERS = ['demo', 'large'];
const ADMINS = ['admin', 'large'];
const DEFAULT_MAX = { requests: Infinity, chain: 3, kilobytes: Infinity };
/** Pictures and the app's own files are not counted. */
const API_REQUEST = /\/(rest|auth|functions)\/v1\//;
/** Without a new request for this long, a round is complete, or the screen has finished loading. */
const ROUND_MS = 300;
const SETTLED_MS = 1_500;
const GIVE_UP_MS = 90_000;

/**
 * Runs before each line, which would otherwise pay for the library's twice-daily refresh, and for the
 * dates, genres and languages that rows lack at first, also those that an earlier line has added. The
 * rows would also count as just changed.
 */
const SETTLE_LIBRARIES = `
  alter table public.watchlist disable trigger touch_library_row;
  update public.watchlist set next_checked_at = now(), changed_at = now() - interval '1 day',
    first_air_date = coalesce(first_air_date, make_date(first_air_year, 1, 1)),
    genres = coalesce(genres, 'Drama'), original_language = coalesce(original_language, 'en')
  where user_id in (${MEMBERS.map((name) => `'${memberId(name)}'`).join()});
  alter table public.watchlist enable trigger touch_library_row`;

type Exchange = { request: string; round: number | null; bytes: number };

/** Prints what each screen costs, and makes the process fail when one misses a target. */
export async function measureScreens(screens: Screen[], verbose: boolean): Promise<void> {
  const folder = temporaryCopy(await crowdedData());
  const { address, database, stop } = await serve(folder, { withApp: true });
  const answer = await largeCatalogue(database);
  const browser = await launchBrowser();
  await visitHome(browser, address);
  for (const screen of screens) {
    for (const member of membersFor(screen)) {
      await database.exec(SETTLE_LIBRARIES);
      const page = await newPhone(browser);
      try {
        const traffic = await watchTraffic(page, answer);
        await page.goto(address);
        await signIn(
          page,
          member,
          screen.isFirstRun ? page.getByText('Import my library') : undefined,
        );
        await screen.from?.(page);
        const { chain, exchanges } = await traffic.measure(screen);
        report(screen, member, chain, exchanges);
        if (verbose) exchanges.forEach(printExchange);
      } catch (error) {
        print(screen.name, [member], `FAILED: ${(error as Error).message}`);
        process.exitCode = 1;
      }
      await page.close();
    }
  }
  await browser.close();
  await stop();
}

/** At the demo member's first visit Home corrects a postponed film, and the library is read again. */
async function visitHome(browser: Browser, address: string): Promise<void> {
  const page = await newPhone(browser);
  const corrected = page.waitForResponse(/backfill-movie-watchlist-metadata/);
  await page.goto(address);
  await signIn(page, 'demo');
  await corrected;
  await page.close();
}

function membersFor({ member, isFirstRun, forAdmins }: Screen): string[] {
  if (member) return [member];
  if (isFirstRun) return ['new'];
  return forAdmins ? ADMINS : MEMBERS;
}

function report(screen: Screen, member: string, chain: number, exchanges: Exchange[]): void {
  const bytes = exchanges.reduce((sum, exchange) => sum + exchange.bytes, 0);
  const measured = { requests: exchanges.length, chain, kilobytes: bytes / 1024 };
  const max = { ...DEFAULT_MAX, ...screen.max, ...(member === 'demo' && screen.demoMax) };
  const missed = (['requests', 'chain', 'kilobytes'] as const)
    .filter((figure) => measured[figure] > max[figure])
    .map((figure) => `MISSED: ${figure} at most ${max[figure]}`);
  print(screen.name, [member, exchanges.length, chain, kilobytes(bytes)], missed.join(', '));
  if (missed.length > 0) process.exitCode = 1;
}

function printExchange({ round, bytes, request }: Exchange): void {
  console.log(`  ${round ?? '-'} ${String(bytes).padStart(8)} B  ${request.slice(0, 160)}`);
}

/**
 * Finds the chain of dependent requests whatever the machine's speed: requests are held until the
 * page makes no more, then released together. The chain is the number of such rounds before the
 * content shows. Requests and bytes are counted on until the page is quiet.
 */
async function watchTraffic(page: Page, answer: (tmdbPath: string) => unknown) {
  let exchanges: Exchange[] = [];
  let held: (() => void)[] | null = null;
  let chain = 0;
  let events = 0;
  const inFlight = new Set<unknown>();

  async function forward(route: Route): Promise<void> {
    const request = route.request();
    const { pathname, search } = new URL(request.url());
    // Without its column list, the filters of a request fit on a line.
    const query = decodeURIComponent(search).replace(/(select=[^&]{20})[^&]+/, '$1…');
    const name = `${request.method()} ${pathname}${query} ${request.postData() ?? ''}`;
    const exchange = { request: name, round: held ? chain + 1 : null, bytes: 0 };
    exchanges.push(exchange);
    events += 1;
    if (held) await new Promise<void>((release) => held?.push(release));
    inFlight.add(request);
    try {
      const json = pathname.endsWith('/tmdb-proxy') && answer(request.postDataJSON().path);
      const response = json ? undefined : await route.fetch();
      const body = (await response?.body()) ?? Buffer.from(JSON.stringify(json));
      exchange.bytes = body.length;
      await route.fulfill(response ? { response, body } : { json });
    } catch {
      // The page has cancelled the request, or is closed.
    }
    finish(request);
  }

  function finish(request: unknown): void {
    if (inFlight.delete(request)) events += 1;
  }

  async function waitForQuiet(duration: number): Promise<void> {
    const deadline = Date.now() + GIVE_UP_MS;
    while (Date.now() < deadline) {
      const before = events;
      await sleep(duration);
      await page.evaluate('new Promise((idle) => requestIdleCallback(idle, { timeout: 2000 }))');
      if (events === before && inFlight.size === 0) return;
    }
    throw new Error('The page does not stop making requests.');
  }

  function releaseHeld(next: typeof held): void {
    const waiting = held ?? [];
    held = next;
    for (const release of waiting) release();
  }

  await page.route(API_REQUEST, forward);
  // A route that loads on first use makes its requests only after its script has arrived.
  page.on('request', (request) => request.resourceType() === 'script' && inFlight.add(request));
  page.on('requestfinished', finish).on('requestfailed', finish);

  return {
    async measure({ open, shows, showsAfterDelay, finish: lastStep, ignores }: Screen) {
      await waitForQuiet(SETTLED_MS);
      exchanges = [];
      held = [];
      await open(page);
      const content = shows(page).filter({ visible: true }).first();
      const deadline = Date.now() + GIVE_UP_MS;
      for (;;) {
        await waitForQuiet(showsAfterDelay ? SETTLED_MS : ROUND_MS);
        if (await content.isVisible()) break;
        if (Date.now() > deadline) throw new Error('The content did not show.');
        if (held.length === 0) continue;
        chain += 1;
        releaseHeld([]);
      }
      releaseHeld(null);
      await waitForQuiet(SETTLED_MS);
      if (lastStep) {
        await lastStep(page);
        await waitForQuiet(SETTLED_MS);
      }
      return { chain, exchanges: exchanges.filter(({ request }) => !ignores?.test(request)) };
    },
  };
}

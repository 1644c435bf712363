import { readdirSync, statSync } from 'node:fs';
import path from 'node:path';

import { chromium, type Page } from 'playwright-core';

import { ms, print } from './measure.ts';
import { demoPassword } from '../demo/accounts/password.ts';
import { APP_FOLDER } from '../server/webApp.ts';
import { findBrowser } from '../testing/browser.js';

/** What a browser loads before anything shows, compressed. */
function printScriptSize(): void {
  const folder = path.join(APP_FOLDER, '_expo/static/js/web');
  const script = readdirSync(folder).find((name) => /^index-.*\.js\.br$/.test(name)) ?? '';
  const size = statSync(path.join(folder, script)).size;
  print('The app’s script, compressed', `${Math.round(size / 1024)} KB`);
}

/** Milliseconds until the text shows. */
async function timeTo(page: Page, start: () => Promise<unknown>, selector: string) {
  const begin = performance.now();
  await start();
  await page.waitForSelector(selector, { state: 'visible' });
  return performance.now() - begin;
}

/** The built app in a browser, from its address to a drawn list. */
export async function benchApp(address: string): Promise<void> {
  printScriptSize();
  const browser = await chromium.launch({ executablePath: findBrowser() });
  const page = await browser.newPage({ viewport: { width: 412, height: 915 } });
  await page.addInitScript(() => localStorage.setItem('vondrel_locale', 'en'));

  const first = await timeTo(page, () => page.goto(address), '[aria-label="Email Address"]');
  print('From opening the address to the first screen', ms(first));
  const again = await timeTo(page, () => page.reload(), '[aria-label="Email Address"]');
  print('The same with the script in the browser’s cache', ms(again));

  await page.getByLabel('Email Address').fill('demo@vondrel.test');
  await page.getByLabel('Password', { exact: true }).fill(demoPassword());
  await page.getByRole('button', { name: 'Continue', exact: true }).click();
  const tab = page.getByRole('button', { name: 'TV', exact: true });
  await tab.waitFor();
  await page.waitForTimeout(1_000);
  const list = await timeTo(page, () => tab.click(), 'text=Tidewater Line');
  print('From pressing the TV tab to the drawn list', ms(list));
  await browser.close();
}

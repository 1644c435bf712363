import { type Browser, chromium, type Page } from 'playwright-core';

import { demoPassword } from '../demo/accounts/password.ts';
import { startServer } from '../server/server.ts';
import { readSettings } from '../server/settings.ts';
import { findBrowser } from '../testing/browser.js';
import { SKIP_CELEBRATIONS } from '../testing/celebrations.ts';
import { ignoreCoveredHome } from '../testing/coveredHome.ts';

// Otherwise Ctrl-C would leave the copies of the data behind.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.once(signal, () => process.exit(1));

/** Starts the backend on a free port. The folder is written to, so pass a copy. */
export function serve(folder: string, { withApp = false } = {}) {
  return startServer(readSettings({ ...process.env, PORT: '0', DATA_DIR: folder }), { withApp });
}

export const launchBrowser = () => chromium.launch({ executablePath: findBrowser() });

/** An empty page of a phone's size, in English, with storage of its own. */
export async function newPhone(browser: Browser): Promise<Page> {
  const page = await browser.newPage({ viewport: { width: 412, height: 915 } });
  page.setDefaultTimeout(60_000);
  ignoreCoveredHome(page);
  await page.addInitScript(`localStorage.setItem('vondrel_locale', 'en')`);
  await page.addInitScript(SKIP_CELEBRATIONS);
  return page;
}

export async function submitSignIn(page: Page, name: string): Promise<void> {
  await page.getByLabel('Email Address').fill(`${name}@vondrel.test`);
  await page.getByLabel('Password', { exact: true }).fill(demoPassword());
  await page.getByRole('button', { name: 'Continue', exact: true }).click();
}

export async function signIn(page: Page, name: string, landing = tab(page, 'TV')): Promise<void> {
  await submitSignIn(page, name);
  await landing.waitFor();
}

export const tab = (page: Page, name: string) => page.getByLabel(name, { exact: true }).last();

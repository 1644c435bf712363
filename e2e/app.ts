import path from 'node:path';

import axe from 'axe-core';
import {
  type Browser,
  type BrowserContext,
  chromium,
  type Locator,
  type Page,
} from 'playwright-core';

import { demoPassword } from '@backend/demo/accounts/password';
import { SKIP_CELEBRATIONS } from '@backend/testing/celebrations';
import { ignoreCoveredHome } from '@backend/testing/coveredHome';

let browser: Browser | undefined;
const uncaughtErrors: string[] = [];

const DEVICES = {
  phone: { viewport: { width: 412, height: 915 }, hasTouch: true },
  laptop: { viewport: { width: 1440, height: 900 } },
};

type Start = {
  language?: 'en' | 'fa';
  theme?: 'dark' | 'light';
  path?: string;
  device?: keyof typeof DEVICES;
  timezoneId?: string;
  /** Leaves XP toasts, level-ups and badge celebrations on screen. */
  celebrations?: boolean;
};

// The screen on which a journey ends is always checked; those on the way by `checkAccessibility`.
afterEach(async () => {
  const contexts = browser?.contexts() ?? [];
  try {
    if ((globalThis as { hasTestFailed?: boolean }).hasTestFailed) {
      return await saveScreenshots(contexts);
    }
    for (const [page] of contexts.map((context) => context.pages())) {
      if (page) await checkAccessibility(page);
    }
  } finally {
    await Promise.all(contexts.map((context) => context.close()));
  }
});

/** Shows where a failed journey has stopped. */
async function saveScreenshots(contexts: BrowserContext[]): Promise<void> {
  const name = expect.getState().currentTestName?.replace(/\W+/g, '-');
  for (const [index, page] of contexts.flatMap((context) => context.pages()).entries()) {
    const file = path.join(__dirname, 'failures', `${name}-${index + 1}.png`);
    await page.screenshot({ path: file });
    console.log(`Screenshot of the failure: ${file}`);
  }
}

afterEach(() => expect(uncaughtErrors.splice(0)).toEqual([]));

/** Opens the app in a fresh browser profile, in English unless the journey is about Persian. */
export async function openApp({
  language = 'en',
  theme = 'dark',
  path = '/',
  device = 'phone',
  timezoneId = 'Asia/Tehran',
  celebrations = false,
}: Start = {}) {
  browser ??= await chromium.launch({ executablePath: process.env.CHROMIUM_PATH });
  const context = await browser.newContext({
    ...DEVICES[device],
    locale: 'en-US',
    timezoneId,
  });
  context.setDefaultTimeout(40_000);
  const page = await context.newPage();
  page.on('pageerror', (error) => uncaughtErrors.push(error.stack ?? error.message));
  // An error boundary keeps a rendering error from becoming an uncaught one.
  page.on('console', (message) => {
    if (message.text().includes('failed to render:')) uncaughtErrors.push(message.text());
  });
  ignoreCoveredHome(page);
  await page.addInitScript(
    ([locale, mode]) => {
      localStorage.getItem('vondrel_locale') ?? localStorage.setItem('vondrel_locale', locale!);
      localStorage.getItem('tolvek_theme_mode') ?? localStorage.setItem('tolvek_theme_mode', mode!);
    },
    [language, theme],
  );
  if (!celebrations) await page.addInitScript(SKIP_CELEBRATIONS);
  await page.goto(process.env.APP_URL + path);
  return page;
}

/** Signs one of the demo accounts in. */
export async function signIn(page: Page, name: string): Promise<void> {
  await page.getByLabel('Email Address').fill(`${name}@vondrel.test`);
  await page.getByLabel('Password', { exact: true }).fill(demoPassword());
  await checkAccessibility(page);
  await button(page, 'Continue').click();
}

/** Creates an account, which ends at the first run. */
export async function signUp(page: Page, email: string, password: string): Promise<void> {
  await page.getByRole('link', { name: 'Sign Up' }).click();
  await page.getByLabel('Email Address').last().fill(email);
  await page.getByPlaceholder('At least 6 characters').fill(password);
  await page.getByRole('checkbox').click();
  await checkAccessibility(page);
  await button(page, 'Create Account').click();
  await page.getByRole('alertdialog', { name: 'Signed up' }).press('Escape');
}

/** Goes through the first run without choosing anything. */
export async function skipFirstRun(page: Page): Promise<void> {
  await button(page, /Start fresh/).click();
  for (const step of [2, 3, 4, 5, 6]) {
    await page.getByRole('progressbar', { name: `Step ${step} of 7` }).waitFor();
    await button(page, 'Skip for now').click();
  }
  await button(page, 'Start Watching').click();
}

/** A button by its full name, or by a pattern that matches a part of it. */
export const button = (scope: Page | Locator, name: string | RegExp) =>
  scope.getByRole('button', { name, exact: true });

/** A button of the tab bar, which comes after Home's own button of the same name. */
export const tab = (page: Page, name: string) => button(page, name).last();

/** A sheet has no role while it fades. */
const FADING_SHEET = '[aria-modal=true]:not([role], [aria-hidden], dialog)';

/** Fails on what axe rates critical or serious. Contrast is left out: the palette is fixed. */
export async function checkAccessibility(page: Page): Promise<void> {
  await page.locator(FADING_SHEET).first().waitFor({ state: 'detached' });
  if (!(await page.evaluate("'axe' in window"))) await page.evaluate(axe.source);
  // Excluded is only a celebration that has appeared since.
  const { violations } = await page.evaluate(
    (exclude) =>
      (window as unknown as { axe: typeof axe }).axe.run(
        { exclude },
        { rules: { 'color-contrast': { enabled: false } }, resultTypes: ['violations'] },
      ),
    FADING_SHEET,
  );
  const findings = violations
    .filter(({ impact }) => impact === 'critical' || impact === 'serious')
    .flatMap(({ id, nodes }) => nodes.map(({ html }) => `${id}: ${html}`));
  expect(findings).toEqual([]);
  // A text beside other nodes stands still, or ends in an error, once the browser has translated the page.
  const besideOthers = page.locator('xpath=//body//*[text() and node()[2]]');
  expect(await besideOthers.allTextContents()).toEqual([]);
}

export async function closeApp(): Promise<void> {
  await browser?.close();
  browser = undefined;
}

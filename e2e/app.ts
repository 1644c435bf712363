import { type Browser, chromium, type Page } from 'playwright-core';

import { demoPassword } from '@backend/demo/accounts/password';

let browser: Browser | undefined;

type Start = { language?: 'en' | 'fa'; theme?: 'dark' | 'light'; path?: string };

/** Opens the app on a phone of its own, in English unless the journey is about Persian. */
export async function openApp({ language = 'en', theme = 'dark', path = '/' }: Start = {}) {
  browser ??= await chromium.launch({ executablePath: process.env.CHROMIUM_PATH });
  const phone = await browser.newContext({
    viewport: { width: 412, height: 915 },
    hasTouch: true,
    locale: 'en-US',
    timezoneId: 'Asia/Tehran',
  });
  phone.setDefaultTimeout(20_000);
  const page = await phone.newPage();
  await page.addInitScript(
    ([locale, mode]) => {
      localStorage.getItem('vondrel_locale') ?? localStorage.setItem('vondrel_locale', locale!);
      localStorage.getItem('tolvek_theme_mode') ?? localStorage.setItem('tolvek_theme_mode', mode!);
    },
    [language, theme],
  );
  await page.goto(process.env.APP_URL + path);
  return page;
}

/** Signs one of the demo accounts in. */
export async function signIn(page: Page, name: string): Promise<void> {
  await page.getByLabel('Email Address').fill(`${name}@vondrel.test`);
  await page.getByLabel('Password', { exact: true }).fill(demoPassword());
  await page.getByRole('button', { name: 'Continue', exact: true }).click();
}

export const tab = (page: Page, name: string) => page.getByRole('button', { name, exact: true });

export async function closeApp(): Promise<void> {
  await browser?.close();
  browser = undefined;
}

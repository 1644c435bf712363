import { readFileSync, statSync } from 'node:fs';
import path from 'node:path';

import { launchBrowser, newPhone, serve, signIn, tab } from './harness.ts';
import { kilobytes, ms, print, timed } from './measure.ts';
import { APP_FOLDER } from '../server/webApp.ts';
import { copyOfData } from '../testing/preparedData.ts';

const MAX_FIRST_SCRIPT_KB = 700;

/** All script that index.html loads, with brotli. */
function firstScriptBytes(): number {
  const html = readFileSync(path.join(APP_FOLDER, 'index.html'), 'utf8');
  return [...html.matchAll(/<script[^>]* src="([^"]+)"/g)]
    .map(([, file]) => statSync(path.join(APP_FOLDER, `${file}.br`)).size)
    .reduce((sum, size) => sum + size, 0);
}

/** The built app in a browser, from its address to a rendered list. */
export async function benchStartup(): Promise<void> {
  const { address, stop } = await serve((await copyOfData()).copy, { withApp: true });
  print('Startup', []);
  const bytes = firstScriptBytes();
  const isTooBig = bytes >= MAX_FIRST_SCRIPT_KB * 1024;
  const target = `${isTooBig ? 'MISSED' : 'target'}: under ${MAX_FIRST_SCRIPT_KB} KB`;
  print('Script that index.html loads', [kilobytes(bytes)], target);
  if (isTooBig) process.exitCode = 1;

  const browser = await launchBrowser();
  const page = await newPhone(browser);
  const signInScreen = () => page.getByLabel('Email Address').waitFor();
  const first = await timed(() => page.goto(address).then(signInScreen));
  print('From opening the address to the first screen', [ms(first)]);
  const cached = await timed(() => page.reload().then(signInScreen));
  print('The same with the script in the browser’s cache', [ms(cached)]);

  await signIn(page, 'demo');
  await page.waitForTimeout(1_000);
  const list = await timed(async () => {
    await tab(page, 'TV').click();
    await page
      .getByText(/S\d+ \| E\d+/)
      .filter({ visible: true })
      .first()
      .waitFor();
  });
  print('From pressing the TV tab to the rendered list', [ms(list)]);
  await browser.close();
  await stop();
}

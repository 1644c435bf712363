import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import path from 'node:path';

import { chromium } from 'playwright-core';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];

function onPath() {
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  return folders.flatMap((folder) => NAMES.map((name) => path.join(folder, name))).find(existsSync);
}

function run(command, args) {
  try {
    execFileSync(command, args, { stdio: 'ignore' });
    return true;
  } catch {
    return false;
  }
}

/** The browser for the journeys: CHROMIUM_PATH, one on the PATH, or one that is installed now. */
export function findBrowser() {
  const given = process.env.CHROMIUM_PATH;
  if (given && !existsSync(given)) {
    throw new Error(`CHROMIUM_PATH names "${given}", where no browser is.`);
  }
  if (given) return given;
  const found = onPath();
  if (found) return found;
  console.log('Installing Chromium for the journeys.');
  const isRoot = process.getuid?.() === 0;
  if (isRoot && run('apt-get', ['update']) && run('apt-get', ['install', '-y', 'chromium'])) {
    return onPath();
  }
  const cli = path.resolve('node_modules/playwright-core/cli.js');
  if (run(process.execPath, [cli, 'install', 'chromium'])) return chromium.executablePath();
  throw new Error('The journeys need Chromium: install it, or name it in CHROMIUM_PATH.');
}

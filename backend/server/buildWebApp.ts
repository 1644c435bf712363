import { spawn } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, gzip } from 'node:zlib';

import { fingerprint, ROOT } from './fingerprint.ts';
import { StartError } from './settings.ts';
import { APP_FOLDER } from './webApp.ts';

const SOURCES = [
  'src',
  'public',
  'assets',
  'index.ts',
  'babel.config.js',
  'metro.config.js',
  'package-lock.json',
];
const STAMP = '.built';

/** Builds the web app, unless it was built from these very sources and settings. */
export async function buildWebApp(): Promise<void> {
  // Read only now, when the settings of .env are in the environment.
  const { default: config } = await import('../../app.config.ts').catch((error: Error) => {
    throw new StartError(error.message);
  });
  const sources = fingerprint(SOURCES, JSON.stringify(config));
  const stamp = path.join(APP_FOLDER, STAMP);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return;
  console.log('Building the app. This takes half a minute, and only after a change.');
  // Built aside, so that the present app is served until the new one is whole.
  const folder = path.join(ROOT, `node_modules/.cache/vondrel-app-${process.pid}`);
  const exported = exportWebApp(folder);
  process.once('exit', () => rmSync(folder, { recursive: true, force: true }));
  await exported;
  await compressFiles(folder);
  writeFileSync(path.join(folder, STAMP), sources);
  rmSync(APP_FOLDER, { recursive: true, force: true });
  renameSync(folder, APP_FOLDER);
}

function exportWebApp(folder: string): Promise<void> {
  const expo = path.join(ROOT, 'node_modules/expo/bin/cli');
  const parameters = ['export', '--platform', 'web', '--output-dir', folder];
  const building = spawn(process.execPath, [expo, ...parameters], {
    cwd: ROOT,
    // The settings of .env are here already, or are to be left out, as in tests.
    env: {
      ...process.env,
      CI: '1',
      NODE_ENV: 'production',
      EXPO_NO_DOTENV: '1',
      EXPO_NO_TELEMETRY: '1',
      EXPO_OFFLINE: '1',
    },
    stdio: ['ignore', 'pipe', 'pipe'],
    // Ctrl-C is for the server, which ends the build with itself.
    detached: true,
  });
  process.once('exit', () => building.kill());
  const said: Buffer[] = [];
  building.stdout.on('data', (part) => said.push(part));
  building.stderr.on('data', (part) => said.push(part));
  return new Promise((resolve, reject) => {
    building.once('error', reject);
    building.once('close', (code) => {
      if (code === 0) return resolve();
      reject(new StartError(`${Buffer.concat(said)}\nThe app could not be built; see above.`));
    });
  });
}

/** Puts compressed forms beside the files that gain by it, for the server to choose from. */
async function compressFiles(folder: string): Promise<void> {
  const names = readdirSync(folder, { recursive: true, encoding: 'utf8' });
  await Promise.all(
    names
      .filter((name) => /\.(js|css|html|json|svg|ttf|map)$/.test(name))
      .map(async (name) => {
        const file = path.join(folder, name);
        const content = await readFile(file);
        await writeFile(`${file}.br`, await promisify(brotliCompress)(content));
        await writeFile(`${file}.gz`, await promisify(gzip)(content));
      }),
  );
}

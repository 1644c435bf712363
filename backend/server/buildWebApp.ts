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

/** Builds the web app, unless sources and settings are unchanged since the last build. */
export async function buildWebApp(): Promise<void> {
  // Imported late, after .env has been loaded.
  const { default: config } = await import('../../app.config.ts').catch((error: Error) => {
    throw new StartError(error.message);
  });
  const sources = fingerprint(SOURCES, JSON.stringify(config));
  const stamp = path.join(APP_FOLDER, STAMP);
  if (existsSync(stamp) && readFileSync(stamp, 'utf8') === sources) return;
  console.log('Building the app. This takes half a minute, and only after a change.');
  // Built in a temporary folder, so the current app is served until the new one is complete.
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
    // .env is already loaded, or deliberately skipped, as in tests.
    env: {
      ...process.env,
      CI: '1',
      NODE_ENV: 'production',
      EXPO_NO_DOTENV: '1',
      EXPO_NO_TELEMETRY: '1',
      EXPO_OFFLINE: '1',
    },
    stdio: ['ignore', 'pipe', 'pipe'],
    // Ctrl-C goes to the server alone, which stops the build when it exits.
    detached: true,
  });
  process.once('exit', () => building.kill());
  const output: Buffer[] = [];
  building.stdout.on('data', (part) => output.push(part));
  building.stderr.on('data', (part) => output.push(part));
  return new Promise((resolve, reject) => {
    building.once('error', reject);
    building.once('close', (code) => {
      if (code === 0) return resolve();
      reject(new StartError(`${Buffer.concat(output)}\nThe app could not be built; see above.`));
    });
  });
}

/** Writes brotli and gzip versions of the compressible files. */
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

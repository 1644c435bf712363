import { spawn } from 'node:child_process';
import { existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { readFile, writeFile } from 'node:fs/promises';
import path from 'node:path';
import { promisify } from 'node:util';
import { brotliCompress, gzip } from 'node:zlib';

import { fingerprint, ROOT } from './fingerprint.ts';
import { StartError } from './settings.ts';
import { APP_FOLDER } from './webApp.ts';
import config from '../../app.config.ts';

const SOURCES = ['src', 'public', 'assets', 'index.ts', 'babel.config.js', 'package-lock.json'];
const STAMP = path.join(APP_FOLDER, '.built');

/** Builds the web app, unless it was built from these very sources and settings. */
export async function buildWebApp(): Promise<void> {
  const sources = fingerprint(SOURCES, JSON.stringify(config));
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === sources) return;
  console.log('Building the app. This takes a minute or two, and only after a change.');
  rmSync(APP_FOLDER, { recursive: true, force: true });
  await exportWebApp();
  await compressFiles();
  writeFileSync(STAMP, sources);
}

function exportWebApp(): Promise<void> {
  const expo = path.join(ROOT, 'node_modules/expo/bin/cli');
  const building = spawn(process.execPath, [expo, 'export', '--platform', 'web'], {
    cwd: ROOT,
    env: { ...process.env, CI: '1', EXPO_NO_TELEMETRY: '1', EXPO_OFFLINE: '1' },
    stdio: ['ignore', 'pipe', 'pipe'],
  });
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
async function compressFiles(): Promise<void> {
  const names = readdirSync(APP_FOLDER, { recursive: true, encoding: 'utf8' });
  await Promise.all(
    names
      .filter((name) => /\.(js|css|html|json|svg|ttf|map)$/.test(name))
      .map(async (name) => {
        const file = path.join(APP_FOLDER, name);
        const content = await readFile(file);
        await writeFile(`${file}.br`, await promisify(brotliCompress)(content));
        await writeFile(`${file}.gz`, await promisify(gzip)(content));
      }),
  );
}

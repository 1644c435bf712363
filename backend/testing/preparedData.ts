import {
  cpSync,
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  renameSync,
  rmSync,
  statSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { openData } from '../server/data.ts';
import { fingerprint, ROOT } from '../server/fingerprint.ts';

const CACHE = path.join(ROOT, 'node_modules/.cache/vondrel');
const SOURCES = [
  'supabase/migrations',
  'backend/database',
  'backend/auth',
  'backend/realtime',
  'backend/server/server.sql',
  'backend/demo',
  'src/catalog',
  'src/tracking',
];

/** A folder with freshly built data, kept for the day as long as nothing that makes the data changes. */
async function preparedData(): Promise<string> {
  const today = new Date().toISOString().slice(0, 10);
  const folder = path.join(CACHE, fingerprint(SOURCES, today));
  if (existsSync(folder)) return folder;
  mkdirSync(CACHE, { recursive: true });
  removeOld();
  const building = mkdtempSync(path.join(CACHE, 'new-'));
  const { database } = await openData(building);
  await database.close();
  // Another test run may have been quicker.
  if (existsSync(folder)) rmSync(building, { recursive: true });
  else renameSync(building, folder);
  return folder;
}

/** Younger ones may belong to another test run. */
function removeOld(): void {
  for (const name of readdirSync(CACHE)) {
    const folder = path.join(CACHE, name);
    const age = Date.now() - statSync(folder).mtimeMs;
    if (age > 3_600_000) rmSync(folder, { recursive: true, force: true });
  }
}

/** A copy of that data for one run, removed when the process ends. */
export async function copyOfData(): Promise<{ prepared: string; copy: string }> {
  const prepared = await preparedData();
  const copy = mkdtempSync(path.join(tmpdir(), 'vondrel-'));
  cpSync(prepared, copy, { recursive: true });
  process.once('exit', () => rmSync(copy, { recursive: true, force: true }));
  return { prepared, copy };
}

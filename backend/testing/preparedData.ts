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
  'supabase/seed.sql',
  'backend/database',
  'backend/auth',
  'backend/realtime',
  'backend/server/server.sql',
  'backend/demo',
  'src/catalog',
  'src/core/values',
  'src/gamification/badges',
  'src/goals',
  'src/playback',
  'src/tracking',
];

/** The cached folder with this name; `build` fills it when there is none yet. */
export async function cachedFolder(
  name: string,
  build: (folder: string) => Promise<void>,
): Promise<string> {
  const folder = path.join(CACHE, name);
  if (existsSync(folder)) return folder;
  mkdirSync(CACHE, { recursive: true });
  const building = mkdtempSync(path.join(CACHE, 'new-'));
  await build(building);
  // Another test run may have been quicker.
  if (existsSync(folder)) rmSync(building, { recursive: true });
  else renameSync(building, folder);
  return folder;
}

/** A folder with the demo data, cached for the day unless one of its sources changes. */
export function preparedData(): Promise<string> {
  const today = new Date().toISOString().slice(0, 10);
  return cachedFolder(fingerprint(SOURCES, today), async (folder) => {
    removeOlderThan(statSync(folder).mtimeMs - 3_600_000);
    const { database } = await openData(folder);
    await database.close();
  });
}

/** Newer folders may belong to another test run. */
function removeOlderThan(time: number): void {
  for (const name of readdirSync(CACHE)) {
    const folder = path.join(CACHE, name);
    // Another run may have renamed its folder since the listing.
    const stats = statSync(folder, { throwIfNoEntry: false });
    if (stats && stats.mtimeMs < time) rmSync(folder, { recursive: true, force: true });
  }
}

const temporary: string[] = [];
process.once('exit', () =>
  temporary.forEach((folder) => rmSync(folder, { recursive: true, force: true })),
);

/** An empty folder, removed when the process ends. */
export function temporaryFolder(): string {
  const folder = mkdtempSync(path.join(tmpdir(), 'vondrel-'));
  temporary.push(folder);
  return folder;
}

/** A copy of the folder for one run. */
export function temporaryCopy(folder: string): string {
  const copy = temporaryFolder();
  cpSync(folder, copy, { recursive: true });
  return copy;
}

/** The demo data, and a copy of it for one run. */
export async function copyOfData(): Promise<{ prepared: string; copy: string }> {
  const prepared = await preparedData();
  return { prepared, copy: temporaryCopy(prepared) };
}

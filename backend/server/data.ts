import { existsSync, mkdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { lockFolder } from './lock.ts';
import { StartError } from './settings.ts';
import { type Database, openDatabase } from '../database/database.ts';

/** What every new project starts with. */
const SEED = path.join(import.meta.dirname, '../../supabase/seed.sql');

export type Data = {
  database: Database;
  /** The folder of uploaded files. */
  files: string;
  /** When the demo data was built; all its dates are relative to this. */
  start: Date;
};

/** Opens the folder's data. An empty folder gets demo data dated around the moment. */
export async function openData(
  folder: string,
  moment = new Date(),
  withDemo = true,
): Promise<Data> {
  const tables = path.join(folder, 'database');
  const files = path.join(folder, 'files');
  const unfinished = path.join(folder, 'unfinished');

  // An interrupted first start leaves a partial database, without any user data yet.
  if (existsSync(unfinished)) rmSync(tables, { recursive: true, force: true });
  const isNew = !existsSync(tables);
  if (isNew) writeFileSync(unfinished, '');
  const database = await openDatabase(tables);
  if (isNew) {
    await fill(database, moment, withDemo);
    rmSync(unfinished);
  }
  const { rows } = await database.query<{ value: string }>(
    `select value from server.settings where name = 'start'`,
  );
  return { database, files, start: new Date(rows[0]?.value ?? moment) };
}

const unlocks: (() => void)[] = [];
process.once('exit', () => unlocks.forEach((unlock) => unlock()));

/** Locks the folder until this process exits. Call it before touching the data. */
export function lockDataFolder(folder: string): void {
  try {
    mkdirSync(folder, { recursive: true });
  } catch {
    throw new StartError(`DATA_DIR names "${folder}", where no folder can be made.`);
  }
  unlocks.push(lockFolder(folder));
}

/** Deletes the folder's data, so that the next start rebuilds it. */
export function clearData(folder: string): void {
  for (const name of ['database', 'files', 'unfinished']) {
    rmSync(path.join(folder, name), { recursive: true, force: true });
  }
}

async function fill(database: Database, start: Date, withDemo: boolean): Promise<void> {
  await database.query(`insert into server.settings values ('start', $1)`, [start.toISOString()]);
  await database.exec(readFileSync(SEED, 'utf8'));
  if (!withDemo) return;
  const { seed } = await import('../demo/seed.ts');
  await seed(database, start);
}

import { existsSync, mkdirSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { lockFolder } from './lock.ts';
import { StartError } from './settings.ts';
import { type Database, openDatabase } from '../database/database.ts';

export type Data = {
  database: Database;
  /** Where the bytes of uploaded files lie. */
  files: string;
  /** The moment at which the demo data was built, on which all its dates hang. */
  start: Date;
};

/** Opens what the folder holds, or builds it with demo data around the moment when there is nothing yet. */
export async function openData(folder: string, moment = new Date()): Promise<Data> {
  const tables = path.join(folder, 'database');
  const files = path.join(folder, 'files');
  const unfinished = path.join(folder, 'unfinished');

  // A first start that was cut short leaves half a database, which holds nothing of anybody's yet.
  if (existsSync(unfinished)) rmSync(tables, { recursive: true, force: true });
  const isNew = !existsSync(tables);
  if (isNew) writeFileSync(unfinished, '');
  const database = await openDatabase(tables);
  if (isNew) {
    await fill(database, moment);
    rmSync(unfinished);
  }
  const { rows } = await database.query<{ value: string }>(
    `select value from server.settings where name = 'start'`,
  );
  return { database, files, start: new Date(rows[0]?.value ?? moment) };
}

/** Takes the folder for this process, as long as it runs. Must come before anything touches the data. */
export function takeFolder(folder: string): void {
  try {
    mkdirSync(folder, { recursive: true });
  } catch {
    throw new StartError(`DATA_DIR names "${folder}", where no folder can be made.`);
  }
  process.once('exit', lockFolder(folder));
}

/** Removes everything that the folder holds, so that it is built afresh. */
export function clearData(folder: string): void {
  for (const name of ['database', 'files', 'unfinished']) {
    rmSync(path.join(folder, name), { recursive: true, force: true });
  }
}

async function fill(database: Database, start: Date): Promise<void> {
  await database.query(`insert into server.settings values ('start', $1)`, [start.toISOString()]);
  const { seed } = await import('../demo/seed.ts');
  await seed(database, start);
}

import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { StartError } from './settings.ts';

/**
 * Makes sure that only one process works on the data folder: two would destroy the database. A lock
 * left behind by a killed process is taken over. Returns what gives the folder free again.
 */
export function lockFolder(folder: string): () => void {
  const file = path.join(folder, 'lock');
  const mine = `${process.pid} ${processStart(process.pid)}`;
  if (!create(file, mine)) {
    const holder = readFileSync(file, 'utf8');
    if (holder !== mine && isRunning(holder)) {
      const [pid] = holder.split(' ');
      throw new StartError(`Vondrel already runs on the data in ${folder} (process ${pid}).`);
    }
    rmSync(file, { force: true });
    if (!create(file, mine)) throw new StartError(`Vondrel is just starting on ${folder}.`);
  }
  return () => rmSync(file, { force: true });
}

function create(file: string, content: string): boolean {
  try {
    writeFileSync(file, content, { flag: 'wx' });
    return true;
  } catch (error) {
    const { code } = error as NodeJS.ErrnoException;
    if (code === 'EEXIST') return false;
    throw new StartError(`Nothing can be written to ${path.dirname(file)} (${code}).`);
  }
}

function isRunning(holder: string): boolean {
  const [pid, start] = holder.split(' ');
  try {
    process.kill(Number(pid), 0);
  } catch (error) {
    return (error as NodeJS.ErrnoException).code === 'EPERM';
  }
  return processStart(Number(pid)) === start;
}

/** Process ids are used again; with the time of the start, where the system tells it, they are unique. */
function processStart(pid: number): string {
  try {
    return readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ').at(-1)?.split(' ')[19] ?? '';
  } catch {
    return '';
  }
}

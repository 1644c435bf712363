import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import path from 'node:path';

import { StartError } from './settings.ts';

/**
 * Locks the data folder: two processes would corrupt the database. A stale lock from a killed
 * process is taken over. Returns the function that releases it.
 */
export function lockFolder(folder: string): () => void {
  const file = path.join(folder, 'lock');
  const mine = `${process.pid} ${processStart(process.pid)}`;
  if (!create(file, mine)) {
    const holder = readFileSync(file, 'utf8');
    if (holder !== mine && isRunning(holder)) {
      const [pid, start] = holder.split(' ');
      const doubt = start ? '' : ` If that is another program, delete ${file}.`;
      throw new StartError(
        `Vondrel already runs on the data in ${folder} (process ${pid}).${doubt}`,
      );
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
    // The process of another user.
    if ((error as NodeJS.ErrnoException).code !== 'EPERM') return false;
  }
  return processStart(Number(pid)) === start;
}

/** Process ids are reused; the start time, which only Linux provides here, makes them unique. */
function processStart(pid: number): string {
  try {
    return readFileSync(`/proc/${pid}/stat`, 'utf8').split(') ').at(-1)?.split(' ')[19] ?? '';
  } catch {
    return '';
  }
}

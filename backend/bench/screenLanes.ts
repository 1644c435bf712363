import { fork } from 'node:child_process';
import { once } from 'node:events';
import { availableParallelism } from 'node:os';
import path from 'node:path';
import { text } from 'node:stream/consumers';

import { chunk } from '@/core/backend/bulkReads';

import { crowdedData } from './data/data.ts';
import { type Options, print } from './measure.ts';
import { SCREENS } from './screens.ts';
import { buildWebApp } from '../server/buildWebApp.ts';

/** A lane keeps two cores busy: one with its backend, one with its browser. */
const LANES = Math.min(4, Math.ceil(availableParallelism() / 2));

async function runLane(names: string[], verbose: boolean): Promise<string> {
  const parameters = verbose ? ['--verbose', ...names] : names;
  const lane = fork(path.join(import.meta.dirname, 'screenLane.ts'), parameters, {
    stdio: ['ignore', 'pipe', 'inherit', 'ipc'],
  });
  process.once('exit', () => lane.kill());
  const [output, [code]] = await Promise.all([text(lane.stdout!), once(lane, 'exit')]);
  if (code !== 0) process.exitCode = 1;
  return output;
}

/** Measures the screens in several processes, each with its own data, and prints them in order. */
export async function benchScreens({ includes, verbose }: Options): Promise<void> {
  // Once here, or every lane would build them.
  await Promise.all([crowdedData(), buildWebApp()]);
  print('Screens', ['member', 'requests', 'chain', 'size']);
  const names = SCREENS.map(({ name }) => name).filter(includes);
  const lanes = chunk(names, Math.ceil(names.length / LANES)).map((part) => runLane(part, verbose));
  for (const lane of lanes) process.stdout.write(await lane);
}

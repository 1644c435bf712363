import { parseArgs } from 'node:util';

import { benchFunctions } from './functionTimes.ts';
import { benchImports } from './imports.ts';
import type { Options } from './measure.ts';
import { benchRules } from './rules.ts';
import { benchScreens } from './screenLanes.ts';
import { benchServer } from './server.ts';
import { benchStartup } from './startup.ts';

const TABLES: Record<string, (options: Options) => Promise<void>> = {
  screens: benchScreens,
  functions: benchFunctions,
  server: benchServer,
  rules: benchRules,
  startup: benchStartup,
  imports: benchImports,
};

const { positionals, values } = parseArgs({
  allowPositionals: true,
  options: { verbose: { type: 'boolean', default: false } },
});
const [table, ...words] = positionals;
if (table && !Object.hasOwn(TABLES, table)) {
  const names = Object.keys(TABLES).join(' | ');
  console.error(`Usage: npm run bench -- [${names}] [part of a line's name] [--verbose]`);
  process.exit(2);
}

const wanted = words.join(' ').toLowerCase();
const includes = (line: string) => line.toLowerCase().includes(wanted);
for (const [name, run] of Object.entries(TABLES)) {
  if (table && table !== name) continue;
  await run({ includes, verbose: values.verbose });
  console.log();
}
process.exit();

import { existsSync } from 'node:fs';

import { StartError } from './settings.ts';

/** Runs a command of package.json with the settings of .env, and ends with one clear sentence if it can't. */
export function runCommand(command: () => Promise<void>): void {
  if (existsSync('.env')) process.loadEnvFile('.env');
  command().catch((error) => {
    console.error(error instanceof StartError ? error.message : error);
    process.exit(1);
  });
}

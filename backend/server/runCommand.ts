import { existsSync } from 'node:fs';

import { StartError } from './settings.ts';

/** Runs a package.json command with .env loaded; a StartError is printed as one sentence. */
export function runCommand(command: () => Promise<void>): void {
  if (existsSync('.env')) process.loadEnvFile('.env');
  command().catch((error) => {
    console.error(error instanceof StartError ? error.message : error);
    process.exit(1);
  });
}

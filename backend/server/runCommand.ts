import { existsSync } from 'node:fs';

import { StartError } from './settings.ts';

/** What .env also holds for a release. These commands show the app with the embedded backend. */
const OF_THE_HOSTED_APP = ['BACKEND_URL', 'PRODUCT_WEB_ORIGIN'];

/** Runs a package.json command with .env loaded; a StartError is printed as one sentence. */
export function runCommand(command: () => Promise<void>): void {
  if (existsSync('.env')) process.loadEnvFile('.env');
  for (const name of OF_THE_HOSTED_APP) {
    // Emptied, as Expo would read a missing one from .env again.
    if (process.env[name]?.startsWith('https:')) process.env[name] = '';
  }
  command().catch((error) => {
    console.error(error instanceof StartError ? error.message : error);
    process.exit(1);
  });
}

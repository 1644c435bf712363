import { existsSync } from 'node:fs';

import { StartError } from './settings.ts';

/** Only a release uses what .env says here. These commands show the app with the embedded backend. */
const RELEASE_SETTINGS = ['BACKEND_URL', 'PRODUCT_WEB_ORIGIN'];

/** Runs a package.json command with .env loaded; a StartError is printed as one sentence. */
export function runCommand(command: () => Promise<void>): void {
  if (existsSync('.env')) process.loadEnvFile('.env');
  for (const name of RELEASE_SETTINGS) {
    // Emptied, as Expo would read a missing one from .env again.
    if (process.env[name]?.startsWith('https:')) process.env[name] = '';
  }
  command().catch((error) => {
    console.error(error instanceof StartError ? error.message : error);
    process.exit(1);
  });
}

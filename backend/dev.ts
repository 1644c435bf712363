import { spawn } from 'node:child_process';
import { existsSync } from 'node:fs';
import path from 'node:path';

import { ROOT } from './server/fingerprint.ts';
import { readSettings } from './server/settings.ts';

/** App and backend side by side, both reloading at every change. */
if (existsSync('.env')) process.loadEnvFile('.env');
const APP_PORT = '8081';
const { port } = readSettings(process.env);
const env = {
  ...process.env,
  BACKEND_URL: process.env.BACKEND_URL || `http://localhost:${port}`,
  AUTH_REDIRECT_URLS: [process.env.AUTH_REDIRECT_URLS, `http://localhost:${APP_PORT}/auth/callback`]
    .filter(Boolean)
    .join(','),
};

const commands = [
  ['tsx/dist/cli.mjs', 'watch', '--clear-screen=false', '--include', 'supabase', 'backend/main.ts'],
  ['expo/bin/cli', 'start', '--port', APP_PORT],
];
const running = commands.map(([script = '', ...parameters]) =>
  spawn(process.execPath, [path.join(ROOT, 'node_modules', script), ...parameters], {
    cwd: ROOT,
    env,
    stdio: 'inherit',
  }),
);

/** Neither is of use without the other. */
let isEnding = false;
function end(): void {
  if (!isEnding) running.forEach((child) => child.kill());
  isEnding = true;
}
running.forEach((child) => child.once('exit', end));
process.on('SIGTERM', end);
// Ctrl-C reaches them by itself, and a second signal would cut the backend short.
process.on('SIGINT', () => (isEnding = true));

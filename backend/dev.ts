import { spawn } from 'node:child_process';
import { mkdirSync } from 'node:fs';
import { createServer } from 'node:http';
import path from 'node:path';

import { ROOT } from './server/fingerprint.ts';
import { lockFolder } from './server/lock.ts';
import { runCommand } from './server/runCommand.ts';
import { listen } from './server/server.ts';
import { readSettings } from './server/settings.ts';

/** App and backend side by side, both reloading at every change. */
runCommand(async () => {
  const { port, dataFolder } = readSettings(process.env);
  const appPort = port + 1;
  await checkFree(dataFolder, [port, appPort]);
  const address = `http://localhost:${appPort}`;
  const env = {
    ...process.env,
    BACKEND_URL: process.env.BACKEND_URL || `http://localhost:${port}`,
    AUTH_REDIRECT_URLS: [process.env.AUTH_REDIRECT_URLS, `${address}/auth/callback`]
      .filter(Boolean)
      .join(','),
  };
  console.log(`App at ${address}, in English at ${address}/english.html`);
  const watch = ['watch', '--clear-screen=false', '--include', 'supabase'];
  // The backend ends on data with other SQL. `npm run demo:reset` writes this file.
  watch.push('--include', path.join(dataFolder, 'renewed'));
  const running = [
    ['tsx/dist/cli.mjs', ...watch, 'backend/main.ts'],
    ['expo/bin/cli', 'start', '--port', String(appPort)],
  ].map(([script = '', ...parameters]) =>
    spawn(process.execPath, [path.join(ROOT, 'node_modules', script), ...parameters], {
      cwd: ROOT,
      env,
      stdio: 'inherit',
    }),
  );

  /** When one exits, the other is stopped too. */
  let isEnding = false;
  function end(): void {
    if (!isEnding) running.forEach((child) => child.kill());
    isEnding = true;
  }
  running.forEach((child) => child.once('exit', end));
  process.on('SIGTERM', end);
  // Ctrl-C reaches them directly, and a second signal would interrupt the backend's shutdown.
  process.on('SIGINT', () => (isEnding = true));
});

/** Reports start-up problems first, before the other process's output hides them. */
async function checkFree(dataFolder: string, ports: number[]): Promise<void> {
  mkdirSync(dataFolder, { recursive: true });
  lockFolder(dataFolder)();
  for (const port of ports) {
    const server = createServer();
    await listen(server, port);
    await new Promise((resolve) => server.close(resolve));
  }
}

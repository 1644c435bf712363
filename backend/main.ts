import { buildWebApp } from './server/buildWebApp.ts';
import { runCommand } from './server/runCommand.ts';
import { startServer } from './server/server.ts';
import { readSettings } from './server/settings.ts';

/** Starts the backend; with --app also the app, built when it has to be, from the same process. */
runCommand(async () => {
  const { address, stop } = await startServer(readSettings(process.env));
  let stopping: Promise<void> | undefined;
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // At Ctrl-C the signal may come twice, from the terminal and from npm.
    process.on(signal, () => (stopping ??= stop().then(() => process.exit())));
  }
  if (process.argv.includes('--app')) await buildWebApp();
  console.log(`Vondrel runs at ${address}`);
});

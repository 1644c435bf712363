import { runCommand } from './server/runCommand.ts';
import { startServer } from './server/server.ts';
import { readSettings } from './server/settings.ts';

/** Starts the backend; with --app also the app, from the same process. */
runCommand(async () => {
  let stop = async () => {};
  let stopping: Promise<void> | undefined;
  for (const signal of ['SIGINT', 'SIGTERM'] as const) {
    // At Ctrl-C the signal may come twice, from the terminal and from npm.
    process.on(signal, () => (stopping ??= stop().then(() => process.exit())));
  }
  const withApp = process.argv.includes('--app');
  const server = await startServer(readSettings(process.env), { withApp });
  stop = server.stop;
  console.log(`Vondrel runs at ${server.address}`);
});

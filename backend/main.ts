import { demoPassword } from './demo/accounts/password.ts';
import { buildCatalogue } from './demo/catalogue/catalogue.ts';
import { writeSampleFiles } from './demo/imports/sampleFiles.ts';
import { runCommand } from './server/runCommand.ts';
import { startServer } from './server/server.ts';
import { readSettings } from './server/settings.ts';

/** Starts the backend; with --app also the app, from the same process. */
runCommand(async () => {
  let stop = async () => {};
  let stopping: Promise<void> | undefined;
  // SIGHUP comes when the terminal is closed.
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
    // At Ctrl-C the signal may come twice, from the terminal and from npm.
    process.on(signal, () => (stopping ??= stop().then(() => process.exit())));
  }
  const withApp = process.argv.includes('--app');
  const server = await startServer(readSettings(process.env), { withApp });
  stop = server.stop;
  writeSampleFiles(buildCatalogue(server.start));
  console.log(`${withApp ? 'Vondrel runs' : 'Backend'} at ${server.address}`);
  if (withApp) console.log(`It starts in Persian. In English: ${server.address}/english.html`);
  // The default is public; a password of the operator's own stays out of logs.
  const password = process.env.DEMO_PASSWORD ? 'set in DEMO_PASSWORD' : demoPassword();
  console.log(`Sign in as demo@vondrel.test with the password ${password}`);
});

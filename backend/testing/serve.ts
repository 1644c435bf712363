import './ignoreSignals.ts';
import { copyOfData, temporaryFolder } from './preparedData.ts';
import { startServer } from '../server/server.ts';
import { readSettings } from '../server/settings.ts';

/**
 * A backend for one test run, on a copy of the prepared data, or with --new-project on what a new
 * hosted project has. Prints its address.
 */
const withDemo = !process.argv.includes('--new-project');
const { prepared, copy } = withDemo ? await copyOfData() : { copy: temporaryFolder() };
const withApp = process.argv.includes('--app');
const settings = readSettings({ ...process.env, PORT: '0', DATA_DIR: copy });
// Without the app, it is the one for all service tests.
const { address, stop } = await startServer(
  { ...settings, withDemo, limitsCalls: withApp },
  { withApp },
);
console.log(JSON.stringify({ address, prepared }));

// The input closes at the end of the tests, however they end.
process.stdin.resume().once('close', () => stop().then(() => process.exit()));

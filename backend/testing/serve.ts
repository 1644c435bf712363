import { copyOfData, temporaryFolder } from './preparedData.ts';
import { startServer } from '../server/server.ts';
import { readSettings } from '../server/settings.ts';

/**
 * A backend for one test run, on a copy of the prepared data, or with --new-project on what a new
 * hosted project has. Prints its address.
 */
const withDemo = !process.argv.includes('--new-project');
const { prepared, copy } = withDemo ? await copyOfData() : { copy: temporaryFolder() };
const { address, stop } = await startServer(
  { ...readSettings({ ...process.env, PORT: '0', DATA_DIR: copy }), withDemo },
  { withApp: process.argv.includes('--app') },
);
console.log(JSON.stringify({ address, prepared }));
process.once('SIGTERM', () => stop().then(() => process.exit()));

import { copyOfData } from './preparedData.ts';
import { startServer } from '../server/server.ts';
import { readSettings } from '../server/settings.ts';

/** A backend for one test run, on a copy of the prepared data. Prints its address. */
const { prepared, copy } = await copyOfData();
const { address, stop } = await startServer(
  readSettings({ ...process.env, PORT: '0', DATA_DIR: copy }),
  { withApp: process.argv.includes('--app') },
);
console.log(JSON.stringify({ address, prepared }));
process.once('SIGTERM', () => stop().then(() => process.exit()));

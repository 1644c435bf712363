import { benchApp } from './app.ts';
import { ms, print } from './measure.ts';
import { benchRules } from './rules.ts';
import { benchServer } from './server.ts';
import { buildWebApp } from '../server/buildWebApp.ts';
import { startServer } from '../server/server.ts';
import { readSettings } from '../server/settings.ts';
import { copyOfData } from '../testing/preparedData.ts';

/** Measures server, rules and app on this machine, all in one run. */
await buildWebApp();
const { copy } = await copyOfData();

const start = performance.now();
const { address, database, stop } = await startServer(
  readSettings({ ...process.env, PORT: '0', DATA_DIR: copy }),
);
print('Server start from prepared data', ms(performance.now() - start));
process.env.BACKEND_URL = address;

await benchServer(database);
await benchRules();
await benchApp(address);
await stop();
process.exit();

import { writeFileSync } from 'node:fs';
import path from 'node:path';

import { clearData, openData, lockDataFolder } from './server/data.ts';
import { runCommand } from './server/runCommand.ts';
import { readSettings } from './server/settings.ts';

/** Builds the demo data afresh, with dates around today. */
runCommand(async () => {
  const { dataFolder, demoStart } = readSettings(process.env);
  lockDataFolder(dataFolder);
  clearData(dataFolder);
  const { database } = await openData(dataFolder, demoStart);
  await database.close();
  console.log(`The demo data in ${dataFolder} is new.`);
  // `npm run dev` watches it, to start its backend again.
  writeFileSync(path.join(dataFolder, 'renewed'), '');
  process.exit();
});

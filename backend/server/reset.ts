import { clearData, openData, takeFolder } from './data.ts';
import { runCommand } from './runCommand.ts';
import { readSettings } from './settings.ts';

/** Builds the demo data afresh, with dates around today. */
runCommand(async () => {
  const { dataFolder } = readSettings(process.env);
  takeFolder(dataFolder);
  clearData(dataFolder);
  const { database } = await openData(dataFolder);
  await database.close();
  console.log(`The demo data in ${dataFolder} is new.`);
  process.exit();
});

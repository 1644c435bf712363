import './ignoreSignals.ts';
import { temporaryCopy } from './preparedData.ts';
import { openData } from '../server/data.ts';

/** Runs the statements of queryCopy and prints the last one's rows as JSON. */
const { database } = await openData(temporaryCopy(process.env.PREPARED_DATA ?? ''));
const results = await database.exec(process.argv[2] ?? '');
console.log(JSON.stringify(results.at(-1)?.rows));
await database.close();

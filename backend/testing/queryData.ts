import { temporaryCopy } from './preparedData.ts';
import { openData } from '../server/data.ts';

/** Prints the rows of a query as JSON, for tests of the schema: PGlite does not load under Jest. */
const { database } = await openData(temporaryCopy(process.env.PREPARED_DATA ?? ''));
console.log(JSON.stringify((await database.query(process.argv[2] ?? '')).rows));
await database.close();

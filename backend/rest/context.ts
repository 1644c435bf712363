import type { Schema } from './schema.ts';
import type { Caller, Database } from '../database/database.ts';

/** What every request handler needs. */
export type Context = { database: Database; schema: Schema; caller: Caller };

import { protocol } from '@electric-sql/pglite';

import { BECOME_CALLER, type Caller, callerSettings, type Database } from './database.ts';

const { serialize } = protocol;

/** A statement with values for $1, $2 and so on; PostgreSQL infers their types. */
type Statement = { text: string; values: (string | null)[] };
/** A row's columns in PostgreSQL's text format. */
type Row = (string | null)[];

const MAX_PREPARED = 200;

/** Prepared statements by their text, the least recently used first. */
type Prepared = { names: Map<string, string>; made: number };
const preparedIn = new WeakMap<Database, Prepared>();

/**
 * Runs one statement as the caller in its own transaction and returns the first row. It needs one
 * round trip, a third of the time of asCaller. If `accept` rejects the row, the transaction is
 * rolled back.
 */
export async function runAsCaller(
  database: Database,
  caller: Caller,
  statement: Statement,
  accept?: (row: Row) => boolean,
): Promise<Row> {
  const send = (messages: Uint8Array[]) => database.execProtocolStream(Buffer.concat(messages), {});
  // Both locks, as PGlite's own transactions take them.
  return database._runExclusiveTransaction(() =>
    database._runExclusiveQuery(async () => {
      try {
        // Without a begin, everything up to the sync is one transaction.
        const messages = await send([
          ...(accept ? [serialize.query('begin')] : []),
          ...execute(database, { text: BECOME_CALLER, values: callerSettings(caller) }),
          ...execute(database, statement),
          serialize.sync(),
        ]);
        const [, row = []] = messages.flatMap((message) =>
          message instanceof protocol.messages.DataRowMessage ? [message.fields] : [],
        );
        if (accept) await send([serialize.query(accept(row) ? 'commit' : 'rollback')]);
        return row;
      } catch (error) {
        // It may have failed before or after it was prepared, so prepare it again next time.
        const undo = accept ? [serialize.query('rollback')] : [];
        await send([...undo, ...forget(database, statement.text), serialize.sync()]);
        throw error;
      }
    }),
  );
}

function execute(database: Database, { text, values }: Statement): Uint8Array[] {
  const { name, messages } = prepare(database, text);
  return [...messages, serialize.bind({ statement: name, values }), serialize.execute()];
}

function prepare(database: Database, text: string): { name: string; messages: Uint8Array[] } {
  const prepared = preparedIn.get(database) ?? { names: new Map(), made: 0 };
  preparedIn.set(database, prepared);
  const known = prepared.names.get(text);
  const name = known ?? `statement_${(prepared.made += 1)}`;
  prepared.names.delete(text);
  prepared.names.set(text, name);
  if (known) return { name, messages: [] };
  const [oldest] = prepared.names.keys();
  const full = prepared.names.size > MAX_PREPARED && oldest !== undefined;
  return {
    name,
    messages: [...(full ? forget(database, oldest) : []), serialize.parse({ name, text })],
  };
}

function forget(database: Database, text: string): Uint8Array[] {
  const names = preparedIn.get(database)?.names;
  const name = names?.get(text);
  names?.delete(text);
  return name ? [serialize.close({ type: 'S', name })] : [];
}

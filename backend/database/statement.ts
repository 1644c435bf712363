import { protocol } from '@electric-sql/pglite';

import { BECOME_CALLER, type Caller, callerSettings, type Database } from './database.ts';

const { serialize } = protocol;

/** A statement with values in place of $1, $2 and so on; PostgreSQL works out their types. */
type Statement = { text: string; values: (string | null)[] };
/** The columns of a row as PostgreSQL writes them. */
type Row = (string | null)[];

const MOST_PREPARED = 200;

/** Statements that PostgreSQL has read already, by their text; the one used last stands last. */
type Prepared = { names: Map<string, string>; made: number };
const preparedIn = new WeakMap<Database, Prepared>();

/**
 * Runs one statement as the caller in a transaction of its own and answers its first row. All of
 * it goes to PostgreSQL as one message, which takes a third of the time of asCaller. When the
 * caller does not accept the row, the transaction is rolled back.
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
        const answer = await send([
          ...(accept ? [serialize.query('begin')] : []),
          ...execute(database, { text: BECOME_CALLER, values: callerSettings(caller) }),
          ...execute(database, statement),
          serialize.sync(),
        ]);
        const [, row = []] = answer.flatMap((message) =>
          message instanceof protocol.messages.DataRowMessage ? [message.fields] : [],
        );
        if (accept) await send([serialize.query(accept(row) ? 'commit' : 'rollback')]);
        return row;
      } catch (error) {
        // It may have failed before or after it was prepared, so it starts afresh next time.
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
  const full = prepared.names.size > MOST_PREPARED && oldest !== undefined;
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

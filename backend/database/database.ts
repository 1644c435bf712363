import { readdirSync, readFileSync } from 'node:fs';
import path from 'node:path';

import { PGlite, type Transaction } from '@electric-sql/pglite';
import { pg_trgm } from '@electric-sql/pglite/contrib/pg_trgm';

import { fingerprint, ROOT } from '../server/fingerprint.ts';
import { StartError } from '../server/settings.ts';

/** Who a statement runs as: database role, token claims and request headers. */
export type Caller = {
  role: 'anon' | 'authenticated' | 'service_role';
  claims: Record<string, unknown>;
  headers: Record<string, string>;
};

export type Database = PGlite;
export type Sql = Pick<Transaction, 'query' | 'exec'>;

const MIGRATIONS = 'supabase/migrations';

/** What a hosted project provides before its first migration, and the server's own tables. */
const PLATFORM = [
  'backend/database/platform.sql',
  'backend/server/server.sql',
  'backend/auth/auth.sql',
  'backend/realtime/realtime.sql',
];

/** Opens the database in the folder, or in memory, and brings its tables up to date. */
export async function openDatabase(folder?: string): Promise<Database> {
  const database = await PGlite.create(folder ?? 'memory://', { extensions: { pg_trgm } });
  const { rows } = await database.query(`select 1 from pg_namespace where nspname = 'auth'`);
  if (rows.length === 0) {
    const files = PLATFORM.map((file) => readFileSync(path.join(ROOT, file), 'utf8'));
    await database.transaction((sql) => sql.exec(files.join('\n')));
  }
  await applyMigrations(database);
  return database;
}

/**
 * Applies, in order and each in its own transaction, the migrations that the database lacks. A database
 * built from other SQL than the files have now is left as it is.
 */
async function applyMigrations(database: Database): Promise<void> {
  const files = readdirSync(path.join(ROOT, MIGRATIONS)).filter((file) => file.endsWith('.sql'));
  const missing = new Map(
    files.sort().map((file) => [fingerprint([...PLATFORM, `${MIGRATIONS}/${file}`]), file]),
  );
  // Older data lack the column.
  const { rows } = await database.query<{ fingerprint?: string }>(
    'select * from supabase_migrations.schema_migrations',
  );
  if (rows.some((applied) => !missing.delete(applied.fingerprint ?? ''))) {
    throw new StartError(
      'The stored data belong to another version of Vondrel and were left as they are. ' +
        'To replace them with new demo data, run "npm run demo:reset".',
    );
  }
  for (const [hash, file] of missing) {
    await database.transaction(async (sql) => {
      const text = readFileSync(path.join(ROOT, MIGRATIONS, file), 'utf8');
      await sql.exec(text).catch((error: Error) => {
        throw new Error(`Migration ${file}: ${error.message}`, { cause: error });
      });
      await sql.query('insert into supabase_migrations.schema_migrations values ($1, $2)', [
        file.split('_')[0],
        hash,
      ]);
    });
  }
}

/** Sets the caller's role, claims and headers for the rest of the transaction. */
export const BECOME_CALLER = `select set_config('role', $1, true),
  set_config('request.jwt.claims', $2, true), set_config('request.headers', $3, true)`;

export function callerSettings({ role, claims, headers }: Caller): string[] {
  return [role, JSON.stringify(claims), JSON.stringify(headers)];
}

/** Runs the work in one transaction as the caller, so that row level security applies. */
export function asCaller<T>(
  database: Database,
  caller: Caller,
  work: (sql: Sql) => Promise<T>,
): Promise<T> {
  return database.transaction(async (sql) => {
    await sql.query(BECOME_CALLER, callerSettings(caller));
    return work(sql);
  });
}

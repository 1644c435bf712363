import { execFile } from 'node:child_process';
import { readFile, writeFile } from 'node:fs/promises';
import { promisify } from 'node:util';

import { PGLiteSocketServer } from '@electric-sql/pglite-socket';

import { openDatabase } from './database.ts';

// Generates the types of all tables and functions for the app's client. With --check it only
// verifies that the file matches the migrations.

const TYPES = 'src/core/backend/database.types.ts';
const GENERATOR = 'node_modules/@supabase/postgres-meta/dist/server/server.js';

async function generateTypes(): Promise<string> {
  const database = await openDatabase();
  const server = new PGLiteSocketServer({ db: database, host: '127.0.0.1', port: 0 });
  await server.start();
  try {
    const { stdout } = await promisify(execFile)('node', [GENERATOR], {
      maxBuffer: 2 ** 25,
      env: {
        ...process.env,
        PG_META_DB_URL: `postgresql://postgres@${server.getServerConn()}/postgres?sslmode=disable`,
        PG_META_GENERATE_TYPES: 'typescript',
        PG_META_GENERATE_TYPES_INCLUDED_SCHEMAS: 'public',
        PG_META_GENERATE_TYPES_DETECT_ONE_TO_ONE_RELATIONSHIPS: 'true',
      },
    });
    return `// Generated from the migrations by "npm run types".\n\n${stdout.trim()}\n`;
  } finally {
    await server.stop();
    await database.close();
  }
}

const types = await generateTypes();
if (process.argv.includes('--check')) {
  if (types !== (await readFile(TYPES, 'utf8').catch(() => ''))) {
    console.error(`${TYPES} does not fit the migrations: run "npm run types".`);
    process.exitCode = 1;
  }
} else {
  await writeFile(TYPES, types);
}

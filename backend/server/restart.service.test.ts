import { type ChildProcess, execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import path from 'node:path';

import { newClient, newMember } from '../testing/client';

// Beside the prepared data, where the next day's tests remove what interrupted ones have left.
const folder = mkdtempSync(path.join(process.env.PREPARED_DATA!, '../restart-'));
const running: ChildProcess[] = [];

/** Starts a separate server on the data, with its clock set ahead. */
async function start(
  hoursAhead = 0,
  data = folder,
): Promise<{ server: ChildProcess; output: string }> {
  const clock = `const now = Date.now; Date.now = () => now() + ${hoursAhead * 3_600_000};`;
  const server = spawn(
    process.execPath,
    ['--import', `data:text/javascript,${clock}`, '--import', 'tsx', 'backend/main.ts'],
    { env: { ...process.env, PORT: '0', DATA_DIR: data } },
  );
  running.push(server);
  const output = await Promise.race([once(server.stdout, 'data'), once(server.stderr, 'data')]);
  return { server, output: String(output[0]).trim() };
}

const address = (output: string) => (process.env.BACKEND_URL = /http:\S+/.exec(output)![0]);

beforeAll(() => cpSync(process.env.PREPARED_DATA!, folder, { recursive: true }));
afterAll(async () => {
  const left = running.filter(({ exitCode, signalCode }) => exitCode === null && !signalCode);
  await Promise.all(left.map((server) => server.kill('SIGKILL') && once(server, 'exit')));
  rmSync(folder, { recursive: true, force: true });
});

test('one server at a time; a killed one has kept every confirmed write, and sessions end in time', async () => {
  const { server, output } = await start();
  address(output);
  const second = await start();
  expect(second.output).toMatch(/^Vondrel already runs on the data in .+ \(process \d+\)\./);
  expect(second.server.exitCode ?? (await once(second.server, 'exit'))[0]).toBe(1);

  const { client, id, email } = await newMember();
  const session = (await client.auth.getSession()).data.session!;
  await client.auth.refreshSession(session);
  const confirmed: number[] = [];
  for (let tmdb_id = 1; ; tmdb_id++) {
    // Not awaited: the writes go on until the server is gone.
    if (tmdb_id === 30) setTimeout(() => server.kill('SIGKILL'), 10);
    const row = { user_id: id, type: 'started_watching', tmdb_id };
    const { error } = await client.from('user_activity').insert(row);
    if (error) break;
    confirmed.push(tmdb_id);
  }
  expect(confirmed.length).toBeGreaterThanOrEqual(29);

  address((await start(2)).output);
  const later = newClient();
  const outdated = await fetch(`${process.env.BACKEND_URL}/rest/v1/user_activity`, {
    headers: {
      apikey: 'vondrel-local-publishable-key',
      authorization: `Bearer ${session.access_token}`,
    },
  });
  expect(outdated.status).toBe(401);
  expect(await outdated.json()).toMatchObject({ code: 'PGRST303', message: 'JWT expired' });
  // The response to the first renewal may have been lost.
  expect((await later.auth.refreshSession(session)).error).toBeNull();
  await later.auth.refreshSession();
  const reused = await later.auth.refreshSession(session);
  expect(reused.error?.message).toMatch('Already Used');

  await later.auth.signInWithPassword({ email, password: 'a-good-password' });
  const { data } = await later.from('user_activity').select('tmdb_id').order('tmdb_id');
  expect(data?.map((row) => row.tmdb_id).slice(0, confirmed.length)).toEqual(confirmed);
});

test('data with migrations of another version are left alone, and the start tells how to replace them', async () => {
  const other = path.join(folder, 'other');
  cpSync(process.env.PREPARED_DATA!, other, { recursive: true });
  const query = (sql: string) =>
    execFileSync(process.execPath, [
      '--input-type=module',
      `--eval=import { PGlite } from '@electric-sql/pglite';
      const database = await PGlite.create(${JSON.stringify(path.join(other, 'database'))});
      console.log(JSON.stringify((await database.query(${JSON.stringify(sql)})).rows));
      await database.close();`,
    ]).toString();
  const stored = query(`update supabase_migrations.schema_migrations set fingerprint = 'old'
    where version = '20261226000200' returning *, (select count(*) from auth.users)`);

  const { server, output } = await start(0, other);
  expect(output).toMatch('run "npm run demo:reset"');
  expect(server.exitCode ?? (await once(server, 'exit'))[0]).toBe(1);
  expect(
    query(`select *, (select count(*) from auth.users) from supabase_migrations.schema_migrations
      where version = '20261226000200'`),
  ).toBe(stored);
});

import { cpSync } from 'node:fs';

import type { NewRow } from '@/core/backend/database';

import { libraryOf } from './libraryOf.ts';
import { CROWD_ROWS, memberRows } from './rows.ts';
import type { Sql } from '../../database/database.ts';
import { insertAccounts } from '../../demo/accounts/insertAccounts.ts';
import { memberId } from '../../demo/ids.ts';
import { insertRows } from '../../demo/rows.ts';
import { openData } from '../../server/data.ts';
import { fingerprint } from '../../server/fingerprint.ts';
import { cachedFolder, preparedData } from '../../testing/preparedData.ts';

const OTHER_MEMBERS = 400;

/**
 * The demo data with 400 more members, `large@vondrel.test` (2,000 series, 1,000 films, 50,000 log
 * rows) and `medium@vondrel.test` (a tenth of that).
 */
export async function largeData(): Promise<string> {
  return extend(await preparedData(), 'large', async (sql) => {
    await addMember(sql, 'medium', 1);
    await addMember(sql, 'large', 10);
    await addCrowd(sql, 1, OTHER_MEMBERS);
  });
}

/** The same with ten times the other members. */
export async function crowdedData(): Promise<string> {
  return extend(await largeData(), 'crowded', (sql) =>
    addCrowd(sql, OTHER_MEMBERS + 1, OTHER_MEMBERS * 10),
  );
}

function extend(base: string, name: string, fill: (sql: Sql) => Promise<void>): Promise<string> {
  return cachedFolder(fingerprint(['backend/bench/data'], base), async (folder) => {
    console.log(`Building the ${name} data. It is cached until its sources change.`);
    cpSync(base, folder, { recursive: true });
    const { database } = await openData(folder);
    await database.transaction(async (sql) => {
      await sql.exec(`set local app.quiet = 'on'; set local search_path = public`);
      await fill(sql);
    });
    await database.exec('vacuum analyze');
    await database.close();
  });
}

async function addMember(sql: Sql, name: string, scale: number): Promise<void> {
  const now = new Date();
  const id = memberId(name);
  const profile = { username: name, onboarding_completed_at: now.toISOString() };
  await insertAccounts(sql, [{ name, joined: 1_825, profile }], now);

  // The demo member's series are among them, so that the same steps work for every member.
  const { affectedRows: copied = 0 } = await sql.query(
    `insert into watchlist
     select (jsonb_populate_record(entry,
       jsonb_build_object('id', gen_random_uuid(), 'user_id', $1::uuid))).*
     from watchlist entry where user_id = $2 and media_type = 'tv'`,
    [id, memberId('demo')],
  );
  const series = libraryOf(200 * scale - copied, now).map((row) => ({ ...row, user_id: id }));
  await insertRows(sql, { watchlist: series as NewRow<'watchlist'>[] });
  for (const statement of memberRows(id, scale)) await sql.exec(statement);
}

async function addCrowd(sql: Sql, first: number, last: number): Promise<void> {
  await sql.exec(`
    create temporary table crowd on commit drop as
      select md5('member ' || n)::uuid as id, n from generate_series(${first}, ${last}) n;
    analyze crowd;
    insert into auth.users (id, email) select id, 'crowd' || n || '@vondrel.test' from crowd`);
  for (const statement of CROWD_ROWS) await sql.exec(statement);
}

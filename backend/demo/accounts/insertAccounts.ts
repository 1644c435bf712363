/*
 * Inserts one auth user for each account, then copies dates and profile fields onto the matching
 * rows of private.profiles. Both halves derive the id with memberId(name), which is what ties a
 * profile to its user. The users must go in first, because the later statements only update
 * profile rows that already exist.
 */
import type { Account } from './account.ts';
import { demoPassword } from './password.ts';
import { hashPassword } from '../../auth/password.ts';
import type { Sql } from '../../database/database.ts';
import { memberId } from '../ids.ts';
import { daysAgo, minutesAgo } from '../moments.ts';

/** Creates the auth users and fills in the profiles that their trigger creates. */
export async function insertAccounts(sql: Sql, accounts: Account[], start: Date): Promise<void> {
  // One hash for all of them: the password is no secret, and each hash takes a while.
  const password = await hashPassword(demoPassword());
  const users = accounts.map(({ name, joined, person }) => {
    // A joined value of 0 counts as missing, so such an account also gets the moment one minute
    // back.
    const joinedAt = joined ? daysAgo(start, joined) : minutesAgo(start, 1);
    return {
      id: memberId(name),
      email: `${name}@vondrel.test`,
      encrypted_password: password,
      email_confirmed_at: joinedAt,
      raw_user_meta_data: person ?? {},
      created_at: joinedAt,
    };
  });
  await sql.query(
    'insert into auth.users select * from jsonb_populate_recordset(null::auth.users, $1)',
    [JSON.stringify(users)],
  );
  await sql.exec(
    'update private.profiles set created_at = users.created_at from auth.users where users.id = profiles.id',
  );
  const profiles = accounts.map(({ name, profile }) => ({ id: memberId(name), ...profile }));
  // The union of keys over all profiles, so one statement serves them all. An account without some
  // key keeps that column, since jsonb_populate_record starts from the current row and replaces
  // only the fields present in its entry.
  const columns = [...new Set(profiles.flatMap(Object.keys))].filter((column) => column !== 'id');
  await sql.query(
    `update private.profiles profile set ${columns.map((name) => `${name} = filled.${name}`).join(', ')}
     from (select profile, entry from jsonb_array_elements($1) entry
           join private.profiles profile on profile.id = (entry ->> 'id')::uuid) given,
       jsonb_populate_record(given.profile, given.entry) filled
     where profile.id = filled.id`,
    [JSON.stringify(profiles)],
  );
}

/*
 * Reads and creates the rows of auth.users and shapes them for the client. Both queries put the
 * address in lower case, so capitals make no difference. They need only a query method, so a
 * transaction works as well as the database.
 */
import type { Sql } from '../database/database.ts';

export type User = {
  id: string;
  email: string | null;
  encrypted_password: string | null;
  email_confirmed_at: Date | null;
  raw_user_meta_data: Record<string, unknown>;
  created_at: Date;
};

export async function findUser(sql: Pick<Sql, 'query'>, email: string): Promise<User | undefined> {
  const { rows } = await sql.query<User>('select * from auth.users where email = $1', [
    email.toLowerCase(),
  ]);
  return rows[0];
}

/** The new user, or undefined when the e-mail is taken. A trigger creates the profile. */
export async function createUser(
  sql: Pick<Sql, 'query'>,
  email: string,
  encryptedPassword: string | null,
  isConfirmed = true,
): Promise<User | undefined> {
  // On a conflict nothing is inserted and no row returns. An unconfirmed user gets null as the
  // time, since the case has no else.
  const { rows } = await sql.query<User>(
    `insert into auth.users (email, encrypted_password, email_confirmed_at)
     values ($1, $2, case when $3 then now() end) on conflict (email) do nothing returning *`,
    [email.toLowerCase(), encryptedPassword, isConfirmed],
  );
  return rows[0];
}

/** The user in the client library's format. */
export function userJson(user: User) {
  // The fields are listed one by one so that the password hash stays out of the response.
  return {
    id: user.id,
    aud: 'authenticated',
    role: 'authenticated',
    email: user.email,
    email_confirmed_at: user.email_confirmed_at,
    app_metadata: {},
    user_metadata: user.raw_user_meta_data,
    created_at: user.created_at,
  };
}

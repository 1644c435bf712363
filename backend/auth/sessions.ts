import { createHash, randomBytes } from 'node:crypto';

import { ACCESS_TOKEN_SECONDS, signAccessToken } from './accessToken.ts';
import { type User, userJson } from './users.ts';
import type { Database, Sql } from '../database/database.ts';
import { HttpError } from '../server/httpError.ts';

/** A secret for the client and the hash under which it is stored. */
export function newSecret(): { secret: string; hash: string } {
  const secret = randomBytes(24).toString('base64url');
  return { secret, hash: hashSecret(secret) };
}

export function hashSecret(secret: string): string {
  return createHash('sha256').update(secret).digest('base64url');
}

export function startSession(database: Database, user: User, signingKey: string) {
  return database.transaction(async (sql) => {
    const { rows } = await sql.query<{ id: string }>(
      'insert into auth.sessions (user_id) values ($1) returning id',
      [user.id],
    );
    return sessionJson(sql, user, rows[0]!.id, signingKey);
  });
}

/**
 * Exchanges a refresh token for new tokens. It may serve again, for another tab or after a lost response, until a
 * later token of the session was used. Then its reuse counts as theft and ends the session.
 */
export async function renewSession(database: Database, refreshToken: string, signingKey: string) {
  const hash = hashSecret(refreshToken);
  const result = await database.transaction(async (sql) => {
    const { rows } = await sql.query<User & { session_id: string; reused: boolean }>(
      `select users.*, session_id, exists (
         select from auth.refresh_tokens later
         where later.session_id = token.session_id and later.used_at > token.used_at
       ) as reused
       from auth.refresh_tokens token
       join auth.sessions on sessions.id = session_id
       join auth.users on users.id = user_id
       where hash = $1`,
      [hash],
    );
    const [found] = rows;
    if (!found) return 'Invalid Refresh Token: Refresh Token Not Found';
    if (found.reused) {
      await sql.query('delete from auth.sessions where id = $1', [found.session_id]);
      return 'Invalid Refresh Token: Already Used';
    }
    await sql.query(
      'update auth.refresh_tokens set used_at = coalesce(used_at, now()) where hash = $1',
      [hash],
    );
    return sessionJson(sql, found, found.session_id, signingKey);
  });
  if (typeof result !== 'string') return result;
  const code = result.endsWith('Used') ? 'refresh_token_already_used' : 'refresh_token_not_found';
  throw new HttpError(400, code, result);
}

async function sessionJson(sql: Sql, user: User, sessionId: string, signingKey: string) {
  const { secret, hash } = newSecret();
  await sql.query('insert into auth.refresh_tokens (hash, session_id) values ($1, $2)', [
    hash,
    sessionId,
  ]);
  const exp = Math.floor(Date.now() / 1000) + ACCESS_TOKEN_SECONDS;
  const claims = { sub: user.id, email: user.email, session_id: sessionId, exp };
  return {
    access_token: signAccessToken({ ...claims, role: 'authenticated' }, signingKey),
    token_type: 'bearer',
    expires_in: ACCESS_TOKEN_SECONDS,
    expires_at: exp,
    refresh_token: secret,
    user: userJson(user),
  };
}

/** Ends the sessions in the sign-out's scope: all of the member's, this one, or the others. */
export async function endSessions(
  database: Database,
  claims: { sub: string; session_id: string },
  scope: string,
): Promise<void> {
  await database.query(
    `delete from auth.sessions where user_id = $1
     and ($3 = 'global' or ($3 = 'local') = (id = $2))`,
    [claims.sub, claims.session_id, scope],
  );
}

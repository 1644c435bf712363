/*
 * Issues and redeems the codes that lead from the Google page to a session. The table holds only a
 * code's hash, next to the user and the PKCE challenge, while the code itself goes out in the
 * redirect.
 */
import { createHash } from 'node:crypto';

import { hashSecret, newSecret } from './sessions.ts';
import type { User } from './users.ts';
import type { Database } from '../database/database.ts';
import { HttpError } from '../server/httpError.ts';

/** A PKCE code, which can be exchanged for a session with the challenge's verifier. */
export async function newCode(
  database: Database,
  user: User,
  challenge: string,
  method: string,
): Promise<string> {
  const { secret, hash } = newSecret();
  await database.query(
    `insert into auth.codes (hash, user_id, challenge, challenge_method) values ($1, $2, $3, $4)`,
    [hash, user.id, challenge, method],
  );
  return secret;
}

/** The code's user. A code lasts five minutes and one attempt, even a failed one. */
export async function redeemCode(
  database: Database,
  code: string,
  verifier: string,
): Promise<User> {
  // Finding and deleting are one statement, so two requests with the same code cannot both
  // succeed. A code that is too old matches nothing and gets the same error as an unknown one.
  const { rows } = await database.query<User & { challenge: string; challenge_method: string }>(
    `delete from auth.codes using auth.users
     where hash = $1 and users.id = user_id and codes.created_at > now() - interval '5 minutes'
     returning users.*, challenge, challenge_method`,
    [hashSecret(code)],
  );
  const [found] = rows;
  if (!found) throw new HttpError(404, 'flow_state_not_found', 'The sign-in has expired');
  const computed =
    found.challenge_method === 's256'
      ? createHash('sha256').update(verifier).digest('base64url')
      : verifier;
  // Runs after the delete was committed, which is why a wrong verifier also uses up the code.
  if (computed !== found.challenge) {
    const message = 'code challenge does not match previously saved code verifier';
    throw new HttpError(400, 'bad_code_verifier', message);
  }
  return found;
}

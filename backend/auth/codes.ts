import { createHash } from 'node:crypto';

import { hashSecret, newSecret } from './sessions.ts';
import type { User } from './users.ts';
import type { Database } from '../database/database.ts';
import { Refusal } from '../server/refusal.ts';

/** A code that whoever knows the verifier behind the challenge can trade for a session. */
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

/** The member behind the code. It serves once and for five minutes, whatever the verifier. */
export async function redeemCode(
  database: Database,
  code: string,
  verifier: string,
): Promise<User> {
  const { rows } = await database.query<User & { challenge: string; challenge_method: string }>(
    `delete from auth.codes using auth.users
     where hash = $1 and users.id = user_id and codes.created_at > now() - interval '5 minutes'
     returning users.*, challenge, challenge_method`,
    [hashSecret(code)],
  );
  const [found] = rows;
  if (!found) throw new Refusal(404, 'flow_state_not_found', 'The sign-in has expired');
  const answer =
    found.challenge_method === 's256'
      ? createHash('sha256').update(verifier).digest('base64url')
      : verifier;
  if (answer !== found.challenge) {
    const message = 'code challenge does not match previously saved code verifier';
    throw new Refusal(400, 'bad_code_verifier', message);
  }
  return found;
}

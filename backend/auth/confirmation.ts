import { randomUUID } from 'node:crypto';

import { saveMail } from './mails.ts';
import { newSecret } from './sessions.ts';
import { type User, userJson } from './users.ts';
import type { Database } from '../database/database.ts';
import { HttpError } from '../server/httpError.ts';
import { page } from '../server/pages.ts';

/**
 * The response to a sign-up where addresses are confirmed by mail: no session yet. For an address that is
 * confirmed already the user is made up, and no mail is sent.
 */
export async function requestConfirmation(
  database: Database,
  user: User,
  origin: string,
): Promise<Response> {
  if (user.email_confirmed_at) {
    const madeUp = { id: randomUUID(), role: '', email_confirmed_at: undefined, identities: [] };
    return Response.json({ ...userJson(user), ...madeUp });
  }
  const link = `${origin}/auth/v1/verify?type=signup&token=${newSecret().secret}`;
  await saveMail(database, { email: user.email!, subject: 'Confirm your address', link });
  return Response.json({ ...userJson(user), identities: [{ provider: 'email' }] });
}

/** Where the mailed link leads. */
export async function confirmAddress(database: Database, link: string): Promise<Response> {
  const { rows } = await database.query(
    `update auth.users set email_confirmed_at = coalesce(email_confirmed_at, now())
     from auth.mails where mails.email = users.email and link = $1 returning users.id`,
    [link],
  );
  if (!rows.length) throw new HttpError(403, 'otp_expired', 'Email link is invalid or has expired');
  return page(
    'Address confirmed',
    '<p>You can sign in now.</p><p><a href="/">Open the app</a></p>',
  );
}

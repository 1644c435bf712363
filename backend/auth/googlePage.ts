/*
 * Plays the part of Google's sign-in page. A GET shows the accounts as buttons, and the POST that
 * follows turns the choice into a redirect to the app, with either a code or an error. The form
 * has no action, so it posts to the same URL, and the checks of the query run again for the POST.
 */
import { newCode } from './codes.ts';
import { withParameters } from './redirects.ts';
import { createUser, findUser } from './users.ts';
import type { Database } from '../database/database.ts';
import { HttpError } from '../server/httpError.ts';
import { page } from '../server/pages.ts';

const ACCOUNTS = ['demo@vondrel.test', 'new@vondrel.test'];

const CHOICE = `
<p>This page stands in for Google's. Choose who signs in:</p>
<form method="post">
  ${ACCOUNTS.map((email) => `<button name="account" value="${email}">${email}</button>`).join('\n  ')}
  <button name="account" value="">Refuse</button>
</form>`;

/** The stand-in for Google: offers the demo accounts, then redirects to the app with a code. */
export async function googlePage(
  database: Database,
  request: Request,
  isAllowed: (target: string) => boolean,
): Promise<Response> {
  const query = new URL(request.url).searchParams;
  const target = query.get('redirect_to') ?? '';
  const challenge = query.get('code_challenge');
  // Lower case matters because redeemCode compares with "s256" exactly. A request that names no
  // method counts as plain.
  const method = query.get('code_challenge_method')?.toLowerCase() ?? 'plain';
  if (query.get('provider') !== 'google') {
    throw new HttpError(400, 'validation_failed', 'Unsupported provider: it is not enabled');
  }
  if (!isAllowed(target)) {
    throw new HttpError(400, 'validation_failed', 'This address may not receive a sign-in');
  }
  if (!challenge || !['s256', 'plain'].includes(method)) {
    throw new HttpError(400, 'validation_failed', 'A sign-in needs a code challenge (PKCE)');
  }
  if (request.method === 'GET') return page('Sign in with Google', CHOICE);

  const email = new URLSearchParams(await request.text()).get('account') ?? '';
  // Only the listed accounts can sign in; any other value counts as a refusal. The account is
  // created on its first use, without a password.
  const user = ACCOUNTS.includes(email)
    ? ((await findUser(database, email)) ?? (await createUser(database, email, null)))
    : undefined;
  const result: Record<string, string> = user
    ? { code: await newCode(database, user, challenge, method) }
    : { error: 'access_denied', error_description: 'The sign-in with Google was refused' };
  // Status 303 makes the browser follow with a GET, whatever the method of this request was.
  return new Response(null, {
    status: 303,
    headers: { location: withParameters(target, result) },
  });
}

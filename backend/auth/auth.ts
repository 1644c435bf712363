/*
 * Answers the auth requests of the client library. The routes table maps a method and path to a
 * handler, and handle picks the entry and passes it the parsed URL. Handlers read the body through
 * readFields and text, and most leave the work on sessions, codes and mails to the imported
 * functions. Password and code sign-ins both end in startSession, while routes for a signed-in
 * member take the claims from the bearer token. Failures are thrown as HttpError for the caller to
 * turn into a response.
 */
import { type Claims, readAccessToken } from './accessToken.ts';
import { redeemCode } from './codes.ts';
import { confirmAddress, requestConfirmation } from './confirmation.ts';
import { googlePage } from './googlePage.ts';
import type { Keys } from './keys.ts';
import { saveMail } from './mails.ts';
import { hashPassword, isPassword } from './password.ts';
import { isAllowedRedirect } from './redirects.ts';
import { endSessions, renewSession, startSession } from './sessions.ts';
import { createUser, findUser, type User, userJson } from './users.ts';
import type { Database } from '../database/database.ts';
import { HttpError } from '../server/httpError.ts';

type Fields = Record<string, unknown>;

type Options = {
  /** URLs that a sign-in may redirect to, besides the app's own. */
  redirects: string[];
  /** New members confirm their address by a mailed link before they can sign in. */
  confirmsAddresses: boolean;
};

/** The auth service under /auth/v1. */
export function createAuth(
  database: Database,
  keys: Keys,
  { redirects, confirmsAddresses }: Options,
) {
  const routes: Record<string, (request: Request, url: URL) => Promise<Response>> = {
    'POST /signup': async (request, url) => {
      const fields = await readFields(request);
      const email = text(fields, 'email');
      const password = text(fields, 'password');
      // Checks only the shape: one @ with text on both sides and no white space. "a@b" passes,
      // "a@b@c" does not.
      if (!/^[^\s@]+@[^\s@]+$/.test(email)) {
        const message = 'Unable to validate email address: invalid format';
        throw new HttpError(400, 'validation_failed', message);
      }
      if (password.length < 6) {
        const message = 'Password should be at least 6 characters.';
        const weak_password = { reasons: ['length'], message };
        throw new HttpError(422, 'weak_password', message, { weak_password });
      }
      const hash = await hashPassword(password);
      // Gives undefined when the address is taken. Without confirmation by mail, the new user
      // counts as confirmed at once.
      const user = await createUser(database, email, hash, !confirmsAddresses);
      if (confirmsAddresses) {
        // A taken address is looked up and answered without an error. Signing up again before
        // confirming saves another link, but the password of the first sign-up stays.
        const known = user ?? (await findUser(database, email))!;
        return requestConfirmation(database, known, url.origin);
      }
      if (!user) throw new HttpError(422, 'user_already_exists', 'User already registered');
      return Response.json(await startSession(database, user, keys.signing));
    },

    'POST /token': async (request, url) => {
      const fields = await readFields(request);
      switch (url.searchParams.get('grant_type')) {
        case 'password': {
          const user = await findUser(database, text(fields, 'email'));
          // An unknown address and a wrong password share one message, so the answer does not tell
          // which of them was wrong. A user without a password, as the Google page creates, also
          // ends here.
          if (!user || !(await isPassword(text(fields, 'password'), user.encrypted_password))) {
            throw new HttpError(400, 'invalid_credentials', 'Invalid login credentials');
          }
          // Comes after the password check, so that only someone who knows the password learns
          // that the address is unconfirmed.
          if (!user.email_confirmed_at) {
            throw new HttpError(400, 'email_not_confirmed', 'Email not confirmed');
          }
          return Response.json(await startSession(database, user, keys.signing));
        }
        // Continues the existing session with new tokens, whereas the other two grants start a new
        // session.
        case 'refresh_token':
          return Response.json(
            await renewSession(database, text(fields, 'refresh_token'), keys.signing),
          );
        case 'pkce': {
          const code = text(fields, 'auth_code');
          const user = await redeemCode(database, code, text(fields, 'code_verifier'));
          return Response.json(await startSession(database, user, keys.signing));
        }
        default:
          throw new HttpError(400, 'validation_failed', 'This server knows no such way to sign in');
      }
    },

    'GET /verify': (request) => confirmAddress(database, request.url),

    'GET /user': async (request) => {
      // The query goes through the session because a token's signature stays valid for up to an
      // hour after a sign-out. Once the session is deleted, no row comes back.
      const { rows } = await database.query<User>(
        `select users.* from auth.sessions join auth.users on users.id = user_id
         where sessions.id = $1`,
        [memberClaims(request).session_id],
      );
      if (!rows[0]) {
        const message = 'Session from session_id claim in JWT does not exist';
        throw new HttpError(403, 'session_not_found', message);
      }
      return Response.json(userJson(rows[0]));
    },

    'POST /logout': async (request, url) => {
      // A sign-out without a scope ends all of the member's sessions. Unknown scopes must be
      // refused here, as the SQL in endSessions would treat any other text like "others".
      const scope = url.searchParams.get('scope') ?? 'global';
      if (!['global', 'local', 'others'].includes(scope)) {
        throw new HttpError(400, 'validation_failed', `Unsupported logout scope "${scope}"`);
      }
      await endSessions(database, memberClaims(request), scope);
      return new Response(null, { status: 204 });
    },

    'POST /recover': async (request, url) => {
      const email = text(await readFields(request), 'email').toLowerCase();
      const link = url.searchParams.get('redirect_to') ?? '';
      if (!isAllowedRedirect(link, url.port, redirects)) {
        throw new HttpError(400, 'validation_failed', 'This address may not stand in the mail');
      }
      const mail = { email, subject: 'New password', link };
      // The answer is the same empty object whether or not the address has an account, so the
      // response body does not reveal it.
      if (await findUser(database, email)) await saveMail(database, mail);
      return Response.json({});
    },

    'GET /authorize': authorize,
    'POST /authorize': authorize,
  };

  // Serves both methods: GET shows the page and POST takes the choice. The port of the request's
  // own URL decides which local callback addresses are allowed.
  function authorize(request: Request, url: URL): Promise<Response> {
    return googlePage(database, request, (target) =>
      isAllowedRedirect(target, url.port, redirects),
    );
  }

  // Checks the signature and the expiry only. Whether the session still exists is left to the
  // handler's query. A request without the header is treated like one with an invalid token.
  function memberClaims(request: Request): Claims {
    const token = request.headers.get('authorization')?.replace(/^Bearer /i, '') ?? '';
    const claims = readAccessToken(token, keys.signing);
    if (claims === 'expired') throw new HttpError(401, 'bad_jwt', 'JWT expired');
    // Probably signed before the data was reset. This code makes the client sign out.
    if (claims === 'invalid') {
      throw new HttpError(403, 'session_not_found', 'This needs a signed-in member');
    }
    return claims;
  }

  return {
    /** Handles a request; the path is relative to /auth/v1. */
    handle(request: Request, path: string): Promise<Response> {
      const route = routes[`${request.method} ${path}`];
      // This throws directly instead of returning a rejected promise, so a caller must have the
      // call itself inside its try block.
      if (!route)
        throw new HttpError(404, 'not_found', `${request.method} ${path} is not supported`);
      return route(request, new URL(request.url));
    },
  };
}

async function readFields(request: Request): Promise<Fields> {
  // A body that is not JSON becomes undefined and gets the same error as JSON that is no object,
  // such as a number.
  const fields: unknown = await request.json().catch(() => undefined);
  if (fields && typeof fields === 'object') return fields as Fields;
  throw new HttpError(400, 'bad_json', 'Could not parse request body as JSON');
}

/**
 * An absent field, an empty one and one of another type are all reported as missing, so handlers
 * get a non-empty string.
 */
function text(fields: Fields, name: string): string {
  const value = fields[name];
  if (typeof value === 'string' && value !== '') return value;
  throw new HttpError(400, 'validation_failed', `The field ${name} is missing`);
}

import type { IncomingHttpHeaders } from 'node:http';

import { HttpError } from './httpError.ts';
import { readAccessToken } from '../auth/accessToken.ts';
import type { Keys } from '../auth/keys.ts';
import type { Caller } from '../database/database.ts';

const THIS_MACHINE = /^(?:https?:\/\/)?(?:localhost|127\.0\.0\.1|\[::1\])(?::\d+)?$/i;

/**
 * Refuses other sites that are open in a browser on this machine, and host names of theirs that point here:
 * the API key and the demo accounts' password are public.
 */
export function checkOrigin({ host = '', origin = host }: IncomingHttpHeaders): void {
  if (THIS_MACHINE.test(host) && THIS_MACHINE.test(origin)) return;
  throw new HttpError(403, 'foreign_origin', 'This server answers only to pages of localhost');
}

/** Every request needs one of the backend's API keys. */
export function checkKey(key: string | null, keys: Keys): void {
  if (!key) throw new HttpError(401, 'no_api_key', 'No API key found in request');
  if (key !== keys.publishable && key !== keys.service) {
    throw new HttpError(401, 'invalid_api_key', 'Invalid API key');
  }
}

/** The caller for a token: a member, anonymous (publishable key) or the service role. */
export function callerOf(token: string, keys: Keys, headers: Record<string, string>): Caller {
  if (token === keys.service)
    return { role: 'service_role', claims: { role: 'service_role' }, headers };
  if (token === keys.publishable) return { role: 'anon', claims: { role: 'anon' }, headers };
  const claims = readAccessToken(token, keys.signing);
  if (claims === 'expired') throw new HttpError(401, 'PGRST303', 'JWT expired');
  if (claims === 'invalid') throw new HttpError(401, 'PGRST301', 'The token was not made here');
  return { role: 'authenticated', claims, headers };
}

export function identify(request: Request, keys: Keys): Caller {
  const headers = Object.fromEntries(request.headers);
  const { authorization, apikey = '' } = headers;
  checkKey(apikey, keys);
  return callerOf(authorization?.replace(/^Bearer /i, '') || apikey, keys, headers);
}

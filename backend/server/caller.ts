import { Refusal } from './refusal.ts';
import { readAccessToken } from '../auth/accessToken.ts';
import type { Keys } from '../auth/keys.ts';
import type { Caller } from '../database/database.ts';

/** Whether the client brought one of the backend's own keys, without which nothing is served. */
export function checkKey(key: string | null, keys: Keys): void {
  if (!key) throw new Refusal(401, 'no_api_key', 'No API key found in request');
  if (key !== keys.publishable && key !== keys.service) {
    throw new Refusal(401, 'invalid_api_key', 'Invalid API key');
  }
}

/** On whose behalf the token speaks: a member, or with one of the keys in its place nobody or the server. */
export function callerOf(token: string, keys: Keys, headers: Record<string, string>): Caller {
  if (token === keys.service)
    return { role: 'service_role', claims: { role: 'service_role' }, headers };
  if (token === keys.publishable) return { role: 'anon', claims: { role: 'anon' }, headers };
  const claims = readAccessToken(token, keys.signing);
  if (claims === 'expired') throw new Refusal(401, 'PGRST303', 'JWT expired');
  if (claims === 'invalid') throw new Refusal(401, 'PGRST301', 'The token was not made here');
  return { role: 'authenticated', claims, headers };
}

export function identify(request: Request, keys: Keys): Caller {
  const headers = Object.fromEntries(request.headers);
  const { authorization, apikey = '' } = headers;
  checkKey(apikey, keys);
  return callerOf(authorization?.replace(/^Bearer /i, '') || apikey, keys, headers);
}

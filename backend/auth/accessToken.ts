/*
 * Creates and checks the access tokens, JWTs signed with HMAC-SHA256. Signing and reading both
 * compute the signature over the encoded header and payload, so the key alone is enough to check a
 * token, without a database query.
 */
import { createHmac, timingSafeEqual } from 'node:crypto';

export const ACCESS_TOKEN_SECONDS = 3600;

export type Claims = {
  sub: string;
  email: string | null;
  role: 'authenticated';
  session_id: string;
  exp: number;
};

const HEADER = encode({ alg: 'HS256', typ: 'JWT' });

function encode(value: object): string {
  return Buffer.from(JSON.stringify(value)).toString('base64url');
}

function signature(content: string, key: string): Buffer {
  return createHmac('sha256', key).update(content).digest();
}

export function signAccessToken(claims: Claims, key: string): string {
  // The issue time follows from the expiry: exp 10000 gives iat 6400.
  const issued = { aud: 'authenticated', iat: claims.exp - ACCESS_TOKEN_SECONDS };
  const content = `${HEADER}.${encode({ ...issued, ...claims })}`;
  return `${content}.${signature(content, key).toString('base64url')}`;
}

/** The claims of a token that this server signed, or why it is invalid. */
export function readAccessToken(token: string, key: string): Claims | 'invalid' | 'expired' {
  const [header, payload, signed, ...rest] = token.split('.');
  // Comparing the whole header pins the algorithm, so a token that names another one is refused
  // here.
  if (header !== HEADER || !payload || !signed || rest.length > 0) return 'invalid';
  const given = Buffer.from(signed, 'base64url');
  const expected = signature(`${header}.${payload}`, key);
  // timingSafeEqual throws on buffers of different lengths, hence the length check before it.
  if (given.length !== expected.length || !timingSafeEqual(given, expected)) return 'invalid';
  const claims: Claims = JSON.parse(Buffer.from(payload, 'base64url').toString());
  return claims.exp * 1000 > Date.now() ? claims : 'expired';
}

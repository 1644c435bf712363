import { createClient } from '@supabase/supabase-js';

/** Screens send many requests at once, so a verified token is cached briefly. */
const TOKEN_TRUST_MS = 60_000;

const trustedTokens = new Map<string, { memberId: string; until: number }>();

/** The project's secret key. Older projects have it under the second name only. */
function secretKey(): string {
  const keys = JSON.parse(Deno.env.get('SUPABASE_SECRET_KEYS') || '{}');
  const key = keys.default || Deno.env.get('SUPABASE_SERVICE_ROLE_KEY');
  if (!key) throw new Error('SUPABASE_SECRET_KEYS has no key named "default".');
  return key;
}

/** A client with the service role's rights. Without a key the function does not start, and its log says why. */
export const backend = createClient(Deno.env.get('SUPABASE_URL') ?? '', secretKey(), {
  auth: { persistSession: false, autoRefreshToken: false },
});

/** The member whose token came with the request; null for anyone else. */
export async function callerOf(request: Request): Promise<string | null> {
  const token = request.headers.get('authorization')?.replace(/^Bearer\s+/i, '');
  if (!token) return null;
  const trusted = trustedTokens.get(token);
  if (trusted && trusted.until > Date.now()) return trusted.memberId;

  const { data, error } = await backend.auth.getUser(token);
  if (error && !(error.status && error.status < 500)) throw error;
  if (!data.user) return null;
  if (trustedTokens.size >= 1000) trustedTokens.clear();
  trustedTokens.set(token, { memberId: data.user.id, until: Date.now() + TOKEN_TRUST_MS });
  return data.user.id;
}

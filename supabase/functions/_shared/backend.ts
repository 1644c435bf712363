import { createClient, type SupabaseClient } from '@supabase/supabase-js';

/** Screens send many requests at once, so a verified token is cached briefly. */
const TOKEN_TRUST_MS = 60_000;

const trustedTokens = new Map<string, { memberId: string; until: number }>();
let client: SupabaseClient | undefined;

/** A client with the service role's rights. */
export function backend(): SupabaseClient {
  client ??= createClient(
    Deno.env.get('SUPABASE_URL') ?? '',
    Deno.env.get('SUPABASE_SERVICE_ROLE_KEY') ?? '',
    { auth: { persistSession: false, autoRefreshToken: false } },
  );
  return client;
}

/** The member whose token came with the request; null for anyone else. */
export async function callerOf(request: Request): Promise<string | null> {
  const token = request.headers.get('authorization')?.replace(/^Bearer\s+/i, '');
  if (!token) return null;
  const trusted = trustedTokens.get(token);
  if (trusted && trusted.until > Date.now()) return trusted.memberId;

  const { data, error } = await backend().auth.getUser(token);
  if (error && !(error.status && error.status < 500)) throw error;
  if (!data.user) return null;
  if (trustedTokens.size >= 1000) trustedTokens.clear();
  trustedTokens.set(token, { memberId: data.user.id, until: Date.now() + TOKEN_TRUST_MS });
  return data.user.id;
}

import { createClient, type SupabaseClient } from '@supabase/supabase-js';

import type { Database } from '@/core/backend/database.types';

export type Member = { client: SupabaseClient<Database>; id: string; email: string };

export const PASSWORD = 'a-good-password';

/** A client of the test backend; the service key gives it full access. */
export function newClient(
  key = 'vondrel-local-publishable-key',
  address = process.env.BACKEND_URL,
): SupabaseClient<Database> {
  if (!address) throw new Error('Only *.service.test files have a backend.');
  return createClient<Database>(address, key, {
    auth: { flowType: 'pkce', persistSession: false, autoRefreshToken: false },
  });
}

export function serviceClient(): SupabaseClient<Database> {
  return newClient(process.env.BACKEND_SERVICE_KEY);
}

let count = 0;

/** A newly signed-up member, so that tests don't share rows. */
export async function newMember(client = newClient()): Promise<Member> {
  const email = `test-${process.pid}-${Date.now()}-${++count}@vondrel.test`;
  const { data, error } = await client.auth.signUp({ email, password: PASSWORD });
  if (error || !data.user) throw error ?? new Error('The sign-up returned no member.');
  return { client, id: data.user.id, email };
}

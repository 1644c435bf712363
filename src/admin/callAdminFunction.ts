import { supabase } from '@/core/supabase';

/** Calls an action of an admin edge function. Throws its failure, or the refusal in its response. */
export async function callAdminFunction<Response>(
  name: 'import-featured-video' | 'admin-match-problems',
  body: { action: string } & Record<string, unknown>,
): Promise<Response> {
  const { data, error } = await supabase.functions.invoke(name, { body });
  if (error) throw error;
  if (data?.error) throw new Error(data.error);
  return data ?? {};
}

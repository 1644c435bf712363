import { supabase } from '@/core/backend/supabase';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';

/**
 * Calls an action of an admin edge function, each of which may run twice. Throws its failure, or the
 * refusal in its response.
 */
export async function callAdminFunction<Response>(
  name: 'import-featured-video' | 'admin-match-problems',
  body: { action: string } & Record<string, unknown>,
): Promise<Response> {
  return repeatIfLost(async () => {
    const { data, error } = await supabase.functions.invoke(name, { body });
    if (error) throw error;
    // With a code, the refusal does not pass for a lost response.
    if (data?.error) throw Object.assign(new Error(data.error), { code: 'refused' });
    return data ?? {};
  });
}

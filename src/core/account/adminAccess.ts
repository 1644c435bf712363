import { supabase } from '@/core/backend/supabase';

import { getCurrentUserId } from './currentUser';

/** Only chooses what a screen shows; the backend decides access. False if the read fails. */
export async function getCurrentUserIsAdmin(options?: { fresh: boolean }): Promise<boolean> {
  const userId = await getCurrentUserId(options);
  if (!userId) return false;
  const { data } = await supabase
    .from('profiles')
    .select('is_admin')
    .eq('id', userId)
    .maybeSingle();
  return data?.is_admin === true;
}

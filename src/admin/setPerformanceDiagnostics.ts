import { supabase } from '@/core/backend/supabase';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';

/** Shows or hides a member's diagnostics screen. Throws the backend's error. */
export async function adminSetPerformanceDiagnosticsByEmail(email: string, enabled: boolean) {
  const parameters = { p_email: email, p_enabled: enabled };
  const { data } = await repeatIfLost(() =>
    supabase.rpc('admin_set_performance_diagnostics_by_email', parameters).throwOnError(),
  );
  return data as { username: string | null };
}

import { supabase } from '@/core/backend/supabase';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';

import { requireUserId } from './currentUser';
import { captureUser } from './userChange';
import { createUserValue } from './userValue';

/** Undefined until a read has succeeded. */
const flag = createUserValue<boolean | undefined>(undefined);

/** The flag as last read; false before the first read. */
export const getPerformanceDiagnosticsCache = () => flag.get() === true;

/** Every measuring step asks this first. */
export const isPerformanceDiagnosticsActive = getPerformanceDiagnosticsCache;

/** The listener hears of the first read and of every change. */
export const subscribePerformanceDiagnostics = flag.subscribe;

export const setPerformanceDiagnosticsCache = (value: unknown) => flag.set(value === true);

/** Reads and caches whether an admin has switched diagnostics on for the signed-in user. Throws. */
export async function getPerformanceDiagnosticsEnabled(): Promise<boolean> {
  const isSameUser = captureUser();
  const { data } = await supabase
    .from('profiles')
    .select('performance_diagnostics_enabled')
    .eq('id', await requireUserId())
    .maybeSingle()
    .throwOnError();
  const enabled = data?.performance_diagnostics_enabled === true;
  if (isSameUser()) setPerformanceDiagnosticsCache(enabled);
  return enabled;
}

/** For admins. Throws the backend's error. */
export async function adminSetPerformanceDiagnosticsByEmail(email: string, enabled: boolean) {
  const parameters = { p_email: email, p_enabled: enabled };
  const { data } = await repeatIfLost(() =>
    supabase.rpc('admin_set_performance_diagnostics_by_email', parameters).throwOnError(),
  );
  return data as { username: string | null };
}

import { supabase } from '@/core/backend/supabase';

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

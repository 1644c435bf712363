import { SESSION_STORAGE_KEY } from '@/core/backend/storedSession';
import { supabase } from '@/core/backend/supabase';
import { deviceStorage } from '@/core/deviceStorage';
import { invalidateAll } from '@/core/loading/epochs';
import { clearRecentSearches } from '@/explore/recentSearches';
import { clearBadgeRewardQueue } from '@/gamification/badges/rewardQueue';
import { clearLocalSessionArtifacts } from '@/goals/goalStore';
import { unregisterPushToken } from '@/notifications/pushToken';

/** Removes what the next user of this device must not inherit, and ends the session, offline too. */
export async function signOut(): Promise<void> {
  // First, as it needs the session.
  await unregisterPushToken();
  await clearRecentSearches();
  await clearLocalSessionArtifacts();
  await clearBadgeRewardQueue();
  invalidateAll();

  // By default the client signs all devices out, and the others would keep what is removed above.
  const endSession = () => supabase.auth.signOut({ scope: 'local' });
  const { error } = await endSession().catch((failure) => ({ error: failure }));
  if (!error) return;
  // The client keeps the session when its request fails. Without a stored one it sends no request.
  await deviceStorage.removeItem(SESSION_STORAGE_KEY);
  await endSession();
}

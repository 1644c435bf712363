import AsyncStorage from '@react-native-async-storage/async-storage';

import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';

export type OnboardingFavorite = {
  id: number;
  mediaType: MediaType;
  title: string;
  poster_path: string | null;
};

export type OnboardingPerson = {
  id: number;
  name: string;
  profile_path: string | null;
  department: string | null;
};

export type NotificationsSummary = { enabled: boolean; typesOn: number };

/** The choices of the first run, kept whole in the member's profile. */
export type OnboardingPreferences = {
  flow: 'import' | 'fresh' | null;
  genres: string[];
  providers: string[];
  favorites: OnboardingFavorite[];
  people: OnboardingPerson[];
  notifications: NotificationsSummary | null;
};

const doneFlag = (userId: string) => `vondrel_onboarding_done_${userId}`;

function rememberDone(userId: string): void {
  AsyncStorage.setItem(doneFlag(userId), '1').catch(() => {});
}

/** Whether the main app may show. A failed check lets the member in for this launch. */
export async function getOnboardingStatus(userId?: string | null): Promise<boolean> {
  if (!userId) return true;
  const flag = await AsyncStorage.getItem(doneFlag(userId)).catch(() => null);
  if (flag === '1') return true;
  try {
    const { data, error } = await supabase
      .from('profiles')
      .select('onboarding_completed_at')
      .eq('id', userId)
      .maybeSingle();
    if (error) throw error;
    if (!data?.onboarding_completed_at) return false;
    rememberDone(userId);
    return true;
  } catch (error) {
    logWarning('[onboarding] status check failed — skipping onboarding this launch:', error);
    return true;
  }
}

/** Ends the first run, on this device at once and in the profile for all others. */
export async function completeOnboarding(
  userId?: string | null,
  preferences: OnboardingPreferences | null = null,
): Promise<void> {
  if (!userId) return;
  rememberDone(userId);
  const columns = {
    onboarding_completed_at: new Date().toISOString(),
    ...(preferences && { onboarding_preferences: preferences }),
  };
  await repeatIfLost(() =>
    supabase.from('profiles').update(columns).eq('id', userId).throwOnError(),
  ).catch((error) => logWarning('[onboarding] failed to persist completion to Supabase:', error));
}

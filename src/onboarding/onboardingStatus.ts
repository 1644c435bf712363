import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { deviceStorage } from '@/core/deviceStorage';
import { logWarning } from '@/core/log';
import { parseJson } from '@/core/values/jsonValues';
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

/** What the end of the first run writes into the profile. */
type Completion = {
  onboarding_completed_at: string;
  onboarding_preferences?: OnboardingPreferences;
};

const doneFlag = (userId: string) => `vondrel_onboarding_done_${userId}`;

/** Until the profile has the completion, it stands in the place of the flag. */
function rememberDone(userId: string, unsaved?: Completion): void {
  void deviceStorage.setItem(doneFlag(userId), unsaved ? JSON.stringify(unsaved) : '1');
}

/** Whether the main app may show. A failed check lets the member in for this launch. */
export async function getOnboardingStatus(userId?: string | null): Promise<boolean> {
  if (!userId) return true;
  const flag = await deviceStorage.getItem(doneFlag(userId)).catch(() => null);
  if (flag === '1') return true;
  const unsaved = parseJson(flag ?? '') as Completion | null;
  if (unsaved) {
    void saveCompletion(userId, unsaved);
    return true;
  }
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

/**
 * Leaves alone what was chosen later, as on another device, and the answers of the taste wizard. When this
 * fails, the next start repeats it.
 */
async function saveCompletion(userId: string, completion: Completion): Promise<void> {
  const time = 'onboarding_completed_at';
  const answers = 'onboarding_preferences';
  const save = () =>
    supabase
      .from('profiles')
      .update(completion)
      .eq('id', userId)
      .or(`${time}.is.null,${time}.lt.${completion[time]}`)
      .or(`${answers}.is.null,${answers}.not.cs.{"flow":"taste_wizard"}`)
      .throwOnError();
  await repeatIfLost(save).then(
    () => rememberDone(userId),
    (error) => logWarning('[onboarding] failed to persist completion to Supabase:', error),
  );
}

/** Ends the first run, on this device at once and in the profile for all others. */
export async function completeOnboarding(
  userId?: string | null,
  preferences: OnboardingPreferences | null = null,
): Promise<void> {
  if (!userId) return;
  const completion = {
    onboarding_completed_at: new Date().toISOString(),
    ...(preferences && { onboarding_preferences: preferences }),
  };
  rememberDone(userId, completion);
  await saveCompletion(userId, completion);
}

import { guardAccount } from '@/core/account/currentUser';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { deviceStorage } from '@/core/deviceStorage';
import { logWarning } from '@/core/log';
import { isRecord, parseJson, recordOf } from '@/core/values/jsonValues';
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

/** The end of the first run, as the device keeps it until the profile has it. */
type Completion = { completedAt: string; choices: OnboardingPreferences | null };

const doneFlag = (userId: string) => `vondrel_onboarding_done_${userId}`;

function rememberDone(userId: string, unsaved?: Completion): void {
  void deviceStorage.setItem(doneFlag(userId), unsaved ? JSON.stringify(unsaved) : '1');
}

/** Whether the main app may show. A failed check lets the member in for this launch. */
export async function getOnboardingStatus(userId?: string | null): Promise<boolean> {
  if (!userId) return true;
  const flag = await deviceStorage.getItem(doneFlag(userId)).catch(() => null);
  if (flag === '1') return true;
  const unsaved = parseJson(flag ?? '');
  if (isRecord(unsaved)) {
    void saveCompletion(userId, unsaved as Completion);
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

/** A skipped step answers nothing. */
const isAnswer = (value: unknown) => value !== null && !(Array.isArray(value) && !value.length);

/** Leaves alone what another device has saved later, and the answers of the taste wizard. */
async function writeCompletion(userId: string, { completedAt, choices }: Completion) {
  const { data } = await supabase
    .from('profiles')
    .select('onboarding_completed_at, onboarding_preferences')
    .eq('id', userId)
    .maybeSingle()
    .throwOnError();
  const stored = recordOf(data?.onboarding_preferences);
  const isOutdated = Date.parse(data?.onboarding_completed_at ?? '') > Date.parse(completedAt);
  if (isOutdated || stored.flow === 'taste_wizard') return;
  const answers = Object.entries(choices ?? {}).filter(([, value]) => isAnswer(value));
  await supabase
    .from('profiles')
    .update({
      onboarding_completed_at: completedAt,
      ...(choices && {
        onboarding_preferences: { ...choices, ...stored, ...Object.fromEntries(answers) },
      }),
    })
    .eq('id', userId)
    .throwOnError();
}

/** When this fails, the next start repeats it. */
async function saveCompletion(userId: string, completion: Completion): Promise<void> {
  const checkAccount = guardAccount();
  try {
    await repeatIfLost(() => writeCompletion(userId, completion));
    // Under another account's session the update changes no row, without an error.
    checkAccount();
    rememberDone(userId);
  } catch (error) {
    logWarning('[onboarding] failed to persist completion to Supabase:', error);
  }
}

/** Ends the first run, on this device at once and in the profile for all others. */
export async function completeOnboarding(
  userId?: string | null,
  choices: OnboardingPreferences | null = null,
): Promise<void> {
  if (!userId) return;
  const completion = { completedAt: new Date().toISOString(), choices };
  rememberDone(userId, completion);
  await saveCompletion(userId, completion);
}

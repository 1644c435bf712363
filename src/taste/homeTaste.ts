import { getLocalUserId } from '@/core/currentUser';
import { supabase } from '@/core/supabase';

import { canSeeTaste, fetchAiAccessState } from './aiAccess';
import { fetchMoodState, type MoodState } from './mood';
import type { MoodId } from './vocabulary';
import { isTasteWizardComplete } from './wizard/selection';

export type HomeTasteState = { phase: 'gate' | 'mood' | 'picks'; moodId: MoodId | null };

export function homeTasteState(
  onboardingPreferences: unknown,
  { today }: MoodState,
): HomeTasteState {
  if (today) return { phase: 'picks', moodId: today };
  return { phase: isTasteWizardComplete(onboardingPreferences) ? 'mood' : 'gate', moodId: null };
}

/** What Home's taste card shows. Null, for no card, without access, when hidden and on failure. */
export async function loadHomeTasteState(): Promise<HomeTasteState | null> {
  const userId = await getLocalUserId();
  if (!userId || !canSeeTaste(await fetchAiAccessState())) return null;
  const [{ data: profile, error }, mood] = await Promise.all([
    supabase
      .from('profiles')
      .select('onboarding_preferences, show_mood_card')
      .eq('id', userId)
      .maybeSingle(),
    fetchMoodState(),
  ]);
  if (error || profile?.show_mood_card === false) return null;
  return homeTasteState(profile?.onboarding_preferences, mood);
}

/*
 * Reads the signed-in member's switches from their profile and turns them into plain booleans.
 */
import { getCurrentUserId } from '@/core/currentUser';
import { setShowTogetherTabCache } from '@/core/showTogetherTab';
import { supabase } from '@/core/supabase';

/**
 * Has to name every column read below; one left out would arrive undefined and silently take its
 * default.
 */
const COLUMNS =
  'show_anime_category, show_kdrama_category, show_together_tab, show_mood_card, discoverable, share_watching_now, unlock_all_episodes';

export type CategoryPreferences = {
  show_anime_category: boolean;
  show_kdrama_category: boolean;
  show_together_tab: boolean;
  show_mood_card: boolean;
  discoverable: boolean;
  share_watching_now: boolean;
  unlock_all_episodes: boolean;
};

/** What the member lets the app show; a switch that was never touched stands at its default. */
export async function getCategoryPreferences(): Promise<CategoryPreferences> {
  const userId = await getCurrentUserId();
  if (!userId) throw new Error('Not signed in.');
  // A member without a profile row gives null data and no error, and so gets all the defaults.
  const { data, error } = await supabase
    .from('profiles')
    .select(COLUMNS)
    .eq('id', userId)
    .maybeSingle();
  if (error) throw error;
  // Null or missing counts as on, except for unlock_all_episodes, which needs an explicit true.
  const preferences = {
    show_anime_category: data?.show_anime_category !== false,
    show_kdrama_category: data?.show_kdrama_category !== false,
    show_together_tab: data?.show_together_tab !== false,
    show_mood_card: data?.show_mood_card !== false,
    discoverable: data?.discoverable !== false,
    share_watching_now: data?.share_watching_now !== false,
    unlock_all_episodes: data?.unlock_all_episodes === true,
  };
  // Runs only after a successful read, so a failed one leaves the cached value as it was.
  setShowTogetherTabCache(preferences.show_together_tab);
  return preferences;
}

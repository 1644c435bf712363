import type { ProfileRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { createInFlight } from '@/core/loading/memoryCache';
import { ifPatched, writeOrConfirm } from '@/core/writing/writeOrConfirm';

/** Of the first run's answers, only what tells whether the taste wizard was completed. */
const COLUMNS =
  'show_anime_category, show_kdrama_category, show_together_tab, unlock_all_episodes, show_mood_card, discoverable, share_watching_now, episode_feedback_prompt_enabled, quick_feedback_prompt_enabled, flow:onboarding_preferences->>flow, completed_at:onboarding_preferences->>completed_at';

async function select(userId: string) {
  const { data } = await supabase
    .from('profiles')
    .select(COLUMNS)
    .eq('id', userId)
    .maybeSingle()
    .throwOnError();
  return data;
}

type ProfileSwitches = NonNullable<Awaited<ReturnType<typeof select>>>;

const inFlight = createInFlight<ProfileSwitches | null>();
let writeCount = 0;

/** Reads the profile's display and prompt switches. Concurrent callers share one request. Throws. */
export function readProfileSwitches(userId: string): Promise<ProfileSwitches | null> {
  // A read that started before a write must not serve a caller who comes after it.
  return inFlight(`${userId} ${writeCount}`, () => select(userId));
}

/** Saves some switches and returns all of them. Throws. */
export async function writeProfileSwitches(
  userId: string,
  patch: Partial<Pick<ProfileRow, keyof ProfileSwitches & keyof ProfileRow>>,
): Promise<ProfileSwitches> {
  const update = supabase.from('profiles').update(patch).eq('id', userId).select(COLUMNS).single();
  const stored = await writeOrConfirm(
    async () => (await update.throwOnError()).data,
    async () => ifPatched(await select(userId), patch),
  );
  writeCount += 1;
  return stored;
}

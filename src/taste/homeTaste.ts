import { getLocalUserId } from '@/core/account/currentUser';
import { updateCategoryPreferences } from '@/core/account/displayPreferences';
import { readProfileSwitches } from '@/core/account/profileSwitches';
import { createOwnWrites } from '@/core/writing/ownWrites';

import { canSeeTaste, readAiAccessState } from './aiAccess';
import { fetchMoodState, type MoodState } from './mood';
import type { MoodId } from './vocabulary';
import { isTasteWizardComplete } from './wizard/selection';

/** Whether the member has just hidden the card, which an older read does not know. */
const hidden = createOwnWrites<'card', boolean>();

export type HomeTasteState = { phase: 'gate' | 'mood' | 'picks'; moodId: MoodId | null };

/** The profile's switches include what tells whether the taste wizard was completed. */
function homeTasteState(switches: unknown, { today }: MoodState): HomeTasteState {
  if (today) return { phase: 'picks', moodId: today };
  return { phase: isTasteWizardComplete(switches) ? 'mood' : 'gate', moodId: null };
}

/** Preferences can bring the card back. Throws. */
export const hideHomeTasteCard = () =>
  hidden.send('card', { value: true, stored: false }, () =>
    updateCategoryPreferences({ show_mood_card: false }),
  );

/** What Home's taste card shows. Null, for no card, without access and when hidden. Throws. */
export async function loadHomeTasteState(): Promise<HomeTasteState | null> {
  const justHidden = hidden.startRead();
  const userId = await getLocalUserId();
  if (!userId) return null;
  // At once: a card that comes after the rest of Home moves it away from under a tap.
  const [access, switches, mood] = await Promise.all([
    readAiAccessState(),
    // At the start the tab bar reads the same ones.
    readProfileSwitches(userId),
    fetchMoodState(),
  ]);
  if (!canSeeTaste(access)) return null;
  const isHidden = switches?.show_mood_card === false || justHidden().get('card');
  return isHidden ? null : homeTasteState(switches, mood);
}

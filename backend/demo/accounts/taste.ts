import { isoDay, dayOf } from '../catalogue/days.ts';
import { memberId } from '../ids.ts';
import type { Rows } from '../rows.ts';

/** Yesterday's moods, and who may use the AI features; everybody else goes by the settings. */
export function tasteRows(start: Date): Rows {
  const yesterday = isoDay(dayOf(start) - 1);
  return {
    moods: [
      { user_id: memberId('demo'), local_date: yesterday, mood: 'funny' },
      { user_id: memberId('friend'), local_date: yesterday, mood: 'gripping' },
    ],
    ai_members: [
      { user_id: memberId('demo'), has_access: true, taste_public: true },
      { user_id: memberId('friend'), has_access: true, taste_public: true },
      { user_id: memberId('empty'), has_access: false, taste_public: false },
    ],
  };
}

import { DAY_MS } from '@/core/calendarDay';
import type { LibraryRow } from '@/tracking/libraryRow';

import { diceFor } from '../outside/pictures/canvas.ts';

const STATUSES = ['watching', 'planned', 'completed', 'on_hold', 'dropped', 'rewatching'];

/** A member's library of so many series in every state, around a moment. */
export function libraryOf(count: number, now: Date): Partial<LibraryRow>[] {
  const dice = diceFor('bench');
  const number = (most: number) => dice.roll(0, most - 1);
  const daysFromNow = (days: number) => new Date(now.getTime() + days * DAY_MS).toISOString();

  return Array.from({ length: count }, (_, index) => {
    const total = 8 + number(60);
    const aired = Math.max(1, total - number(8));
    const watched = number(aired + 1);
    const progressAt = daysFromNow(-number(400));
    const nextAir = number(3) === 0 ? daysFromNow(number(40) - 5) : null;
    return {
      tmdb_id: 1_000 + index,
      media_type: 'tv',
      title: `Series ${number(100_000)}`,
      original_language: 'en',
      status: STATUSES[number(STATUSES.length)],
      total_episodes: total,
      aired_episodes: aired,
      behind_count: aired - watched,
      watched_count: watched,
      watched_episodes: Array.from({ length: watched }, (_key, i) => `S1E${i + 1}`),
      up_next_season: watched < total ? 1 : null,
      up_next_episode: watched < total ? watched + 1 : null,
      last_watched_season: watched ? 1 : null,
      last_watched_episode: watched || null,
      last_aired_season: 1,
      last_aired_episode: aired,
      last_aired_at: daysFromNow(-number(60)),
      last_progress_at: watched ? progressAt : null,
      created_at: progressAt,
      next_air_date: nextAir && nextAir.slice(0, 10),
      next_air_stamp: nextAir,
      next_season: nextAir && 1,
      next_episode: nextAir && aired + 1,
      show_status: number(2) ? 'Returning Series' : 'Ended',
      first_air_year: 1990 + number(35),
    } as Partial<LibraryRow>;
  });
}

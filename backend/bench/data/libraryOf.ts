import { DAY_MS } from '@/core/values/calendarDay';
import type { LibraryRow } from '@/tracking/libraryRow';

import { diceFor } from '../../outside/pictures/canvas.ts';

const STATUSES = ['watching', 'planned', 'completed', 'on_hold', 'dropped', 'rewatching'];

/** A member's library of so many series in every state, around a moment. */
export function libraryOf(count: number, now: Date): Partial<LibraryRow>[] {
  const dice = diceFor('bench');
  const number = (most: number) => dice.roll(0, most - 1);
  const daysFromNow = (days: number) => new Date(now.getTime() + days * DAY_MS).toISOString();

  return Array.from({ length: count }, (_, index) => {
    const total = 8 + number(60);
    const status = STATUSES[number(STATUSES.length)];
    const isDone = status === 'completed';
    const aired = isDone ? total : Math.max(1, total - number(8));
    const begun = status === 'planned' ? 0 : Math.min(1 + number(aired), total - 1);
    const watched = isDone ? total : begun;
    const progressAt = daysFromNow(-number(status?.endsWith('watching') ? 20 : 400));
    const nextAir = aired < total ? daysFromNow(3 + number(90)) : null;
    return {
      tmdb_id: 1_000 + index,
      media_type: 'tv',
      title: `Series ${number(100_000)}`,
      original_title: `Series ${index}`,
      original_language: 'en',
      network: `Network ${index % 12}`,
      genres: index % 2 ? 'Drama, Crime' : 'Comedy',
      status,
      total_episodes: total,
      aired_episodes: aired,
      behind_count: aired - watched,
      watched_count: watched,
      watched_episodes: Array.from({ length: watched }, (_key, i) => `S1E${i + 1}`),
      up_next_season: watched < total ? 1 : null,
      up_next_episode: watched < total ? watched + 1 : null,
      up_next_episode_name: watched < total ? `Episode ${watched + 1}` : null,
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
      show_status: aired < total ? 'Returning Series' : 'Ended',
      first_air_year: 1990 + number(35),
    } as Partial<LibraryRow>;
  });
}

import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { localMidnight } from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';
import { isOngoing } from '@/detail/titleRecord';

/** "Thursday", in English. */
function weekdayFromDate(date: string): string {
  return dateText(localMidnight(date), { weekday: 'long' }, 'en-US');
}

/** The day on which a running series airs: "Thursdays". */
export function airingDay(details: TmdbTitleDetails): string | null {
  const date = details.next_episode_to_air?.air_date;
  return isOngoing(details) && date ? `${weekdayFromDate(date)}s` : null;
}

/** "Mar 5, 2024", in English. */
export function activityDate(instant: string): string {
  return dateText(new Date(instant), { month: 'short', day: 'numeric', year: 'numeric' }, 'en-US');
}

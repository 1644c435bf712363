import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';

const localDay = (date: string) => new Date(`${date.slice(0, 10)}T00:00:00`);

/** "Thursday", in English. */
export function weekdayFromDate(date: string): string {
  return localDay(date).toLocaleDateString('en-US', { weekday: 'long' });
}

/** The day on which a running series airs: "Thursdays". */
export function airingDay(details: TmdbTitleDetails): string | null {
  const isOngoing = details.status === 'Returning Series' || details.in_production;
  const date = details.next_episode_to_air?.air_date;
  return isOngoing && date ? `${weekdayFromDate(date)}s` : null;
}

/** How long an episode runs, in minutes. */
export function episodeMinutes(details: TmdbTitleDetails): number | null {
  return details.episode_run_time?.[0] || details.last_episode_to_air?.runtime || null;
}

/** "Mar 5, 2024", in English. */
export function activityDate(instant: string): string {
  return new Date(instant).toLocaleDateString('en-US', {
    month: 'short',
    day: 'numeric',
    year: 'numeric',
  });
}

import type { LibraryPatch, ProgressRow } from '@/tracking/libraryRow';
import {
  hasEnded,
  hasSeenAllAired,
  lastWatchedPlace,
  upNextPlace,
  watchedCount,
} from '@/tracking/rowFields';

/** What a tick meant for the series. */
export type TvMilestone = 'watched' | 'caught_up_show' | 'finished_show';

function isFeedCaughtUpShow(row: ProgressRow): boolean {
  if (watchedCount(row) <= 0 || hasEnded(row)) return false;
  const total = row.total_episodes ?? 0;
  const [upNext, last] = [upNextPlace(row), lastWatchedPlace(row)];
  return (
    hasSeenAllAired(row) ||
    (total > 0 && watchedCount(row) < total) ||
    (upNext > 0 && last > 0 && upNext > last)
  );
}

/** Classifies a row with a tick's patch applied; a finished series refers to the whole title. */
export function resolveFeedTvMilestone(
  row: ProgressRow,
  overrides: LibraryPatch | null = null,
): { activityType: TvMilestone; titleLevel: boolean } {
  const judged = { ...row, ...overrides } as ProgressRow;
  if (judged.media_type !== 'tv' || judged.status !== 'completed') {
    return { activityType: 'watched', titleLevel: false };
  }
  return isFeedCaughtUpShow(judged)
    ? { activityType: 'caught_up_show', titleLevel: false }
    : { activityType: 'finished_show', titleLevel: true };
}

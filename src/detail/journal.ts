import {
  type ActivityPayload,
  type JourneyStep,
  journeyActivityType,
  logUserActivity,
} from '@/tracking/userActivity';

import type { RowPage } from './changeQueue';

/** Records a step of a title's journey in the user's journal, in the background. */
export function logJourneyStep(
  page: RowPage,
  label: Pick<ActivityPayload, 'title' | 'poster_path'>,
  step: JourneyStep,
  meta: ActivityPayload['meta'] = {},
): void {
  if (!page.isSameUser()) return;
  const { tmdbId, mediaType, row } = page.get();
  void logUserActivity({
    ...label,
    type: journeyActivityType(step, mediaType),
    tmdb_id: tmdbId,
    media_type: mediaType,
    watchlist_id: row.id,
    meta,
  });
}

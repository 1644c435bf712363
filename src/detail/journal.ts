import {
  type ActivityPayload,
  type JourneyStep,
  journeyActivityType,
  logUserActivity,
} from '@/tracking/userActivity';

import type { RowPage } from './changeQueue';

/** What only some steps tell. Without `watchlist_id` the entry names the row that the page has now. */
export type StepFields = Pick<ActivityPayload, 'watchlist_id' | 'meta'>;

/** Records a step of a title's journey in the user's journal, in the background. */
export function logJourneyStep(
  page: RowPage,
  label: Pick<ActivityPayload, 'title' | 'poster_path'>,
  step: JourneyStep,
  fields: StepFields = {},
): void {
  if (!page.isSameUser()) return;
  const { tmdbId, mediaType, row } = page.get();
  void logUserActivity({
    ...label,
    type: journeyActivityType(step, mediaType),
    tmdb_id: tmdbId,
    media_type: mediaType,
    watchlist_id: row.id,
    ...fields,
  });
}

import {
  type ActivityPayload,
  type JourneyStep,
  journeyActivityType,
  logUserActivity,
} from '@/tracking/activity/userActivity';

type JournalTitle = {
  tmdbId: number;
  mediaType: string;
  title: string | null;
  posterPath: string | null;
  rowId: string | null;
};

/** Writes a step of a title's journey into the member's journal; nobody waits for it. */
export function logJourneyStep(
  title: JournalTitle,
  step: JourneyStep,
  meta: ActivityPayload['meta'] = {},
): void {
  void logUserActivity({
    type: journeyActivityType(step, title.mediaType),
    tmdb_id: title.tmdbId,
    media_type: title.mediaType,
    title: title.title,
    poster_path: title.posterPath,
    watchlist_id: title.rowId,
    meta,
  });
}

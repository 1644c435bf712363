import type { Result } from '@/core/backend/result';
import { logWarning } from '@/core/log';
import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import {
  type EpisodeActivityRow,
  getTitleActivity,
  markTitleWatched,
  sharedRating,
} from '@/feedback/episodeActivity';
import { setFeedbackPromptEnabled } from '@/feedback/promptFlags';
import { type FeedbackEdits, saveTitleFeedback } from '@/feedback/saveFeedback';
import { announceGroupItemFeedback } from '@/together/service/itemProgress';
import { currentGroupItems } from '@/together/service/libraryBridge';

import type { TitlePageStore } from './titleState';

/** After a watch the sheet opens if the prompt is on; from the menu, with `force`, always. */
export function openMovieFeedback(page: TitlePageStore, { force = false } = {}): void {
  // What an earlier opening has loaded may have changed with the review since.
  page.set({ titleActivity: null });
  if (force || page.get().isPromptEnabled) page.set({ isFeedbackOpen: true });
  void hydrateMovieFeedback(page, !force);
}

/** Loads the earlier feedback. A new watch is also noted there. */
export async function hydrateMovieFeedback(
  page: TitlePageStore,
  isNewWatch: boolean,
): Promise<void> {
  const film = { tmdbId: page.get().tmdbId, mediaType: 'movie' as const };
  const shown = page.get().titleActivity;
  currentGroupItems(film.tmdbId, 'movie').then(
    (filmInGroups) => page.set({ filmInGroups }),
    (error) => logWarning('[ShowDetail] groups of a film failed:', error),
  );
  const marked = isNewWatch && (await markTitleWatched(film));
  const activity = marked && marked.success ? marked : await getTitleActivity(film);
  // Feedback saved in the meantime is newer than this response.
  if (activity.success && page.get().titleActivity === shown)
    page.set({ titleActivity: activity.data });
}

/** Tells the groups that watch the film. Reads them again if none is known: the first read may have failed. */
async function announceFeedback(page: TitlePageStore, activity: EpisodeActivityRow) {
  const { tmdbId, filmInGroups } = page.get();
  const items = filmInGroups?.length ? filmInGroups : await currentGroupItems(tmdbId, 'movie');
  if (!page.isSameUser()) return;
  for (const item of items) {
    const opinion = {
      rating: sharedRating(activity),
      item_title: item.title || displayTitle(page.get()),
    };
    void announceGroupItemFeedback(item.group_id, item.id, opinion).catch(() => {});
  }
}

export async function saveFilmFeedback(
  page: TitlePageStore,
  edits: FeedbackEdits,
): Promise<Result<EpisodeActivityRow>> {
  const state = page.get();
  const result = await saveTitleFeedback({
    tmdbId: state.tmdbId,
    mediaType: 'movie',
    title: displayTitle(state),
    posterPath: posterPathOf(state),
    ...edits,
  });
  if (!result.success || !page.isSameUser()) return result;
  page.set({ titleActivity: result.data });
  announceFeedback(page, result.data).catch((error) =>
    logWarning('[ShowDetail] feedback was not announced:', error),
  );
  return result;
}

/** Switches whether the sheet opens by itself. */
export async function toggleFeedbackPrompt(page: TitlePageStore): Promise<void> {
  const isPromptEnabled = !page.get().isPromptEnabled;
  page.set({ isPromptEnabled });
  const result = await setFeedbackPromptEnabled(isPromptEnabled);
  if (!result.success) page.set({ isPromptEnabled: !isPromptEnabled });
}

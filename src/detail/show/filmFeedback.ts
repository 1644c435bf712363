import type { Result } from '@/core/result';
import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import { syncGroups } from '@/detail/watchRecords';
import { announceGroupItemFeedback } from '@/together/service/itemProgress';
import {
  type EpisodeActivityRow,
  getTitleActivity,
  markTitleWatched,
} from '@/tracking/activity/episodeActivity';
import { setFeedbackPromptEnabled } from '@/tracking/activity/promptFlags';
import { type FeedbackValues, saveTitleFeedback } from '@/tracking/activity/saveFeedback';

import type { TitlePageStore } from './titleState';

/** Opens the film's feedback sheet if the prompt is on, or with `force`. */
export function openMovieFeedback(page: TitlePageStore, { force = false } = {}): void {
  if (force || page.get().isPromptEnabled) page.set({ isFeedbackOpen: true });
  void hydrateMovieFeedback(page);
}

/** Marks the film as watched for groups and feedback, and loads the user's earlier feedback. */
export async function hydrateMovieFeedback(page: TitlePageStore): Promise<void> {
  const film = { tmdbId: page.get().tmdbId, mediaType: 'movie' as const };
  const shown = page.get().titleActivity;
  const [marked, filmInGroups] = await Promise.all([
    markTitleWatched(film),
    syncGroups(page, true),
  ]);
  page.set({ filmInGroups });
  const activity = marked.success ? marked : await getTitleActivity(film);
  // Feedback saved in the meantime is newer than this response.
  if (activity.success && page.get().titleActivity === shown)
    page.set({ titleActivity: activity.data });
}

export async function saveFilmFeedback(
  page: TitlePageStore,
  values: FeedbackValues,
): Promise<Result<EpisodeActivityRow>> {
  const state = page.get();
  const title = displayTitle(state);
  const result = await saveTitleFeedback({
    tmdbId: state.tmdbId,
    mediaType: 'movie',
    title,
    posterPath: posterPathOf(state),
    ...values,
  });
  if (!result.success || !page.isSameUser()) return result;
  page.set({ titleActivity: result.data });
  for (const item of page.get().filmInGroups) {
    const opinion = { rating: values.rating ?? null, item_title: item.title || title };
    void announceGroupItemFeedback(item.group_id, item.id, opinion).catch(() => {});
  }
  return result;
}

/** Switches whether the sheet opens by itself. */
export async function toggleFeedbackPrompt(page: TitlePageStore): Promise<void> {
  const isPromptEnabled = !page.get().isPromptEnabled;
  page.set({ isPromptEnabled });
  const result = await setFeedbackPromptEnabled(isPromptEnabled);
  if (!result.success) page.set({ isPromptEnabled: !isPromptEnabled });
}

import type { TmdbEpisode } from '@/catalog/tmdbRecords';
import { captureUser } from '@/core/account/userChange';
import { unwrap } from '@/core/backend/result';
import { bumpEpoch } from '@/core/loading/epochs';
import { logWarning } from '@/core/log';
import {
  markTitleWatched,
  getEpisodeActivity,
  getTitleActivity,
  sharedRating,
} from '@/feedback/episodeActivity';
import {
  type FeedbackEdits,
  saveEpisodeFeedback,
  saveTitleFeedback,
} from '@/feedback/saveFeedback';
import type { GroupItem } from '@/together/service/groupRecords';
import { announceGroupItemFeedback } from '@/together/service/itemProgress';
import { ensureLibraryWatchedForGroupItem } from '@/together/service/libraryBridge';

/** Copies a film that was marked in the group to the viewer's own library. */
export async function markInLibrary(item: GroupItem): Promise<void> {
  await Promise.all([
    ensureLibraryWatchedForGroupItem(item).then(
      (row) => row && bumpEpoch('watchlist'),
      (error) => logWarning('[together] library mark failed:', error),
    ),
    markTitleWatched({ tmdbId: item.tmdb_id, mediaType: item.media_type }),
  ]);
}

/** Stores feedback on the title, or on one of its episodes, and tells the group. */
export async function saveGroupFeedback(
  item: GroupItem,
  episode: TmdbEpisode | undefined,
  edits: FeedbackEdits,
) {
  const isSameUser = captureUser();
  const feedback = {
    ...edits,
    tmdbId: item.tmdb_id,
    mediaType: item.media_type,
    title: item.title,
    posterPath: item.poster_path,
    isForGroup: true,
  };
  const result = await (episode
    ? saveEpisodeFeedback({
        ...feedback,
        seasonNumber: episode.season_number,
        episodeNumber: episode.episode_number,
        episodeName: episode.name,
      })
    : saveTitleFeedback(feedback));
  if (result.success && isSameUser()) {
    await announceGroupItemFeedback(item.group_id, item.id, {
      rating: sharedRating(result.data),
      item_title: item.title,
      ...(episode && {
        season_number: episode.season_number,
        episode_number: episode.episode_number,
      }),
    }).catch((error) => logWarning('[together] feedback was not announced:', error));
  }
  return result;
}

export async function readOwnFeedback(item: GroupItem, episode: TmdbEpisode | undefined) {
  const tmdbId = item.tmdb_id;
  return unwrap(
    await (episode
      ? getEpisodeActivity({
          tmdbId,
          seasonNumber: episode.season_number,
          episodeNumber: episode.episode_number,
        })
      : getTitleActivity({ tmdbId, mediaType: item.media_type })),
  );
}

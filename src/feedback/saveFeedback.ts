import type { MediaType } from '@/core/backend/database';
import { type Result, toUserResult } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { requestBadgeEvaluation } from '@/core/rewardSignals';
import { ifPatched, repeatIfLost, writeOrConfirm } from '@/core/writing/writeOrConfirm';
import { logUserActivity } from '@/tracking/userActivity';

import {
  ACTIVITY_TAG,
  type EpisodeActivityRow,
  type EpisodeTarget,
  readActivity,
  TITLE_FEEDBACK_EPISODE,
  TITLE_FEEDBACK_SEASON,
  writeActivity,
} from './episodeActivity';
import { readOwnReview, writeReview } from './ownReview';
import { syncPublicEpisodeComment } from './publicComment';

export const COMMENT_MAX_LENGTH = 500;

/** A member's feedback on an episode or title. */
type FeedbackValues = {
  rating: number | null;
  favoriteCharacterId: number | null;
  favoriteCharacterName: string | null;
  emotions: string[];
  comment: string;
  containsSpoilers: boolean;
  shareToFeed: boolean;
};

/** What a save changes; the rest stays as stored. Emotions one by one, as chosen or not. */
export type FeedbackEdits = Partial<Omit<FeedbackValues, 'emotions'>> & {
  emotions?: Record<string, boolean>;
};

export function feedbackOf(activity: EpisodeActivityRow | null | undefined): FeedbackValues {
  const name = activity?.favorite_character_name || null;
  return {
    rating: activity?.rating ?? null,
    favoriteCharacterId: name ? (activity?.favorite_character_id ?? null) : null,
    favoriteCharacterName: name,
    emotions: activity?.emotions ?? [],
    comment: activity?.comment ?? '',
    containsSpoilers: activity?.contains_spoilers ?? false,
    shareToFeed: activity?.share_to_feed !== false,
  };
}

export function withEdits(
  stored: FeedbackValues,
  { emotions = {}, ...fields }: FeedbackEdits,
): FeedbackValues {
  const offered = new Set([...stored.emotions, ...Object.keys(emotions)]);
  return { ...stored, ...fields, emotions: [...offered].filter((key) => emotions[key] !== false) };
}

type TitleFeedback = FeedbackEdits & {
  tmdbId: number;
  mediaType?: MediaType;
  title?: string | null;
  posterPath?: string | null;
  /** Given on the page of a group that is watching the title. */
  isForGroup?: boolean;
};

export type EpisodeFeedback = TitleFeedback & EpisodeTarget & { episodeName?: string | null };

function toColumns(feedback: FeedbackValues) {
  const rating = feedback.rating ?? 0;
  return {
    rating: rating >= 1 && rating <= 10 ? rating : null,
    favorite_character_id: feedback.favoriteCharacterId,
    favorite_character_name: feedback.favoriteCharacterName,
    emotions: feedback.emotions.length ? feedback.emotions : null,
    comment: feedback.comment.trim().slice(0, COMMENT_MAX_LENGTH) || null,
    contains_spoilers: feedback.containsSpoilers,
    share_to_feed: feedback.shareToFeed,
  };
}

type FeedbackColumns = ReturnType<typeof toColumns>;

async function writeRow(
  userId: string,
  feedback: EpisodeFeedback,
  columns: FeedbackColumns,
  existing: EpisodeActivityRow | null,
): Promise<EpisodeActivityRow> {
  // A group sees private feedback only if it is newer than its start of the title, so this counts as given now even
  // where nothing changes. What is shared keeps its time: an old rating is not one of the latest in the feed.
  const isGivenAgain = existing && feedback.isForGroup && !columns.share_to_feed;
  const time = isGivenAgain && { updated_at: new Date().toISOString() };
  // A retry would find the rating unchanged and leave it out of the journal.
  return writeOrConfirm(
    // The watched mark, or its removal, may add or delete the row at the same moment.
    () => writeActivity(userId, feedback, { ...columns, ...time }),
    async () => ifPatched(await readActivity(userId, feedback), columns),
  );
}

/**
 * Copies what the save changes to a film's review. Call it before the row is written: afterwards a retry
 * would find nothing changed.
 */
async function syncFilmReview(
  userId: string,
  feedback: TitleFeedback,
  { rating, comment, share_to_feed }: FeedbackColumns,
  existing: EpisodeActivityRow | null,
): Promise<void> {
  const isRated = rating !== null && rating !== existing?.rating;
  const isReworded = feedback.comment !== undefined && comment !== (existing?.comment ?? null);
  const isShareChanged = share_to_feed !== (existing?.share_to_feed ?? true);
  if (!isRated && !isReworded && !isShareChanged) return;

  const key = { user_id: userId, tmdb_id: feedback.tmdbId, media_type: 'movie' } as const;
  const review = await readOwnReview(key);
  // Without a new rating, a review that the member has deleted stays deleted.
  if (!review && !isRated) return;
  const text = review?.body.trim();
  // Any other text was written as a review.
  const isCopy = Boolean(text) && review?.body === existing?.comment;
  const isFirstCopy = !text && rating !== null && (isReworded || !existing?.rating);
  const changes = {
    ...(isRated && { score: rating }),
    ...((isCopy || isFirstCopy) && { body: comment ?? '' }),
    ...((isRated || isShareChanged) && { share_to_feed }),
  };
  if (!Object.keys(changes).length) return;
  const title = feedback.title || review?.title || 'Untitled';
  const poster_path = feedback.posterPath || review?.poster_path || null;
  await writeReview({ ...key, title, poster_path, ...changes }, { isCopy: true });
}

/** The title and poster for the journal: as given, else those of the library row. */
async function resolveActivityTitlePoster(userId: string, feedback: TitleFeedback) {
  const title = feedback.title?.trim();
  const posterPath = feedback.posterPath || null;
  if (title) return { title, poster_path: posterPath };
  const { data } = await supabase
    .from('watchlist')
    .select('title, poster_path')
    .eq('user_id', userId)
    .eq('tmdb_id', feedback.tmdbId)
    .eq('media_type', feedback.mediaType ?? 'tv')
    .limit(1);
  const row = data?.[0];
  return {
    title: row?.title?.trim() || 'Untitled',
    poster_path: posterPath ?? row?.poster_path ?? null,
  };
}

async function logRatedActivity(userId: string, feedback: EpisodeFeedback, rating: number) {
  const { seasonNumber: season, episodeNumber: episode, episodeName } = feedback;
  const isTitle = season === TITLE_FEEDBACK_SEASON && episode === TITLE_FEEDBACK_EPISODE;
  await logUserActivity({
    user_id: userId,
    type: 'rated',
    tmdb_id: feedback.tmdbId,
    media_type: feedback.mediaType,
    ...(await resolveActivityTitlePoster(userId, feedback)),
    meta: isTitle ? { rating } : { rating, season, episode, episode_name: episodeName ?? null },
  });
}

/** Changes the feedback on an episode, with its public comment, journal entry and signals. */
export async function saveEpisodeFeedback(
  feedback: EpisodeFeedback,
): Promise<Result<EpisodeActivityRow>> {
  const result = await toUserResult(ACTIVITY_TAG, async (userId) => {
    const existing = await readActivity(userId, feedback);
    const columns = toColumns(withEdits(feedbackOf(existing), feedback));
    if (feedback.mediaType === 'movie') await syncFilmReview(userId, feedback, columns, existing);
    const written = await writeRow(userId, feedback, columns, existing);
    const row = await repeatIfLost(() => syncPublicEpisodeComment(written));
    if (row.rating !== null && row.rating !== existing?.rating) {
      await logRatedActivity(userId, feedback, row.rating).catch(() => {});
    }
    return row;
  });
  if (result.success) requestBadgeEvaluation();
  return result;
}

/** Changes the feedback on a whole film or series. */
export function saveTitleFeedback(feedback: TitleFeedback): Promise<Result<EpisodeActivityRow>> {
  return saveEpisodeFeedback({
    ...feedback,
    mediaType: feedback.mediaType ?? 'movie',
    seasonNumber: TITLE_FEEDBACK_SEASON,
    episodeNumber: TITLE_FEEDBACK_EPISODE,
  });
}

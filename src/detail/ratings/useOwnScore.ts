import { type CommunityScore, fetchVondrelScore } from '@/catalog/communityScore';
import { getCurrentUserId } from '@/core/currentUser';
import type { MediaType } from '@/core/database';
import { useAction } from '@/core/useAction';
import { useLoad } from '@/core/useLoad';
import { showDialog } from '@/platform/dialog';

import { readOwnReview, saveOwnScore } from './ownScore';

type Title = {
  tmdbId: number;
  mediaType: MediaType;
  title?: string | null;
  posterPath?: string | null;
};

type Callbacks = { onScoreChange: (score: CommunityScore) => void; onClose: () => void };

/** Loads, edits and saves the user's own score of a title. */
export function useOwnScore({ title, ...ids }: Title, { onScoreChange, onClose }: Callbacks) {
  const own = useLoad(
    async () => {
      const userId = await getCurrentUserId();
      return userId ? { userId, ...(await readOwnReview(userId, ids)) } : null;
    },
    { key: [ids.tmdbId, ids.mediaType], tag: '[VondrelScore] load failed:' },
  );
  const review = own.data;
  const score = review?.score ?? null;

  const saving = useAction(
    async (...args: Parameters<typeof saveOwnScore>) => {
      const error = await saveOwnScore(...args);
      if (error !== null) throw new Error(error);
      onScoreChange(await fetchVondrelScore(ids.tmdbId, ids.mediaType));
    },
    {
      tag: '[VondrelScore] upsert failed:',
      onSuccess: () => onClose(),
      onError: () => showDialog('Error', 'Could not save your Vondrel Score.'),
    },
  );

  return {
    isLoading: own.isLoading,
    isSignedIn: Boolean(review),
    score,
    choose: (choice: number) => own.setData((shown) => shown && { ...shown, score: choice }),
    canSave: score !== null && !saving.isBusy,
    isSaving: saving.isBusy,
    save() {
      if (!review || score === null || !title) return;
      void saving.run(review.userId, { ...ids, title }, score, review.body);
    },
  };
}

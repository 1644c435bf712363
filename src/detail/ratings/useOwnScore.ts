import { clampVondrelScore } from '@/catalog/communityScore';
import { getCurrentUserId } from '@/core/account/currentUser';
import type { MediaType } from '@/core/backend/database';
import { useLoad } from '@/core/loading/useLoad';
import { useAction } from '@/core/writing/useAction';
import { readOwnScore, writeReview } from '@/feedback/ownReview';
import { showDialog } from '@/platform/dialog';

type Title = {
  tmdbId: number;
  mediaType: MediaType;
  title?: string | null;
  posterPath?: string | null;
};

/** Loads, edits and saves the user's own score of a title. */
export function useOwnScore({ tmdbId, mediaType, title, posterPath }: Title, onClose: () => void) {
  const own = useLoad(
    async () => {
      const userId = await getCurrentUserId();
      if (!userId) return null;
      const key = { user_id: userId, tmdb_id: tmdbId, media_type: mediaType };
      return { key, score: clampVondrelScore(await readOwnScore(key)) };
    },
    { key: [tmdbId, mediaType], tag: '[VondrelScore] load failed:' },
  );
  const score = own.data?.score ?? null;

  const saving = useAction(writeReview, {
    tag: '[VondrelScore] upsert failed:',
    onSuccess: () => onClose(),
    onError: () => showDialog('Error', 'Could not save your Vondrel Score.'),
  });

  return {
    isLoading: own.isLoading,
    error: own.error,
    reload: own.reload,
    isSignedIn: Boolean(own.data),
    score,
    choose: (choice: number) => own.setData((shown) => shown && { ...shown, score: choice }),
    canSave: score !== null && !saving.isBusy,
    isSaving: saving.isBusy,
    save() {
      if (!own.data || score === null || !title) return;
      void saving.run({ ...own.data.key, title, poster_path: posterPath || null, score });
    },
  };
}

import { type CommunityScore, fetchVondrelScore } from '@/catalog/communityScore';
import { getLocalUserId, requireUserId } from '@/core/currentUser';
import { useAction } from '@/core/useAction';
import { useLoad } from '@/core/useLoad';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { animateListChange } from '@/ui/motion';

import {
  deleteReview,
  fetchReviews,
  isWritten,
  type ReviewDraft,
  type ReviewedTitle,
  saveReview,
  type TitleReview,
  type TitleReviews,
} from './titleReviews';

type Listeners = {
  onReviewsCountChange?: (count: number) => void;
  onVondrelScoreChange?: (score: CommunityScore) => void;
};

const NO_REVIEWS: TitleReviews = { own: null, others: [], authors: {} };

function countWritten({ own, others }: TitleReviews): number {
  return others.length + (own && isWritten(own) ? 1 : 0);
}

function showError(text: 'saveError' | 'deleteError'): void {
  showDialog(translate('showDetail.alerts.errorTitle'), translate(`showDetail.reviews.${text}`));
}

/** The reviews of a title, with saving and deleting of the user's own. */
export function useReviews(title: ReviewedTitle, listeners: Listeners) {
  const { onReviewsCountChange, onVondrelScoreChange } = listeners;
  const user = useLoad(getLocalUserId);
  const reviews = useLoad(() => fetchReviews(title, user.data ?? null), {
    key: [title.tmdbId, title.mediaType],
    enabled: !user.isLoading,
    initial: NO_REVIEWS,
    tag: '[Reviews] fetch failed:',
    onLoad: (loaded) => onReviewsCountChange?.(countWritten(loaded)),
  });

  function showOwn(own: TitleReview | null) {
    const next = { ...reviews.data, own };
    animateListChange();
    reviews.setData(next);
    onReviewsCountChange?.(countWritten(next));
    if (onVondrelScoreChange) {
      void fetchVondrelScore(title.tmdbId, title.mediaType).then(onVondrelScoreChange);
    }
  }

  const save = useAction(
    async (draft: ReviewDraft) => showOwn(await saveReview(await requireUserId(), title, draft)),
    { tag: '[Reviews] upsert failed:', onError: () => showError('saveError') },
  );
  const remove = useAction(
    async (id: string) => {
      await deleteReview(id);
      showOwn(null);
    },
    { tag: '[Reviews] delete failed:', onError: () => showError('deleteError') },
  );

  return {
    ...reviews.data,
    isLoading: user.isLoading || reviews.isLoading,
    hasFailed: reviews.error !== null,
    reload: reviews.reload,
    isSignedIn: Boolean(user.data),
    writtenCount: countWritten(reviews.data),
    save,
    remove,
  };
}

/*
 * Supplies the review section with its data, its loading state and its actions. It first finds the
 * local user, then loads the reviews, and from then on follows review changes announced by the
 * app. Such changes and the composer's fresh read both end in `showOwn`, which replaces the user's
 * row and leaves the others alone.
 */
import { useEffect, useEffectEvent } from 'react';

import { getLocalUserId, requireUserId } from '@/core/account/currentUser';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';
import { HOUR_MS } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { deleteReview, onReviewChange, type ReviewChange } from '@/feedback/ownReview';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { animateListChange } from '@/ui/motion/motion';

import {
  fetchReviews,
  isWritten,
  readOwn,
  type ReviewDraft,
  type ReviewedTitle,
  saveReview,
  type TitleReview,
  type TitleReviews,
  withReviewChange,
} from './titleReviews';

/**
 * `hasFailed` compares with this very object to tell that nothing has been loaded, so it must stay
 * a single shared constant.
 */
const NO_REVIEWS: TitleReviews = { own: null, others: [], authors: {} };

/**
 * The others are already filtered, so just the own row needs the test: three others and a score
 * alone make 3.
 */
function countWritten({ own, others }: TitleReviews): number {
  return others.length + (own && isWritten(own) ? 1 : 0);
}

function showError(text: 'saveError' | 'deleteError'): void {
  showDialog(translate('showDetail.alerts.errorTitle'), translate(`showDetail.reviews.${text}`));
}

/** The reviews of a title, with saving and deleting of the user's own. */
export function useReviews(title: ReviewedTitle) {
  const user = useLoad(getLocalUserId);
  const userId = user.data ?? null;
  // Waits for the user lookup; an earlier read would run as signed out and return no own row.
  const reviews = useFocusLoad(() => fetchReviews(title, userId), {
    key: [title.tmdbId, title.mediaType],
    gate: { ttlMs: HOUR_MS },
    enabled: !user.isLoading,
    initial: NO_REVIEWS,
    tag: '[Reviews] fetch failed:',
  });
  const isLoading = user.isLoading || reviews.isLoading;
  // Later failures keep what is shown, and with it a review that is being written.
  const hasFailed = reviews.error !== null && reviews.data === NO_REVIEWS;

  function showOwn(own: TitleReview | null) {
    reviews.setData({ ...reviews.data, own });
  }

  // A score or a film's feedback can be saved while the reviews show.
  const followChange = useEffectEvent((change: ReviewChange) => {
    const own = withReviewChange(reviews.data.own, change, title, userId);
    // While loading, the read itself takes in changes. After a failure, setting data would replace
    // `NO_REVIEWS` and turn the error into a list that was never read.
    if (isLoading || hasFailed || own === reviews.data.own) return;
    animateListChange();
    showOwn(own);
  });
  // Subscribes once and returns the unsubscriber as cleanup. The effect event still sees the
  // current data and title, despite the empty dependencies.
  useEffect(() => onReviewChange((change) => followChange(change)), []);

  // Asks for the user id at the moment of saving, so a missing account fails inside the action and
  // shows the dialog.
  const save = useAction(
    async (draft: ReviewDraft) => saveReview(await requireUserId(), title, draft),
    { tag: '[Reviews] upsert failed:', onError: () => showError('saveError') },
  );
  const remove = useAction(deleteReview, {
    tag: '[Reviews] delete failed:',
    onError: () => showError('deleteError'),
  });

  // The count is undefined rather than 0 while loading or failed, because the number is not known
  // then.
  return {
    ...reviews.data,
    isLoading,
    hasFailed,
    reload: reviews.reload,
    isSignedIn: Boolean(userId),
    /** For the composer: the stored row may be newer than the list. */
    readOwn: async () => readOwn(title, await requireUserId()),
    showOwn,
    writtenCount: isLoading || hasFailed ? undefined : countWritten(reviews.data),
    save,
    remove,
  };
}

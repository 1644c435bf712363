import { useEffect, useState } from 'react';

import { type CommunityScore, fetchVondrelScore } from '@/catalog/communityScore';
import { getCurrentUserId } from '@/core/currentUser';
import { logWarning } from '@/core/log';
import { addAuthors, type Authors } from '@/episodes/authors';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { animateListChange } from '@/ui/motion';

import {
  deleteReview,
  fetchReviews,
  isWritten,
  type ReviewedTitle,
  saveReview,
  type TitleReview,
} from './titleReviews';

type Reports = {
  onReviewsCountChange?: (count: number) => void;
  onVondrelScoreChange?: (score: CommunityScore) => void;
};

/** The reviews of a title and what the member does to their own. The caller has a key for each title. */
export function useReviews(title: ReviewedTitle, reports: Reports) {
  const [userId, setUserId] = useState<string | null>(null);
  const [reviews, setReviews] = useState<TitleReview[]>([]);
  const [authors, setAuthors] = useState<Authors>({});
  const [isLoading, setLoading] = useState(true);
  const own = reviews.find((review) => review.user_id === userId);

  function show(next: TitleReview[]) {
    setReviews(next);
    reports.onReviewsCountChange?.(next.filter(isWritten).length);
  }

  function refreshCommunityScore() {
    const report = reports.onVondrelScoreChange;
    if (report) void fetchVondrelScore(title.tmdbId, title.mediaType).then(report);
  }

  useEffect(() => {
    let isWanted = true;
    async function load() {
      const [id, found] = await Promise.all([
        getCurrentUserId().catch(() => null),
        fetchReviews(title).catch((error) => {
          logWarning('[Reviews] fetch failed:', error);
          return null;
        }),
      ]);
      const writers = (found ?? []).map((review) => review.user_id);
      const known = await addAuthors({}, id ? [id, ...writers] : writers, '[Reviews]');
      if (!isWanted) return;
      setUserId(id);
      setAuthors(known);
      if (found) show(found);
      setLoading(false);
    }
    void load();
    return () => {
      isWanted = false;
    };
    // Once: another title gets a section of its own.
    // eslint-disable-next-line react-hooks/exhaustive-deps
  }, []);

  /** Resolves with whether the review is stored; a failure is said. */
  async function save(review: Pick<TitleReview, 'body' | 'score'>): Promise<boolean> {
    if (!userId) return false;
    try {
      const saved = await saveReview(userId, title, review);
      animateListChange();
      show([saved, ...reviews.filter((other) => other.user_id !== userId)]);
      refreshCommunityScore();
      return true;
    } catch (error) {
      logWarning('[Reviews] upsert failed:', error);
      showDialog(
        translate('showDetail.alerts.errorTitle'),
        translate('showDetail.reviews.saveError'),
      );
      return false;
    }
  }

  async function remove(): Promise<void> {
    if (!own) return;
    try {
      await deleteReview(own.id);
      animateListChange();
      show(reviews.filter((review) => review.id !== own.id));
      refreshCommunityScore();
    } catch {
      showDialog(
        translate('showDetail.alerts.errorTitle'),
        translate('showDetail.reviews.deleteError'),
      );
    }
  }

  const written = reviews.filter(isWritten);
  return {
    isLoading,
    isSignedIn: userId !== null,
    own,
    others: written.filter((review) => review.user_id !== userId),
    writtenCount: written.length,
    authors,
    save,
    remove,
  };
}

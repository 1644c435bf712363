import { useEffect, useState } from 'react';

import { type CommunityScore, fetchVondrelScore } from '@/catalog/communityScore';
import { getCurrentUserId } from '@/core/currentUser';
import type { MediaType } from '@/core/database';
import { logWarning } from '@/core/log';
import { showDialog } from '@/platform/dialog';

import { type OwnReview, readOwnReview, saveOwnScore } from './ownScore';

type Title = {
  tmdbId: number | null | undefined;
  mediaType: MediaType | null | undefined;
  title?: string | null;
  posterPath?: string | null;
};

type Callbacks = { onScoreChange: (score: CommunityScore) => void; onClose: () => void };

const UNKNOWN: OwnReview = { score: null, body: null };

/** The member's own score of a title, from the opening of the sheet to the save. */
export function useOwnScore(title: Title, { onScoreChange, onClose }: Callbacks) {
  const { tmdbId, mediaType } = title;
  const [userId, setUserId] = useState<string | null>(null);
  const [isLoading, setLoading] = useState(true);
  const [review, setReview] = useState(UNKNOWN);
  const [isSaving, setSaving] = useState(false);

  useEffect(() => {
    let isCurrent = true;
    void (async () => {
      const user = await getCurrentUserId().catch(() => null);
      const stored =
        user && tmdbId && mediaType && (await readOwnReview(user, { tmdbId, mediaType }));
      if (!isCurrent) return;
      setUserId(user);
      if (stored) setReview(stored);
      setLoading(false);
    })();
    return () => {
      isCurrent = false;
    };
  }, [tmdbId, mediaType]);

  const { score } = review;
  const canSave = score !== null && userId !== null && !isSaving;

  async function save() {
    const { title: name, posterPath } = title;
    if (!canSave || !tmdbId || !mediaType || !name) return;
    setSaving(true);
    const scored = { tmdbId, mediaType, title: name, posterPath };
    const failure = await saveOwnScore(userId, scored, score, review.body);
    if (failure !== null) {
      setSaving(false);
      showDialog('Error', 'Could not save your Vondrel Score.');
      logWarning('[VondrelScore] upsert failed:', failure);
      return;
    }
    onScoreChange(await fetchVondrelScore(tmdbId, mediaType));
    setSaving(false);
    onClose();
  }

  return {
    isLoading,
    isSignedIn: userId !== null,
    score,
    choose: (choice: number) => setReview({ ...review, score: choice }),
    canSave,
    isSaving,
    save,
  };
}

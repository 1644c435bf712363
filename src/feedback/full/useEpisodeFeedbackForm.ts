/*
 * Holds the user's changes to the feedback and saves them. The changes are laid over the stored
 * row on each render, so a row that arrives late fills the untouched fields without undoing a tap.
 * A save passes on just the changes; success closes the sheet, and failure shows a dialog and
 * leaves the changes in place for another try.
 */
import { useState } from 'react';

import { useAction } from '@/core/writing/useAction';
import type { EpisodeActivityRow } from '@/feedback/episodeActivity';
import {
  COMMENT_MAX_LENGTH,
  type FeedbackEdits,
  feedbackOf,
  withEdits,
} from '@/feedback/saveFeedback';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { mediumImpact } from '@/platform/haptics';

type Options = {
  initialActivity: EpisodeActivityRow | null | undefined;
  onSave: (edits: FeedbackEdits) => Promise<{ success: boolean; error?: string | null }>;
  onClose: () => void;
};

/** Values and actions of the full feedback sheet. */
export function useEpisodeFeedbackForm({ initialActivity, onSave, onClose }: Options) {
  const { t } = useTranslation();
  // Kept apart from the stored row, which may arrive after the first tap.
  const [edits, setEdits] = useState<FeedbackEdits | null>(null);
  const values = withEdits(feedbackOf(initialActivity), edits ?? {});
  // The merge is shallow: a new `emotions` object replaces the earlier one whole, so
  // `toggleEmotion` has to pass on the earlier toggles too.
  const change = (part: FeedbackEdits) => setEdits((earlier) => ({ ...earlier, ...part }));

  const saveAction = useAction(
    async () => {
      mediumImpact();
      // With no row and no edits there is nothing to store, but returning normally still counts as
      // success, so the sheet closes. With a row, `onSave` runs even for empty edits.
      if (!edits && !initialActivity) return;
      const result = await onSave(edits ?? {});
      // A refusal comes back as a result, not as an exception. Throwing it leads to `onError`,
      // where an empty message gives way to the general text.
      if (!result.success) throw new Error(result.error ?? '');
    },
    {
      tag: '[EpisodeFeedback] save',
      onSuccess: () => onClose(),
      onError: (message) =>
        showDialog(
          t('episodeFeedback.errors.saveTitle'),
          message || t('episodeFeedback.errors.saveMessage'),
        ),
    },
  );

  return {
    values,
    saving: saveAction.isBusy,
    save: () => saveAction.run(),
    setRating: (rating: number | null) => change({ rating }),
    /** Selects a character, or clears the selected one. */
    toggleCharacter({ id, name }: { id: number | null; name: string }) {
      // Id and name are compared together, since an unlisted character and no choice at all both
      // have a null id and differ only in the name.
      const isChosen = values.favoriteCharacterId === id && values.favoriteCharacterName === name;
      change({
        favoriteCharacterId: isChosen ? null : id,
        favoriteCharacterName: isChosen ? null : name,
      });
    },
    toggleEmotion(key: string) {
      // Removed first, so that the keys stay in the order of the taps.
      const others = { ...edits?.emotions };
      // Assigning to an existing key would keep its old place in the object; deleting it first
      // moves it to the end.
      delete others[key];
      // Stores false for a deselected emotion instead of dropping the key, because a missing key
      // would let the stored emotion show again.
      change({ emotions: { ...others, [key]: !values.emotions.includes(key) } });
    },
    setComment: (comment: string) => change({ comment: comment.slice(0, COMMENT_MAX_LENGTH) }),
    setContainsSpoilers: (containsSpoilers: boolean) => change({ containsSpoilers }),
    setShareToFeed: (shareToFeed: boolean) => change({ shareToFeed }),
  };
}

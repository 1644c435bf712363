import { useState } from 'react';

import { captureUser } from '@/core/account/userChange';
import { unwrap } from '@/core/backend/result';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { mediumImpact } from '@/platform/haptics';
import {
  type EpisodeActivityRow,
  type EpisodeTarget,
  getEpisodeActivity,
} from '@/tracking/activity/episodeActivity';
import { COMMENT_MAX_LENGTH, type FeedbackValues } from '@/tracking/activity/saveFeedback';

/** The fields of the full sheet. */
export type FeedbackForm = Required<FeedbackValues> & { emotions: string[]; comment: string };

/** The fields that the user has touched; emotions one by one, as chosen or not. */
type Edits = Partial<Omit<FeedbackForm, 'emotions'>> & { emotions?: Record<string, boolean> };

type Options = {
  target: EpisodeTarget;
  initialActivity: EpisodeActivityRow | null | undefined;
  onSave: (values: FeedbackForm) => Promise<{ success: boolean; error?: string | null }>;
  onClose: () => void;
};

function formOf(activity: Options['initialActivity']): FeedbackForm {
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

function withEdits(stored: FeedbackForm, { emotions = {}, ...fields }: Edits): FeedbackForm {
  const offered = new Set([...stored.emotions, ...Object.keys(emotions)]);
  return { ...stored, ...fields, emotions: [...offered].filter((key) => emotions[key] !== false) };
}

/** Values and actions of the full feedback sheet. */
export function useEpisodeFeedbackForm({ target, initialActivity, onSave, onClose }: Options) {
  const { t } = useTranslation();
  // Kept apart from the stored row, which may arrive after the first tap.
  const [edits, setEdits] = useState<Edits | null>(null);
  const values = withEdits(formOf(initialActivity), edits ?? {});
  const change = (part: Edits) => setEdits((earlier) => ({ ...earlier, ...part }));

  const saveAction = useAction(
    async () => {
      mediumImpact();
      if (!edits && !initialActivity) return;
      const isSameUser = captureUser();
      // A save replaces the whole row, and no row at hand may mean that it has not loaded.
      const stored = initialActivity ?? unwrap(await getEpisodeActivity(target));
      if (!isSameUser()) return;
      const result = await onSave(withEdits(formOf(stored), edits ?? {}));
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
      const isChosen = values.favoriteCharacterId === id && values.favoriteCharacterName === name;
      change({
        favoriteCharacterId: isChosen ? null : id,
        favoriteCharacterName: isChosen ? null : name,
      });
    },
    toggleEmotion(key: string) {
      // Removed first, so that the keys stay in the order of the taps.
      const others = { ...edits?.emotions };
      delete others[key];
      change({ emotions: { ...others, [key]: !values.emotions.includes(key) } });
    },
    setComment: (comment: string) => change({ comment: comment.slice(0, COMMENT_MAX_LENGTH) }),
    setContainsSpoilers: (containsSpoilers: boolean) => change({ containsSpoilers }),
    setShareToFeed: (shareToFeed: boolean) => change({ shareToFeed }),
  };
}

import { useState } from 'react';

import { errorMessage } from '@/core/errorMessage';
import { logWarning } from '@/core/log';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { mediumImpact } from '@/platform/haptics';
import type { EpisodeActivityRow } from '@/tracking/activity/episodeActivity';
import { COMMENT_MAX_LENGTH, type FeedbackValues } from '@/tracking/activity/saveFeedback';

/** All that the full sheet asks for. */
export type FeedbackForm = Required<FeedbackValues> & { emotions: string[]; comment: string };

type Options = {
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

/** Values and actions of the full feedback sheet. */
export function useEpisodeFeedbackForm({ initialActivity, onSave, onClose }: Options) {
  const { t } = useTranslation();
  const [saving, setSaving] = useState(false);
  // Null until the member changes something. Until then a stored row may still come in and fill the
  // form; a save replaces all of it, so a blank form would wipe what is stored.
  const [changed, setChanged] = useState<FeedbackForm | null>(null);
  const values = changed ?? formOf(initialActivity);

  const change = (part: Partial<FeedbackForm>) =>
    setChanged((held) => ({ ...(held ?? formOf(initialActivity)), ...part }));

  const tellFailure = (message: string | null | undefined) =>
    showDialog(
      t('episodeFeedback.errors.saveTitle'),
      message || t('episodeFeedback.errors.saveMessage'),
    );

  async function save() {
    if (saving) return;
    mediumImpact();
    if (!changed && !initialActivity) {
      // Nothing was said, and a row that is still loading must stand.
      onClose();
      return;
    }
    setSaving(true);
    try {
      const result = await onSave(values);
      if (result.success) onClose();
      else tellFailure(result.error);
    } catch (error) {
      logWarning('[EpisodeFeedback] save', error);
      tellFailure(errorMessage(error));
    } finally {
      setSaving(false);
    }
  }

  return {
    values,
    saving,
    save,
    setRating: (rating: number | null) => change({ rating }),
    /** Chooses a character; the chosen one is taken back. */
    toggleCharacter({ id, name }: { id: number | null; name: string }) {
      const isChosen = values.favoriteCharacterId === id && values.favoriteCharacterName === name;
      change({
        favoriteCharacterId: isChosen ? null : id,
        favoriteCharacterName: isChosen ? null : name,
      });
    },
    toggleEmotion: (key: string) =>
      change({
        emotions: values.emotions.includes(key)
          ? values.emotions.filter((other) => other !== key)
          : [...values.emotions, key],
      }),
    setComment: (comment: string) => change({ comment: comment.slice(0, COMMENT_MAX_LENGTH) }),
    setContainsSpoilers: (containsSpoilers: boolean) => change({ containsSpoilers }),
    setShareToFeed: (shareToFeed: boolean) => change({ shareToFeed }),
  };
}

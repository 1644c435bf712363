import { useState } from 'react';

import { captureUser } from '@/core/account/userChange';
import { unwrap } from '@/core/backend/result';
import { useAction } from '@/core/writing/useAction';
import type { QuickEmotionKey } from '@/feedback/emotions';
import { setQuickFeedbackPromptEnabled } from '@/feedback/promptFlags';
import { saveEpisodeFeedback, saveTitleFeedback } from '@/feedback/saveFeedback';
import { mediumImpact } from '@/platform/haptics';

import type { QuickFeedbackItem } from './items';

export const QUICK_FEEDBACK_THOUGHT_MAX = 150;

type Options = { item: QuickFeedbackItem; onSaved?: () => void; onClose: () => void };

/** Values and actions of the quick prompt. */
export function useQuickFeedbackForm({ item, onSaved, onClose }: Options) {
  const [rating, setRating] = useState<number | null>(null);
  const [emotions, setEmotions] = useState<QuickEmotionKey[]>([]);
  const [thought, setThought] = useState('');
  const [share, setShare] = useState(true);
  const [dontShowAgain, setDontShowAgain] = useState(false);

  function persist() {
    const { tmdbId, mediaType, title, posterPath, episodeName, seasonNumber, episodeNumber } = item;
    const comment = thought.trim();
    const feedback = {
      tmdbId,
      mediaType,
      title,
      posterPath,
      // The prompt starts blank over feedback that may exist, so a blank field means no change.
      emotions: Object.fromEntries(emotions.map((key) => [key, true])),
      ...(rating !== null && { rating }),
      ...(comment && { comment }),
      ...(!share && { shareToFeed: false }),
    };
    const isTitle = mediaType === 'movie' || (!seasonNumber && !episodeNumber);
    return isTitle
      ? saveTitleFeedback(feedback)
      : saveEpisodeFeedback({ ...feedback, seasonNumber, episodeNumber, episodeName });
  }

  const saveAction = useAction(
    async () => {
      mediumImpact();
      const isSameUser = captureUser();
      unwrap(await persist());
      if (dontShowAgain && isSameUser()) await setQuickFeedbackPromptEnabled(false);
    },
    {
      tag: '[QuickFeedback] save',
      onSuccess() {
        onSaved?.();
        onClose();
      },
    },
  );

  return {
    rating,
    setRating,
    emotions,
    toggleEmotion: (key: QuickEmotionKey) =>
      setEmotions((current) =>
        current.includes(key) ? current.filter((other) => other !== key) : [...current, key],
      ),
    thought,
    setThought: (text: string) => setThought(text.slice(0, QUICK_FEEDBACK_THOUGHT_MAX)),
    share,
    setShare,
    dontShowAgain,
    setDontShowAgain,
    saving: saveAction.isBusy,
    save: () => saveAction.run(),
    close() {
      if (dontShowAgain) void setQuickFeedbackPromptEnabled(false);
      onClose();
    },
  };
}

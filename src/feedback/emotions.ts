import type { Translate } from '@/i18n/textKeys';

/** How an episode felt; the keys are what feedback and feed posts store. */
export const EPISODE_EMOTIONS = [
  { key: 'loved_it', emoji: '\u{1F60D}', label: 'Loved it' },
  { key: 'intense', emoji: '\u{1F525}', label: 'Intense' },
  { key: 'emotional', emoji: '\u{1F62D}', label: 'Emotional' },
  { key: 'funny', emoji: '\u{1F602}', label: 'Funny' },
  { key: 'unexpected', emoji: '\u{1F92F}', label: 'Unexpected' },
  { key: 'heartwarming', emoji: '\u{2764}\u{FE0F}', label: 'Heartwarming' },
  { key: 'shocking', emoji: '\u{1F631}', label: 'Shocking' },
  { key: 'brilliant', emoji: '\u{1F44F}', label: 'Brilliant' },
] as const;

type EmotionKey = (typeof EPISODE_EMOTIONS)[number]['key'];
export type QuickEmotionKey = Exclude<EmotionKey, 'heartwarming'>;

type Emotion<Key> = { key: Key; emoji: string; label: string };

/** The quick prompt offers all but one. */
const QUICK_FEEDBACK_EMOTIONS: readonly Emotion<QuickEmotionKey>[] = EPISODE_EMOTIONS.filter(
  (emotion) => emotion.key !== 'heartwarming',
);

export function localizedEpisodeEmotions(t: Translate): Emotion<EmotionKey>[] {
  return EPISODE_EMOTIONS.map((emotion) => ({
    ...emotion,
    label: t(`episodeFeedback.emotions.${emotion.key}`),
  }));
}

export function localizedQuickFeedbackEmotions(t: Translate): Emotion<QuickEmotionKey>[] {
  return QUICK_FEEDBACK_EMOTIONS.map((emotion) => ({
    ...emotion,
    label: t(`quickFeedback.emotions.${emotion.key}`),
  }));
}

type Score = 1 | 2 | 3 | 4 | 5 | 6 | 7 | 8 | 9 | 10;

/** The label of a rating from 1 to 10. */
export function localizedRatingLabel(t: Translate, rating: number): string {
  return t(`episodeFeedback.ratingLabels.${rating as Score}`);
}

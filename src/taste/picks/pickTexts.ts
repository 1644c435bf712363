import type { Translate } from '@/i18n/textKeys';
import { localizedMoodById } from '@/taste/vocabulary';

import type { RecommendationItem, RecommendationSet } from './recommendations';

const MAX_REASONS = 3;

/** A film's length, such as "1h 35m", in both languages. */
export function runtimeLabel({ mediaType, runtime }: RecommendationItem): string | null {
  if (mediaType !== 'movie' || runtime <= 0) return null;
  const hours = Math.floor(runtime / 60);
  return hours ? `${hours}h ${runtime % 60}m` : `${runtime}m`;
}

export function localizedModeCopy(t: Translate, { mode, mood: moodId }: RecommendationSet) {
  const mood = localizedMoodById(t, moodId)?.label;
  return {
    title: mood
      ? t(`taste.picks.mode.${mode}TitleMood`, { mood })
      : t(`taste.picks.mode.${mode}Title`),
    sub: t(`taste.picks.mode.${mode}Sub`),
  };
}

/** Why a title was picked, the strongest reason first. */
export function localizedReasons(
  t: Translate,
  item: RecommendationItem,
  set: RecommendationSet,
): string[] {
  if (item.source === 'ai') return item.aiWhy ? [item.aiWhy] : [];
  const { personName, genreHits, crowdScore, crowdVotes, completions, starters, trackers } = item;
  const reasons: string[] = [];
  if (personName) reasons.push(t('taste.picks.reason.person', { name: personName }));
  if (set.mode === 'signals' && genreHits > 0 && item.genres) {
    reasons.push(t('taste.picks.reason.genres', { count: genreHits }));
  }
  if (crowdScore !== null && crowdVotes >= 2) {
    const score = (Math.round(crowdScore * 10) / 10).toFixed(1);
    reasons.push(t('taste.picks.reason.score', { score, count: crowdVotes }));
  }
  if ((item.finishPct ?? 0) >= 70 && starters > 0) {
    reasons.push(t('taste.picks.reason.finished', { completions, starters }));
  }
  if (reasons.length < 2 && trackers >= 3)
    reasons.push(t('taste.picks.reason.trackers', { count: trackers }));
  return reasons.slice(0, MAX_REASONS);
}

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';
import { useAction } from '@/core/writing/useAction';
import { canSeeTaste, readAiAccessState } from '@/taste/aiAccess';
import { fetchMoodState, previousWasYesterday, setMood } from '@/taste/mood';
import type { MoodId } from '@/taste/vocabulary';
import { loadExistingSelection } from '@/taste/wizard/savedSelection';

import {
  fetchAiPicks,
  fetchRecommendations,
  mergeAiPicks,
  type RecommendationSet,
} from './recommendations';

type Visit = {
  phase: 'gate' | 'mood' | 'picks';
  chosenMood: MoodId | null;
  yesterdayMood: MoodId | null;
  /** Numbered, so that each set gets the AI picks that were requested for it. */
  crowd: { number: number; mood: MoodId; set: RecommendationSet } | null;
};

/** Null without access. */
async function openVisit(): Promise<Visit | null> {
  const [access, { completed }, moodState] = await Promise.all([
    readAiAccessState(),
    loadExistingSelection(),
    fetchMoodState(),
  ]);
  if (!canSeeTaste(access)) return null;
  const { today, previous } = moodState;
  return {
    phase: today ? 'picks' : completed ? 'mood' : 'gate',
    chosenMood: today,
    yesterdayMood: previousWasYesterday(moodState) ? previous : null,
    crowd: today && { number: 0, mood: today, set: await fetchRecommendations(today) },
  };
}

async function saveMoodAndFetch(mood: MoodId): Promise<RecommendationSet> {
  const { error } = await setMood(mood);
  if (error) throw new Error(error);
  return fetchRecommendations(mood);
}

export function useWhatToWatch(onDenied: () => void) {
  const {
    data: visit,
    error,
    reload,
    setData,
  } = useFocusLoad(openVisit, {
    gate: {},
    tag: '[WhatToWatch] load failed:',
    onLoad: (opened) => opened || onDenied(),
  });
  const update = (patch: Partial<Visit>) => setData((shown) => shown && { ...shown, ...patch });
  const crowd = visit?.crowd;

  const ai = useLoad(() => crowd && fetchAiPicks(crowd.mood, null), {
    key: crowd && [crowd.number, crowd.mood],
    enabled: !!crowd,
  });

  const choice = useAction(saveMoodAndFetch, {
    tag: '[WhatToWatch] saving the mood failed:',
    // No rollback: a mood that could not be saved stays highlighted.
    optimistic: (mood) => update({ chosenMood: mood }),
    onSuccess: (set, mood) =>
      update({ phase: 'picks', crowd: { number: (crowd?.number ?? 0) + 1, mood, set } }),
  });

  return {
    visit,
    error,
    reload,
    picks: crowd && (ai.data ? mergeAiPicks(crowd.set, ai.data) : crowd.set),
    aiPending: ai.isLoading,
    choice,
    askMood: () => update({ phase: 'mood' }),
  };
}

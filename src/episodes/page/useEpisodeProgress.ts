import { useNavigation } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';

import { captureUser } from '@/core/account/userChange';
import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useAction } from '@/core/writing/useAction';
import {
  getEpisodeActivity,
  markEpisodeUnwatched,
  markEpisodeWatched,
} from '@/feedback/episodeActivity';
import { expectQuickFeedback } from '@/feedback/quick/openState';
import { type FeedbackEdits, saveEpisodeFeedback } from '@/feedback/saveFeedback';
import { useFeedbackPrompt } from '@/feedback/useFeedbackPrompt';
import { useTranslation } from '@/i18n/useTranslation';
import { showDialog } from '@/platform/dialog';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import {
  resolveWatchedAt,
  type WatchDateChoice,
  type WatchDateMode,
} from '@/tracking/watchLog/watchDates';

import { type EpisodeDetailParams, episodeTarget } from './episodeParams';
import {
  persistWatchlistProgress,
  readEpisodeProgress,
  routeProgress,
  withLibraryChange,
} from './episodeProgress';

/** From a stored mark to the rating sheet. */
const PROMPT_DELAY_MS = 400;

/** Whether the episode is watched and rated, the writes that change it, and the state of both sheets. */
export function useEpisodeProgress(params: EpisodeDetailParams, hasAired: boolean) {
  const { item, episode } = params;
  const target = episodeTarget(params);
  const { t } = useTranslation();
  const navigation = useNavigation();
  const progress = useFocusLoad(() => readEpisodeProgress(params), {
    initial: routeProgress(params),
    tag: '[Episode] progress read failed:',
  });
  useLibraryChanges((change) =>
    progress.setData((shown) => withLibraryChange(shown, params, change)),
  );
  const activity = useFocusLoad(async () => unwrap(await getEpisodeActivity(target)), {
    initial: null,
    tag: '[Episode] feedback read failed:',
  });
  const prompt = useFeedbackPrompt();

  /** Shown over the loaded state while it is being written. */
  const [pending, setPending] = useState<boolean | null>(null);
  const [isAskingDate, setAskingDate] = useState(false);
  const [isRating, setRating] = useState(false);
  const promptTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(promptTimer.current), []);
  const watched = pending ?? progress.data.isWatched;

  // The row comes first, so that no activity or log entry stands without its tick.
  async function write(isWatched: boolean, answer?: WatchDateChoice) {
    const isSameUser = captureUser();
    const stored = await persistWatchlistProgress(params, { ...progress.data, isWatched }, answer);
    if (!isSameUser()) return;
    progress.setData(stored);
    const watchedAt = resolveWatchedAt(answer?.mode, { ...answer, airDate: episode.air_date });
    const result = await (isWatched
      ? markEpisodeWatched({ ...target, watchedAt })
      : markEpisodeUnwatched(target));
    if (result.success) activity.setData(result.data);
  }

  const mark = useAction(write, {
    tag: '[Episode] progress write failed:',
    optimistic(isWatched) {
      clearTimeout(promptTimer.current);
      setPending(isWatched);
      // Or a reward of this mark would flash up before the rating sheet.
      if (isWatched && prompt.isEnabled) expectQuickFeedback();
    },
    onSuccess(_, isWatched) {
      setPending(null);
      if (!isWatched || !prompt.isEnabled) return;
      // After a slow write the user may be on another page.
      const open = () => navigation.isFocused() && setRating(true);
      promptTimer.current = setTimeout(open, PROMPT_DELAY_MS);
    },
    onError() {
      void progress.reload();
      setPending(null);
      showDialog(t('showDetail.alerts.errorTitle'), t('showDetail.alerts.save'));
    },
  });

  return {
    watched,
    busy: mark.isBusy,
    activity: activity.data,
    promptEnabled: prompt.isEnabled,
    isAskingDate,
    isRating,
    setRating,
    handleMarkWatched() {
      if (!mark.isBusy && !watched && hasAired) setAskingDate(true);
    },
    cancelDate: () => setAskingDate(false),
    answerDate(mode: WatchDateMode, extra?: { otherDate: Date }) {
      setAskingDate(false);
      // The exact air time may have arrived while the question was open.
      if (hasAired) void mark.run(true, { mode, otherDate: extra?.otherDate ?? null });
    },
    handleMarkUnwatched() {
      if (watched) void mark.run(false);
    },
    handleToggleFeedbackPrompt: prompt.toggle,
    async handleSaveFeedback(edits: FeedbackEdits) {
      const result = await saveEpisodeFeedback({
        ...target,
        title: item.title ?? null,
        posterPath: item.poster_path ?? null,
        episodeName: episode.name ?? null,
        ...edits,
      });
      if (result.success) activity.setData(result.data);
      return result;
    },
  };
}

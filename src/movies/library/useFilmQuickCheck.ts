import { useFocusEffect } from '@react-navigation/native';
import { type ComponentProps, useCallback, useDeferredValue, useRef, useState } from 'react';

import { captureUser } from '@/core/account/userChange';
import { deferAndroidTickWork, scheduleAfterUi } from '@/core/async/deferredWork';
import { useStableHandler } from '@/core/hooks/useStableHandler';
import { useAction } from '@/core/writing/useAction';
import { quickFeedbackFromMovieTick } from '@/feedback/quick/items';
import { expectQuickFeedback } from '@/feedback/quick/openState';
import { useQuickFeedback } from '@/feedback/quick/QuickFeedbackProvider';
import { isRowGone } from '@/tracking/progressWrites';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';
import type { WatchDateSheet } from '@/tracking/watchLog/WatchDateSheet';

import type { LibraryMovieRow } from './filmQueries';
import { markFilmWatched } from './filmTick';
import type { Departure, Departures } from './useDepartures';
import type { FilmLibrary } from './useFilmLibrary';

const PROMPT_DELAY_MS = 350;

/** The tick of a film: asks when, writes and logs, prompts for feedback, then lets the card go. */
export function useFilmQuickCheck(library: FilmLibrary, departures: Departures) {
  const { openQuickFeedback } = useQuickFeedback();
  // The row stays while the sheet slides away.
  const [question, setQuestion] = useState<{ row: LibraryMovieRow; isOpen: boolean }>();
  /** Lets the ticked film leave; set while it waits for the feedback prompt. */
  const release = useRef<() => void>(null);

  function prompt(departure: Departure) {
    const isSameUser = captureUser();
    const onClosed = () => {
      if (release.current !== onClosed) return;
      release.current = null;
      departures.leave(departure);
    };
    release.current = onClosed;
    const item = quickFeedbackFromMovieTick(departure.row);
    expectQuickFeedback();
    scheduleAfterUi(() => isSameUser() && openQuickFeedback(item, { onClosed }), {
      androidDelayMs: PROMPT_DELAY_MS,
    });
  }
  // A link or a notification can take the prompt away without its reporting so.
  useFocusEffect(useCallback(() => release.current?.(), []));

  const tick = useAction(
    (row: LibraryMovieRow, when: WatchDateChoice) => markFilmWatched(row.id, when),
    {
      tag: '[Movies] quick check failed:',
      optimistic: (row) => library.hold(row.id),
      onSuccess: (undo, row) => prompt(departures.begin(row, 'watched', undo)),
      onError: (_, error) => isRowGone(error) && library.refresh(),
    },
  );

  function quickCheck(row: LibraryMovieRow) {
    if (tick.isBusy || release.current || departures.leavingIds.length) return;
    deferAndroidTickWork(() =>
      setQuestion((open) => (open?.isOpen ? open : { row, isOpen: true })),
    );
  }

  const close = () => setQuestion(question && { ...question, isOpen: false });
  const dateSheet: ComponentProps<typeof WatchDateSheet> = {
    visible: question?.isOpen ?? false,
    title: question?.row.title,
    onCancel: close,
    onSelect: (mode, extra) => {
      close();
      if (!question?.isOpen) return;
      void tick.run(question.row, { mode, otherDate: extra?.otherDate ?? null });
    },
  };
  return {
    quickCheck: useStableHandler(quickCheck),
    // The list follows a moment later, so that the sheet closes at once.
    checkingId: useDeferredValue(tick.isBusy ? question?.row.id : undefined),
    dateSheet,
  };
}

import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';

import { getEpoch } from '@/core/loading/epochs';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { animateListChange, DURATION } from '@/ui/motion/motion';
import type { ShowToast } from '@/ui/states/useToast';

import type { LibraryMovieRow } from './filmQueries';
import type { UndoTick } from './filmTick';
import type { FilmLibrary } from './useFilmLibrary';

/** A film that was ticked or deleted, and where it stood. Made right after the write. */
export type Departure = {
  row: LibraryMovieRow;
  reason: 'watched' | 'removed';
  undo: UndoTick | null;
  index: number;
  libraryLoadKey: string;
  epoch: number;
};

function putBack(library: FilmLibrary, departure: Departure, row: LibraryMovieRow) {
  library.endHold(row.id);
  library.countInHero(row, 1);
  if (library.libraryLoadKey !== departure.libraryLoadKey) return void library.pages.refresh();
  animateListChange();
  library.pages.setItems((rows) => {
    const others = rows.filter(({ id }) => id !== row.id);
    others.splice(Math.max(0, departure.index), 0, row);
    return others;
  });
}

/**
 * Takes films off the list: card animation, figures, toast and undo. The timer is the screen's, not
 * the card's, because a reload may drop the card before its animation ends.
 */
export function useDepartures(library: FilmLibrary, showToast: ShowToast) {
  const { t } = useTranslation();
  const [leaving, setLeaving] = useState<Departure[]>([]);
  // The list may have changed its segment or filter by the time a write has ended.
  const latest = useRef(library);
  useLayoutEffect(() => {
    latest.current = library;
  });

  const undoQuickCheck = useAction((_: Departure, undo: UndoTick) => undo(), {
    tag: '[Movies] undo failed:',
    keyOf: ({ row }) => row.id,
    optimistic: ({ row }) => library.hold(row.id),
    onSuccess: (progress, departure) =>
      putBack(latest.current, departure, { ...departure.row, ...progress }),
  });

  function handleRemoved(departure: Departure) {
    const { row, reason, undo } = departure;
    const shown = latest.current;
    shown.endHold(row.id);
    if (reason === 'removed' || shown.isWatchlist) {
      animateListChange();
      shown.pages.setItems((rows) => rows.filter(({ id }) => id !== row.id));
    }
    shown.countInHero(row, -1, departure.epoch);
    const title = row.title || t('moviesLibrary.movieFallback');
    const text = reason === 'removed' ? 'removedFromLibrary' : 'movedToWatched';
    const action = undo && {
      actionLabel: t('moviesLibrary.undo'),
      onAction: () => undoQuickCheck.run(departure, undo),
    };
    showToast(t(`moviesLibrary.toast.${text}`, { title }), action ?? undefined);
  }

  const finishLeaving = useEffectEvent(() => {
    leaving.forEach(handleRemoved);
    setLeaving((current) => current.filter((departure) => !leaving.includes(departure)));
  });
  useEffect(() => {
    if (!leaving.length) return;
    const timer = setTimeout(() => finishLeaving(), DURATION.base);
    return () => clearTimeout(timer);
  }, [leaving]);

  return {
    leavingIds: leaving.map(({ row }) => row.id),
    begin(row: LibraryMovieRow, reason: Departure['reason'], undo: UndoTick | null = null) {
      const { pages, libraryLoadKey } = library;
      const index = pages.items.findIndex(({ id }) => id === row.id);
      return { row, reason, undo, index, libraryLoadKey, epoch: getEpoch('watchlist') };
    },
    /** Plays the card's animation, then ends the departure. */
    leave: (departure: Departure) => setLeaving((current) => [...current, departure]),
    /** Ends a departure at once. */
    handleRemoved,
  };
}

export type Departures = ReturnType<typeof useDepartures>;

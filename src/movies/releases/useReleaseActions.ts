import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { getMovieDetails } from '@/catalog/tmdb';
import { requireLocalUserId } from '@/core/account/currentUser';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { addPlannedRow } from '@/tracking/libraryWrites';
import { removeIfPlanned } from '@/tracking/planToWatch';
import { getTrackedTmdbIds, mergeTrackedIds } from '@/tracking/trackedTitles';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import type { PlanInputs } from '@/ui/controls/PlanButton';
import type { ShowToast } from '@/ui/states/useToast';

export const RELEASES_TTL_MS = 15 * MINUTE_MS;

/** A film of a release catalogue or the chart. `release_date` is the date that its card carries. */
export type ReleaseFilm = {
  tmdb_id: number;
  title?: string;
  poster_path?: string | null;
  release_date?: string | null;
};

/** A film of the chart shows before its name is known. Fails without one, as the library keeps it. */
async function withTitle(film: ReleaseFilm): Promise<ReleaseFilm & { title: string }> {
  const { title, ...known } = film;
  if (title) return { ...known, title };
  const details = await getMovieDetails(film.tmdb_id);
  if (!details.title) throw new Error('This film has no title.');
  const { poster_path, release_date } = details;
  return { tmdb_id: film.tmdb_id, title: details.title, poster_path, release_date };
}

/** Adds or removes a planned film. Returns the key of the toast that says what happened. */
export async function setFilmPlanned(film: ReleaseFilm, isPlanned: boolean) {
  const user_id = await requireLocalUserId();
  const key = { user_id, tmdb_id: film.tmdb_id, media_type: 'movie' } as const;
  if (!isPlanned) return (await removeIfPlanned(key)) ? 'alreadyInLibrary' : 'removedFromPlan';
  const { title, poster_path, release_date } = await withTitle(film);
  const duplicate = await addPlannedRow({
    ...key,
    title,
    poster_path,
    release_date: release_date || null,
    total_episodes: 1,
    watched_episodes: [],
    watched_count: 0,
  });
  return duplicate ? 'alreadyInPlan' : 'addedToPlan';
}

/** What the cards of these films do, and which of the films show as in the library. */
export function useReleaseActions(films: ReleaseFilm[], showToast: ShowToast) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const [trackedTmdbIds, setTrackedIds] = useState<ReadonlySet<number>>(new Set());
  const [lastId, setLastId] = useState<number>();
  const shownIds = films.map((film) => film.tmdb_id);
  useFocusLoad(() => getTrackedTmdbIds(shownIds, 'movie'), {
    tag: '[Movies] tracked-ids sync failed:',
    key: shownIds,
    gate: { ttlMs: RELEASES_TTL_MS },
    onLoad: setTrackedIds,
  });
  useLibraryChanges((change) => setTrackedIds((ids) => mergeTrackedIds(ids, change, 'movie')));

  function setTracked(tmdbId: number, isTracked: boolean) {
    setTrackedIds((ids) =>
      isTracked ? new Set([...ids, tmdbId]) : new Set([...ids].filter((id) => id !== tmdbId)),
    );
  }

  // One add or removal at a time, across all cards.
  const change = useAction(setFilmPlanned, {
    tag: '[Movies] plan to watch failed:',
    optimistic: (film) => setLastId(film.tmdb_id),
    onError: (_message, _error, _film, isPlanned) =>
      showToast(t(`moviesLibrary.alerts.${isPlanned ? 'couldNotAdd' : 'couldNotRemovePlan'}`)),
    onSuccess: (outcome, film) => {
      setTracked(film.tmdb_id, outcome !== 'removedFromPlan');
      const title = film.title || t('moviesLibrary.movieFallback');
      showToast(t(`moviesLibrary.toast.${outcome}`, { title }));
    },
  });

  const addToWatchlistFromRow = (film: ReleaseFilm) => change.run(film, true);
  const removeFromWatchlistFromRow = (film: ReleaseFilm) => change.run(film, false);

  return {
    setTracked,
    planOf: (film: ReleaseFilm): PlanInputs => ({
      added: trackedTmdbIds.has(film.tmdb_id),
      adding: change.isBusy && lastId === film.tmdb_id,
      onPress: () =>
        trackedTmdbIds.has(film.tmdb_id)
          ? removeFromWatchlistFromRow(film)
          : addToWatchlistFromRow(film),
    }),
    /** Opens a catalogue film, which need not be in the library. */
    openMockMovie({ tmdb_id: id, title, poster_path, release_date = null }: ReleaseFilm) {
      const result = { id, title, poster_path, release_date, media_type: 'movie' } as const;
      navigation.navigate('ShowDetail', { result });
    },
  };
}

export type ReleaseActions = ReturnType<typeof useReleaseActions>;

import { useNavigation } from '@react-navigation/native';
import { useState } from 'react';

import { titleKey } from '@/catalog/titleKey';
import { getMovieDetails } from '@/catalog/tmdb';
import { requireLocalUserId } from '@/core/account/currentUser';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { addPlannedRow } from '@/tracking/libraryWrites';
import { removeIfPlanned } from '@/tracking/planToWatch';
import { useTrackedKeys } from '@/tracking/trackedTitles';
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

/** What the cards of catalogue films do, and which of the films show as in the library. */
export function useReleaseActions(showToast: ShowToast) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const trackedKeys = useTrackedKeys();
  const [lastId, setLastId] = useState<number>();

  // One add or removal at a time, across all cards.
  const change = useAction(setFilmPlanned, {
    tag: '[Movies] plan to watch failed:',
    optimistic: (film) => setLastId(film.tmdb_id),
    onError: (_message, _error, _film, isPlanned) =>
      showToast(t(`moviesLibrary.alerts.${isPlanned ? 'couldNotAdd' : 'couldNotRemovePlan'}`)),
    onSuccess: (outcome, film) => {
      const title = film.title || t('moviesLibrary.movieFallback');
      showToast(t(`moviesLibrary.toast.${outcome}`, { title }));
    },
  });

  return {
    planOf(film: ReleaseFilm): PlanInputs {
      const added = trackedKeys.has(titleKey('movie', film.tmdb_id));
      return {
        added,
        adding: change.isBusy && lastId === film.tmdb_id,
        onPress: () => change.run(film, !added),
      };
    },
    /** Opens a catalogue film, which need not be in the library. */
    openFilm({ tmdb_id: id, title, poster_path, release_date = null }: ReleaseFilm) {
      const result = { id, title, poster_path, release_date, media_type: 'movie' } as const;
      navigation.navigate('ShowDetail', { result });
    },
  };
}

export type ReleaseActions = ReturnType<typeof useReleaseActions>;

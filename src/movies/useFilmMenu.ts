import { type ComponentProps, useState } from 'react';

import type { BoxOfficeEntry } from '@/catalog/releases/boxOffice';
import { getCachedDetails, getMovieDetails } from '@/catalog/tmdb';
import { useLoad } from '@/core/loading/useLoad';
import { useAction } from '@/core/writing/useAction';
import { useTranslation } from '@/i18n/useTranslation';
import { useAddToList } from '@/lists/addToList/AddToListProvider';
import { showDialog } from '@/platform/dialog';
import type { LibraryItemMenu } from '@/tracking/itemMenu/LibraryItemMenu';
import { isTracked } from '@/tracking/libraryRow';
import { libraryFilms } from '@/tracking/libraryStore';
import { removeLibraryRow, removeUnusedRow } from '@/tracking/libraryWrites';
import { changeProgress } from '@/tracking/progressWrites';
import { confirmAction } from '@/ui/sheet/confirmAction';
import type { ShowToast } from '@/ui/states/useToast';

import type { LibraryMovieRow } from './library/filmQueries';
import type { Departures } from './library/useDepartures';
import type { FilmLibrary } from './library/useFilmLibrary';
import type { BoxOffice } from './releases/useReleaseLists';

const MAX_PICTURES = 30;

/** The film whose menu opened last. It stays after closing, because the items run a moment later. */
type MenuFilm = Pick<LibraryMovieRow, 'tmdb_id' | 'title' | 'poster_path'> & {
  /** Null for a film of the chart that is not in the library. */
  row: LibraryMovieRow | null;
  isOfChart: boolean;
};

type Screen = {
  library: FilmLibrary;
  departures: Departures;
  boxOffice: BoxOffice;
  showToast: ShowToast;
};

async function loadArtwork(tmdbId: number) {
  return getCachedDetails('movie', tmdbId)?.images ?? (await getMovieDetails(tmdbId)).images;
}

async function saveFavorite(row: LibraryMovieRow) {
  const title = { ...row, media_type: 'movie' } as const;
  if (row.is_favorite && !isTracked(row) && (await removeUnusedRow(title, 'favorite'))) return;
  await changeProgress(row.id, () => ({ is_favorite: !row.is_favorite }));
}

/** The menu of a library card or a box office row. */
export function useFilmMenu({ library, departures, boxOffice, showToast }: Screen) {
  const { t } = useTranslation();
  const { openAddToList } = useAddToList();
  const [film, setFilm] = useState<MenuFilm | null>(null);
  const [isOpen, setOpen] = useState(false);
  const [openings, setOpenings] = useState(0);
  const row = film?.row;
  const title = film?.title || t('moviesLibrary.movieFallback');
  const artwork = useLoad(() => film && loadArtwork(film.tmdb_id), {
    key: openings,
    enabled: film !== null,
    tag: '[Movies] artwork fetch failed:',
  });

  function open(chosen: MenuFilm) {
    setFilm(chosen);
    setOpenings((count) => count + 1);
    setOpen(true);
  }

  const toggleFavoriteFor = useAction(saveFavorite, {
    tag: '[Movies] favorite update failed:',
    keyOf: ({ id }) => id,
    optimistic: ({ id, is_favorite }) => {
      library.patchRows([{ id, is_favorite: !is_favorite }]);
      return () => library.patchRows([{ id, is_favorite }]);
    },
  });

  const removeFromLibrary = useAction((row: LibraryMovieRow) => removeLibraryRow(row.id), {
    tag: '[Movies] remove failed:',
    keyOf: ({ id }) => id,
    // A film of the chart leaves no card behind.
    optimistic: ({ id }) => (film?.isOfChart ? undefined : library.hold(id)),
    onSuccess: (_, target) => {
      if (!film?.isOfChart) departures.leave(departures.begin(target, 'removed'));
      else showToast(t('moviesLibrary.toast.removedFromLibrary', { title }));
    },
    onError: () =>
      showDialog(t('moviesLibrary.alerts.errorTitle'), t('moviesLibrary.alerts.couldNotRemove')),
  });

  async function confirmRemoveFromLibrary(target: LibraryMovieRow) {
    const isConfirmed = await confirmAction({
      title: t('moviesLibrary.alerts.removeMovieTitle'),
      message: t('moviesLibrary.alerts.removeMovieBody', { title }),
      confirmLabel: t('showDetail.alerts.removeConfirm'),
      cancelLabel: t('lists.cancel'),
      destructive: true,
    });
    if (isConfirmed) await removeFromLibrary.run(target);
  }

  /** The choice shows until the next load; it is not saved. */
  function showPoster(poster_path: string) {
    if (film?.isOfChart) boxOffice.showPoster(film.tmdb_id, poster_path);
    else if (row) library.patchRows([{ id: row.id, poster_path }]);
  }

  const sheet: ComponentProps<typeof LibraryItemMenu> = {
    visible: isOpen,
    onClose: () => setOpen(false),
    inLibrary: Boolean(row),
    isFavorite: Boolean(row?.is_favorite),
    onToggleFavorite: () => row && toggleFavoriteFor.run(row),
    onAddToList:
      film &&
      (() =>
        openAddToList({
          tmdbId: film.tmdb_id,
          mediaType: 'movie',
          title: film.title,
          posterPath: film.poster_path,
        })),
    posters: artwork.data?.posters?.slice(0, MAX_PICTURES),
    backdrops: artwork.data?.backdrops?.slice(0, MAX_PICTURES),
    loadingArtwork: artwork.isLoading,
    posterPath: film?.poster_path,
    onSelectPoster: showPoster,
    onRemove: row && (() => confirmRemoveFromLibrary(row)),
    removeLabel: t('moviesLibrary.removeFromLibrary'),
  };
  return {
    sheet,
    openCardMenu: (card: LibraryMovieRow) => open({ ...card, row: card, isOfChart: false }),
    openBoxOfficeMenu({ tmdb_id, movies }: BoxOfficeEntry) {
      // Also for a film that is not tracked: it may be a favourite.
      const row = libraryFilms.getRows().find((held) => held.tmdb_id === tmdb_id) ?? null;
      open({ title: null, poster_path: null, ...movies, tmdb_id, row, isOfChart: true });
    },
  };
}

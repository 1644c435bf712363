import { useNavigation } from '@react-navigation/native';
import { memo, type Ref } from 'react';
import { StyleSheet, type TextInput } from 'react-native';

import { useStableHandler } from '@/core/hooks/useStableHandler';
import { useTranslation } from '@/i18n/useTranslation';
import { MovieListRow } from '@/movies/cards/MovieListRow';
import { MoviePosterCard } from '@/movies/cards/MoviePosterCard';
import { FilmList } from '@/movies/FilmList';
import type { LibrarySegmentKey, SegmentLayout } from '@/movies/segments';
import { ChipRow, PanelButton, Toolbar } from '@/movies/Toolbar';
import type { ViewMode } from '@/ui/controls/ViewToggle';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';

import type { LibraryMovieRow } from './filmQueries';
import type { Departures } from './useDepartures';
import type { FilmLibrary } from './useFilmLibrary';
import { WatchlistHero } from './WatchlistHero';

const DECADES = [2020, 2010, 2000, 1990, 1980, 1970, 1960];
/** As the library stores them, and so in English in every language. */
const GENRES = [
  'Action',
  'Adventure',
  'Animation',
  'Comedy',
  'Crime',
  'Drama',
  'Family',
  'Fantasy',
  'History',
  'Horror',
  'Mystery',
  'Romance',
  'Science Fiction',
  'Thriller',
  'War',
];

type Props = SegmentLayout & {
  segment: LibrarySegmentKey;
  library: FilmLibrary;
  departures: Departures;
  quickCheck: (row: LibraryMovieRow) => void;
  /** The film whose tick is being saved. */
  checkingId: string | undefined;
  onOpenMenu: (row: LibraryMovieRow) => void;
  fieldRef: Ref<TextInput>;
};

/** Watchlist, Watched or All: the user's own films. */
export function LibraryView(props: Props) {
  const { segment, library, departures, quickCheck, checkingId, view, seen } = props;
  const { pages, filters, isWatchlist } = library;
  const { t } = useTranslation();
  const openMenu = useStableHandler(props.onOpenMenu);
  const letGo = useStableHandler((row: LibraryMovieRow) =>
    departures.handleRemoved(departures.begin(row, 'watched')),
  );
  const isNarrowed = filters.search.query || filters.decade || filters.genre;
  const emptyText = isNarrowed ? 'noSearch' : segment === 'all' ? 'default' : segment;

  return (
    <FilmList
      view={view}
      seen={seen}
      items={pages.items}
      keyOf={(row) => row.id}
      renderItem={(row) => (
        <Film
          row={row}
          view={view}
          isChecking={row.id === checkingId}
          isLeaving={departures.leavingIds.includes(row.id)}
          askAi={library.askAi}
          onCheck={isWatchlist ? quickCheck : undefined}
          onOpenMenu={openMenu}
          onTicked={letGo}
        />
      )}
      pages={pages}
      narrowedBy={library.libraryLoadKey}
      onEndReachedThreshold={0.6}
      refreshing={pages.isRefreshing}
      onRefresh={library.refresh}
      header={
        <>
          {pages.error !== null && (
            <ErrorState
              inline
              message={t('moviesLibrary.loadError')}
              retryLabel={t('moviesLibrary.retry')}
              onRetry={library.refresh}
              style={styles.error}
            />
          )}
          {isWatchlist && <WatchlistHero stats={library.hero.data} />}
          <LibraryToolbar {...props} />
        </>
      }
      empty={
        pages.isLoading || pages.isRefreshing || pages.error !== null ? null : (
          <EmptyState message={t(`moviesLibrary.empty.${emptyText}`)} />
        )
      }
    />
  );
}

type FilmProps = {
  row: LibraryMovieRow;
  view: ViewMode;
  isChecking: boolean;
  isLeaving: boolean;
  askAi: boolean;
  onCheck: ((row: LibraryMovieRow) => void) | undefined;
  onOpenMenu: (row: LibraryMovieRow) => void;
  /** A timed viewing ran to its end and ticked the film. */
  onTicked: (row: LibraryMovieRow) => void;
};

// A tick changes one film, so the others needn't render again.
const Film = memo(function Film({ row, view, askAi, ...film }: FilmProps) {
  const { isChecking, isLeaving, onCheck, onOpenMenu, onTicked } = film;
  const navigation = useNavigation();
  const card = {
    item: row,
    onOpen: () => navigation.navigate('ShowDetail', { item: { ...row, media_type: 'movie' } }),
    onCheck: onCheck && (() => onCheck(row)),
    checking: isChecking,
    removing: isLeaving,
    onOpenMenu: () => onOpenMenu(row),
  };
  if (view === 'grid') return <MoviePosterCard {...card} />;
  return <MovieListRow {...card} askAi={askAi} onTicked={() => onTicked(row)} />;
});

function LibraryToolbar({ segment, library, view, onView, fieldRef }: Props) {
  const { t } = useTranslation();
  const { search, sort, sorts, decade, genre, isSortOpen, isFilterOpen, change } = library.filters;
  const segmentLabel = t(`watchlist.movieSegments.${segment}`);
  return (
    <>
      <Toolbar
        view={view}
        onView={onView}
        search={search}
        fieldRef={fieldRef}
        placeholder={t('moviesLibrary.toolbar.searchIn', { segment: segmentLabel })}
      >
        <PanelButton
          icon="funnel-outline"
          label={t('moviesLibrary.toolbar.filter')}
          selected={isFilterOpen || decade !== null || genre !== null}
          onPress={() => change({ isFilterOpen: !isFilterOpen, isSortOpen: false })}
        />
        <PanelButton
          icon="swap-vertical"
          label={t('moviesLibrary.toolbar.sort')}
          selected={isSortOpen}
          onPress={() => change({ isSortOpen: !isSortOpen, isFilterOpen: false })}
        />
      </Toolbar>
      {isSortOpen && (
        <ChipRow
          chips={sorts.map(({ key, labelKey }) => ({
            label: t(`moviesLibrary.sorts.${labelKey}`),
            selected: key === sort.key,
            onPress: () => change({ sortKey: key, isSortOpen: false }),
          }))}
        />
      )}
      {isFilterOpen && (
        <>
          <ChipRow
            chips={[null, ...DECADES].map((year) => ({
              label: year ? `${year}s` : t('moviesLibrary.toolbar.allYears'),
              selected: year === decade,
              onPress: () => change({ decade: year }),
            }))}
          />
          <ChipRow
            chips={[null, ...GENRES].map((name) => ({
              label: name ?? t('moviesLibrary.toolbar.allGenres'),
              selected: name === genre,
              onPress: () => change({ genre: name }),
            }))}
          />
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({ error: { paddingHorizontal: 0, paddingBottom: 0 } });

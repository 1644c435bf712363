import { useNavigation } from '@react-navigation/native';
import type { Ref } from 'react';
import { StyleSheet, type TextInput } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { CardProps } from '@/movies/cards/cardParts';
import { MovieListRow } from '@/movies/cards/MovieListRow';
import { MoviePosterCard } from '@/movies/cards/MoviePosterCard';
import { FilmList } from '@/movies/FilmList';
import type { LibrarySegmentKey, SegmentLayout } from '@/movies/segments';
import { ChipRow, PanelButton, Toolbar } from '@/movies/Toolbar';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';

import type { LibraryMovieRow } from './filmQueries';
import type { Departures } from './useDepartures';
import type { FilmLibrary } from './useFilmLibrary';
import type { QuickCheck } from './useFilmQuickCheck';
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
  quickCheck: QuickCheck;
  onOpenMenu: (row: LibraryMovieRow) => void;
  fieldRef: Ref<TextInput>;
};

/** Watchlist, Watched or All: the user's own films. */
export function LibraryView(props: Props) {
  const { segment, library, departures, quickCheck, onOpenMenu, view, seen } = props;
  const { pages, filters, isWatchlist } = library;
  const { t } = useTranslation();
  const navigation = useNavigation();
  const isNarrowed = filters.search.query || filters.decade || filters.genre;
  const emptyText = isNarrowed ? 'noSearch' : segment === 'all' ? 'default' : segment;

  const openLibraryMovie = (row: LibraryMovieRow) =>
    navigation.navigate('ShowDetail', { item: { ...row, media_type: 'movie' } });

  function renderFilm(row: LibraryMovieRow) {
    const card: CardProps = {
      item: row,
      onOpen: () => openLibraryMovie(row),
      onCheck: isWatchlist ? () => quickCheck.quickCheck(row) : undefined,
      checking: row.id === quickCheck.checkingId,
      removing: departures.leavingIds.includes(row.id),
      onOpenMenu: () => onOpenMenu(row),
    };
    if (view === 'grid') return <MoviePosterCard {...card} />;
    return (
      <MovieListRow
        {...card}
        playback={library.sessions.get(row.id)}
        askAi={library.askAi}
        onTicked={() => departures.handleRemoved(departures.begin(row, 'watched'))}
      />
    );
  }

  return (
    <FilmList
      view={view}
      seen={seen}
      items={pages.items}
      keyOf={(row) => row.id}
      renderItem={renderFilm}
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

import { useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';

import { type SegmentParams, useInitialSegment } from '@/core/hooks/useInitialSegment';
import { useToday } from '@/core/hooks/usePresentTime';
import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { LibraryItemMenu } from '@/tracking/itemMenu/LibraryItemMenu';
import { WatchDateSheet } from '@/tracking/watchLog/WatchDateSheet';
import { IconButton } from '@/ui/controls/IconButton';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import type { ViewMode } from '@/ui/controls/ViewToggle';
import { CrossFade } from '@/ui/motion/CrossFade';
import { useStaggerSeen } from '@/ui/motion/useStaggerEntrance';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { useToast } from '@/ui/states/useToast';

import { MoviesTabSkeleton } from './FilmList';
import { LibraryView } from './library/LibraryView';
import { useDepartures } from './library/useDepartures';
import { useFilmLibrary } from './library/useFilmLibrary';
import { useFilmQuickCheck } from './library/useFilmQuickCheck';
import { DigitalView } from './releases/DigitalView';
import { TheatersView } from './releases/TheatersView';
import { UpcomingView } from './releases/UpcomingView';
import { RELEASES_TTL_MS, useReleaseActions } from './releases/useReleaseActions';
import {
  useBoxOffice,
  useDigital,
  useTheatrical,
  useUpcomingFilms,
} from './releases/useReleaseLists';
import {
  getMovieSegments,
  isLibrarySegment,
  MOVIE_SEGMENT_KEYS,
  type MovieSegmentKey,
} from './segments';
import { useFilmMenu } from './useFilmMenu';

declare global {
  interface RouteParams {
    MoviesHome: SegmentParams;
  }
}

type ViewModes = Record<'library' | 'upcoming' | 'digital' | 'theaters', ViewMode>;
const FIRST_VIEWS: ViewModes = {
  library: 'grid',
  upcoming: 'list',
  digital: 'grid',
  theaters: 'grid',
};

/** The Movies tab: the user's films and the release catalogues, in six segments. */
export function MoviesScreen() {
  const { t } = useTranslation();
  const { toast, showToast } = useToast();
  const today = useToday();
  const wanted = useRouteParams('MoviesHome')?.initialSegment;
  const [segment, setSegment] = useState(
    MOVIE_SEGMENT_KEYS.find((key) => key === wanted) ?? 'watchlist',
  );
  const [views, setViews] = useState(FIRST_VIEWS);
  const searchField = useRef<TextInput>(null);
  const seen = {
    library: useStaggerSeen(),
    upcoming: useStaggerSeen(),
    digital: useStaggerSeen(),
    theaters: useStaggerSeen(),
  };

  // Every segment's state lives here, so that it survives a visit to another segment.
  const library = useFilmLibrary(segment);
  const departures = useDepartures(library, showToast);
  const { quickCheck, checkingId, dateSheet } = useFilmQuickCheck(library, departures);
  const upcoming = useUpcomingFilms(RELEASES_TTL_MS, segment === 'upcoming');
  const digital = useDigital(segment === 'digital');
  const boxOffice = useBoxOffice(segment === 'theaters');
  const theatrical = useTheatrical(segment === 'theaters');
  const actions = useReleaseActions(showToast);
  const menu = useFilmMenu({ library, departures, boxOffice, showToast });

  function resetTabState(key: MovieSegmentKey) {
    if (key === segment) return;
    setSegment(key);
    library.filters.reset();
  }
  useInitialSegment(MOVIE_SEGMENT_KEYS, resetTabState);

  const isLibrary = isLibrarySegment(segment);
  const area = isLibrary ? 'library' : segment;
  const layout = {
    view: views[area],
    onView: (view: ViewMode) => setViews({ ...views, [area]: view }),
    seen: seen[area],
  };
  const showsSkeleton = {
    library: library.showsSkeleton,
    upcoming: upcoming.isLoading,
    digital: digital.pages.isLoading,
    theaters: false,
  }[area];

  return (
    <Screen>
      <ScreenHeader large title={t('watchlist.pageTitle.movies')}>
        <IconButton
          icon="search-outline"
          label={t('moviesLibrary.header.searchMovies')}
          {...headerButton(isLibrary)}
          onPress={() => requestAnimationFrame(() => searchField.current?.focus())}
        />
        <IconButton
          icon="funnel-outline"
          label={t('moviesLibrary.header.filterMovies')}
          {...headerButton(isLibrary)}
          onPress={() => library.filters.change({ isFilterOpen: !library.filters.isFilterOpen })}
        />
      </ScreenHeader>
      <SegmentedBar
        variant="underline"
        scrolls
        height={40}
        label={t('watchlist.pageTitle.movies')}
        segments={getMovieSegments(t)}
        value={segment}
        onChange={resetTabState}
      />
      <CrossFade
        key={segment}
        loading={showsSkeleton}
        skeleton={<MoviesTabSkeleton view={layout.view} isUpcoming={segment === 'upcoming'} />}
        style={styles.content}
      >
        {isLibrary && (
          <LibraryView
            {...layout}
            segment={segment}
            library={library}
            departures={departures}
            quickCheck={quickCheck}
            checkingId={checkingId}
            onOpenMenu={menu.openCardMenu}
            fieldRef={searchField}
          />
        )}
        {segment === 'upcoming' && <UpcomingView {...layout} pages={upcoming} now={today} />}
        {segment === 'digital' && <DigitalView {...layout} digital={digital} actions={actions} />}
        {segment === 'theaters' && (
          <TheatersView
            {...layout}
            boxOffice={boxOffice}
            theatrical={theatrical}
            actions={actions}
            onOpenMenu={menu.openBoxOfficeMenu}
            now={today}
          />
        )}
      </CrossFade>
      <WatchDateSheet {...dateSheet} />
      <LibraryItemMenu {...menu.sheet} />
      {toast}
    </Screen>
  );
}

/** Search and filter apply to the user's own films only. */
function headerButton(isEnabled: boolean) {
  return {
    iconSize: 18,
    background: 'card',
    disabled: !isEnabled,
    style: !isEnabled && styles.dimmed,
  };
}

const styles = StyleSheet.create({ content: { flex: 1 }, dimmed: { opacity: 0.35 } });

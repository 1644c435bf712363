import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { DigitalReleaseRow } from '@/catalog/releases/digitalReleases';
import { formatMovieScoresLine } from '@/catalog/releases/movieScores';
import { useTranslation } from '@/i18n/useTranslation';
import { Badge, CardLine } from '@/movies/cards/cardParts';
import { digitalReleaseLine } from '@/movies/cards/filmLabels';
import { MovieListRow } from '@/movies/cards/MovieListRow';
import { MoviePosterCard } from '@/movies/cards/MoviePosterCard';
import { FilmList } from '@/movies/FilmList';
import type { SegmentLayout } from '@/movies/segments';
import { Toolbar } from '@/movies/Toolbar';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Rail } from '@/ui/list/Rail';
import { Poster } from '@/ui/pictures/Poster';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { radius, spacing } from '@/ui/theme/theme';

import { filterByTitle } from './theatricalArrange';
import type { ReleaseActions } from './useReleaseActions';
import type { Digital } from './useReleaseLists';

type Props = SegmentLayout & { digital: Digital; actions: ReleaseActions };

/** The films out for home viewing, under a rail of those that trend. */
export function DigitalView({ digital, actions, view, onView, seen }: Props) {
  const { t } = useTranslation();
  const { search, pages, trending } = digital;

  function renderRelease(item: DigitalReleaseRow) {
    const card = {
      item,
      onOpen: () => actions.openFilm(item),
      plan: actions.planOf(item),
      extraMeta: digitalReleaseLine(t, item.release_date),
    };
    if (view === 'grid') return <MoviePosterCard {...card} />;
    return <MovieListRow {...card} ratingsLine={formatMovieScoresLine(item)} />;
  }

  const empty =
    pages.error !== null && !pages.items.length ? (
      <ErrorState message={t('moviesLibrary.loadError')} onRetry={digital.refresh} />
    ) : (
      <EmptyState
        message={t(`moviesLibrary.empty.${search.query ? 'digitalSearch' : 'digital'}`)}
      />
    );
  return (
    <FilmList
      view={view}
      seen={seen}
      items={filterByTitle(pages.items, search.query)}
      keyOf={(item) => item.id}
      renderItem={renderRelease}
      pages={pages}
      narrowedBy={search.query}
      refreshing={pages.isRefreshing}
      onRefresh={digital.refresh}
      header={
        <>
          <Toolbar
            view={view}
            onView={onView}
            search={search}
            placeholder={t('moviesLibrary.toolbar.searchDigital')}
          />
          {!trending.data && trending.error !== null && pages.error === null && (
            <ErrorState
              inline
              message={trending.error}
              onRetry={trending.reload}
              style={styles.error}
            />
          )}
          {!!trending.data?.length && (
            <>
              <SectionHeader
                title={t('moviesLibrary.digital.trendingTitle')}
                subtitle={t('moviesLibrary.digital.trendingSubtitle')}
                style={styles.section}
              />
              <Rail style={styles.rail}>
                {trending.data.map((item) => (
                  <TrendingCard key={item.id} item={item} onOpen={() => actions.openFilm(item)} />
                ))}
              </Rail>
            </>
          )}
          <SectionHeader title={t('moviesLibrary.digital.availableTitle')} style={styles.section} />
        </>
      }
      empty={pages.isRefreshing ? null : empty}
    />
  );
}

function TrendingCard({ item, onOpen }: { item: DigitalReleaseRow; onOpen: () => void }) {
  const { t } = useTranslation();
  return (
    <PressableScale onPress={onOpen} hitSlop={0} accessibilityRole="button">
      <Poster
        uri={posterUrl(item.backdrop_path, 'w780')}
        width={260}
        height={146}
        radius={radius.md}
      >
        <LinearGradient colors={['transparent', 'rgba(0,0,0,0.85)']} style={styles.shade}>
          <CardLine size={15} weight="800" color="#FFFFFF">
            {item.title}
          </CardLine>
          <CardLine color="#FFFFFFCC">{digitalReleaseLine(t, item.release_date)}</CardLine>
        </LinearGradient>
        <Badge label={t('moviesLibrary.digital.trendingBadge')} corner="top-start" inset={10} />
      </Poster>
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  section: { marginTop: spacing.xs, marginBottom: 0 },
  error: { paddingHorizontal: 0, paddingBottom: 0 },
  rail: { marginHorizontal: -spacing.lg },
  shade: { position: 'absolute', inset: 0, justifyContent: 'flex-end', padding: spacing.md },
});

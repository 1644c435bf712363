import { StyleSheet } from 'react-native';

import { daysUntilExactLabel } from '@/catalog/englishDateLabels';
import type { TheatricalReleaseRow } from '@/catalog/releases/theatricalReleases';
import { useTranslation } from '@/i18n/useTranslation';
import { theatricalDaysLine } from '@/movies/cards/filmLabels';
import { MovieListRow } from '@/movies/cards/MovieListRow';
import { MoviePosterCard } from '@/movies/cards/MoviePosterCard';
import { FilmList } from '@/movies/FilmList';
import type { SegmentLayout } from '@/movies/segments';
import { ChipRow, PanelButton, Toolbar } from '@/movies/Toolbar';
import { refreshTrackedKeys } from '@/tracking/trackedTitles';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { spacing } from '@/ui/theme/theme';

import { type BoxOfficeProps, BoxOfficeSection } from './BoxOfficeSection';
import { arrangeTheatricalReleases, THEATRICAL_ARRANGE } from './theatricalArrange';
import type { Theatrical } from './useReleaseLists';

type Props = SegmentLayout & BoxOfficeProps & { theatrical: Theatrical; now: Date };

/** The weekly box office above the calendar of coming cinema releases. */
export function TheatersView(props: Props) {
  const { boxOffice, theatrical, actions, onOpenMenu, now, view, seen } = props;
  const { pages, search, arrangeKey, month } = theatrical;
  const { t } = useTranslation();
  const { query } = search;

  function renderRelease(item: TheatricalReleaseRow) {
    const card = {
      item,
      onOpen: () => actions.openFilm(item),
      plan: actions.planOf(item),
      extraMeta: theatricalDaysLine(item, now),
    };
    if (view === 'list') return <MovieListRow {...card} />;
    return <MoviePosterCard {...card} badgeLabel={daysUntilExactLabel(item.release_date, now)} />;
  }

  function emptyText() {
    if (query) return t('moviesLibrary.theaters.noTheatricalSearch');
    if (month) return `No theatrical releases in ${month.label}.`;
    return t('moviesLibrary.theaters.noTheatrical');
  }

  function refresh() {
    refreshTrackedKeys();
    void boxOffice.refresh();
    void pages.refresh();
  }

  function renderEmpty() {
    if (pages.isLoading) return <Spinner />;
    if (pages.error === null || pages.items.length)
      return <EmptyState message={emptyText()} style={styles.empty} />;
    return (
      <ErrorState message={t('moviesLibrary.loadError')} onRetry={refresh} style={styles.empty} />
    );
  }

  return (
    <FilmList
      view={view}
      keepsPlace
      seen={seen}
      items={arrangeTheatricalReleases(pages.items, { query, arrangeKey, monthKey: month?.key })}
      keyOf={(item) => item.id}
      renderItem={renderRelease}
      pages={query || month ? { ...pages, hasMore: false, loadMoreError: null } : pages}
      refreshing={boxOffice.isRefreshing || pages.isRefreshing}
      onRefresh={refresh}
      header={
        <>
          <BoxOfficeSection {...{ boxOffice, actions, onOpenMenu, seen }} />
          <SectionHeader
            title={t('moviesLibrary.theaters.soonInTheaters')}
            subtitle={t('moviesLibrary.theaters.soonSubtitle')}
            style={styles.section}
          />
          <TheatricalToolbar {...props} />
        </>
      }
      empty={renderEmpty()}
    />
  );
}

function TheatricalToolbar({ theatrical, view, onView }: Props) {
  const { t } = useTranslation();
  const { search, arrangeKey, months, month, toggleMonth, isPanelOpen } = theatrical;
  const chipOf = ({ key, label }: { key: string | null; label: string }) => ({
    label,
    selected: key === (month?.key ?? null),
    onPress: () => toggleMonth(key),
  });
  const anyMonth = { key: null, label: t('moviesLibrary.toolbar.anyMonth') };
  return (
    <>
      <Toolbar
        view={view}
        onView={onView}
        search={search}
        placeholder={t('moviesLibrary.toolbar.searchTheaters')}
      >
        <PanelButton
          icon="swap-vertical"
          label={t('moviesLibrary.toolbar.arrangeAndFilterMonth')}
          selected={isPanelOpen || month !== undefined}
          onPress={theatrical.togglePanel}
        />
      </Toolbar>
      {isPanelOpen && (
        <ChipRow
          chips={THEATRICAL_ARRANGE.map(({ key, label }) => ({
            label,
            selected: key === arrangeKey,
            onPress: () => theatrical.setArrangeKey(key),
          }))}
        />
      )}
      {isPanelOpen && months.length > 0 && <ChipRow chips={[anyMonth, ...months].map(chipOf)} />}
      {!isPanelOpen && month && <ChipRow chips={[chipOf(month)]} />}
    </>
  );
}

const styles = StyleSheet.create({
  section: { marginTop: spacing.sm, marginBottom: 0 },
  empty: { paddingTop: spacing.xl },
});

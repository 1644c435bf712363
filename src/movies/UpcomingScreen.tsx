import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { relativeDateLabel } from '@/catalog/englishDateLabels';
import { useToday } from '@/core/hooks/usePresentTime';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { changeOfType } from '@/tracking/libraryChanges';
import { librarySeries } from '@/tracking/libraryStore';
import { checkDueSeries } from '@/tracking/refresh/dueSeries';
import { useSeriesChecks } from '@/tracking/refresh/useSeriesChecks';
import { fetchUpcomingShows } from '@/tracking/upcoming/upcoming';
import {
  mergeUpcoming,
  upcomingEpisodes,
  type UpNextItem,
  upNextSortDate,
} from '@/tracking/upcoming/upNextItems';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { SegmentedBar } from '@/ui/controls/SegmentedBar';
import { List } from '@/ui/list/List';
import { reconcileById } from '@/ui/list/reconcileById';
import { usePagingLatch } from '@/ui/list/usePagingLatch';
import { Screen } from '@/ui/screen/Screen';
import { ScreenHeader } from '@/ui/screen/ScreenHeader';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { Badge } from './cards/cardParts';
import { TitleRow } from './cards/TitleRow';
import { buildSections, withHeadings } from './dayGroups';
import { useUpcomingFilms } from './releases/useReleaseLists';

declare global {
  interface RouteParams {
    Upcoming: { initialTab?: string } | undefined;
  }
}

const UPCOMING_GATE_TTL_MS = 300_000;
const UPCOMING_TV_LIMIT = 300;
const TABS = ['tv', 'movies'] as const;

/** Everything that is coming from the user's library: episodes on one tab, films on the other. */
export function UpcomingScreen() {
  const { t } = useTranslation();
  const initialTab = useRouteParams('Upcoming')?.initialTab;
  const [tab, setTab] = useState<'tv' | 'movies'>(initialTab === 'movies' ? 'movies' : 'tv');
  const now = useToday();
  const films = useUpcomingFilms(UPCOMING_GATE_TTL_MS);
  const shows = useFocusLoad(() => fetchUpcomingShows({ limit: UPCOMING_TV_LIMIT }), {
    tag: '[upcoming] fetchUpcomingShows failed:',
    gate: { ttlMs: UPCOMING_GATE_TTL_MS, domains: ['watchlist'] },
    merge: (shown, loaded) => reconcileById(shown, loaded, 'key'),
    onLoad: () => void checkDueSeries(),
  });
  const { isCheckingFirst } = useSeriesChecks(() =>
    shows.setData((items) => {
      const coming = upcomingEpisodes(librarySeries.getRows()).slice(0, UPCOMING_TV_LIMIT);
      return reconcileById(items, coming, 'key');
    }),
  );
  useLibraryChanges((change) =>
    shows.setData((items) => mergeUpcoming(items, changeOfType(change, 'tv'))),
  );
  const isFilms = tab === 'movies';
  const paging = usePagingLatch(films);
  const items = isFilms ? films.items : (shows.data ?? []);
  const isLoading =
    [films, shows].some((load) => load.isLoading || load.isRefreshing) ||
    // After a week away, the stored episodes are all out.
    (isCheckingFirst && !isFilms && !items.length);

  function refresh() {
    librarySeries.invalidate();
    void shows.refresh();
    void films.refresh();
  }

  return (
    <Screen>
      <ScreenHeader centered title={t('upcomingPage.title')} />
      <SegmentedBar
        variant="underline"
        height={44}
        label={t('upcomingPage.title')}
        segments={TABS.map((key) => ({ key, label: t(`upcomingPage.tabs.${key}`) }))}
        value={tab}
        onChange={setTab}
      />
      {isLoading ? (
        <Spinner fill />
      ) : (
        <List
          key={tab}
          removeClippedSubviews
          data={withHeadings(buildSections(t, items, now))}
          keyExtractor={(item) => item.key}
          renderItem={({ item }) =>
            'label' in item ? (
              <SectionHeader title={item.label} style={styles.heading} />
            ) : (
              <UpcomingRow item={item} now={now} />
            )
          }
          ListEmptyComponent={
            (isFilms ? films : shows).error === null ? (
              <EmptyState icon="calendar-outline" message={t(`upcomingPage.empty.${tab}`)} />
            ) : (
              <ErrorState
                message={t(isFilms ? 'moviesLibrary.loadError' : 'watchlist.loadError')}
                onRetry={refresh}
              />
            )
          }
          onRefresh={refresh}
          {...(isFilms && { pages: films, ...paging })}
        />
      )}
    </Screen>
  );
}

function UpcomingRow({ item, now }: { item: UpNextItem; now: Date }) {
  const day = (
    <Text variant="caption" size={12} color="gray">
      {relativeDateLabel(upNextSortDate(item), now)}
    </Text>
  );
  return (
    <View style={styles.row}>
      <TitleRow item={item} subtitle={item.subtitle} trailing={day}>
        <Badge label={item.badge} tone={item.badge === 'Release' ? 'primary' : 'accent'} />
      </TitleRow>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { marginTop: spacing.md },
  row: { marginBottom: 10 },
});

import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import type { ResultOpener } from '@/explore/useOpenResult';
import { useTranslation } from '@/i18n/useTranslation';
import { ListRow } from '@/lists/ListRow';
import { hasListContent } from '@/lists/listRules';
import type { PlanToggle } from '@/tracking/usePlanToggle';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { spacing } from '@/ui/theme/theme';

import { buildTopHits, type SearchTab } from './globalSearch';
import { ResultRow, ResultRowSkeleton, UserResultRow } from './ResultRows';
import type { Search } from './useSearch';

/** Each slice of lists with its heading. */
const LIST_SECTIONS = [
  ['userLists', 'myLists'],
  ['publicUserLists', 'publicLists'],
  ['officialLists', 'officialLists'],
  ['collections', 'collections'],
  ['streaming', 'streaming'],
  ['networks', 'networks'],
  ['studios', 'studios'],
] as const;

type Props = {
  search: Search;
  plan: PlanToggle;
  opener: ResultOpener;
};

type Section = { title?: string; rows: ReactNode[]; gap?: number };

/** The results of the active tab, in sections. */
export function SearchResultsView({ search, plan, opener }: Props) {
  const { t } = useTranslation();
  const { results, tab, query } = search;
  const movies = results.movies?.items ?? [];
  const tvShows = results.tvShows?.items ?? [];
  const people = results.people?.items ?? [];

  const hitRows = (hits: readonly TmdbSearchResult[]) =>
    hits.map((hit) => (
      <ResultRow
        key={`${hit.media_type}-${hit.id}`}
        item={hit}
        plan={plan}
        onPress={() => (hit.media_type === 'person' ? opener.openPerson : opener.openItem)(hit)}
      />
    ));
  const users: Section = {
    title: t('explore.sections.users'),
    rows: (results.users?.items ?? []).map((user) => (
      <UserResultRow key={user.id} user={user} onPress={() => opener.openUser(user)} />
    )),
  };
  const lists = LIST_SECTIONS.map(([slice, heading]) => ({
    title: t(`explore.sections.${heading}`),
    gap: spacing.sm,
    rows: (results[slice]?.items ?? [])
      .filter(hasListContent)
      .map((list) => <ListRow key={list.id} list={list} onPress={() => opener.openList(list)} />),
  }));
  const sectionsByTab: Record<SearchTab, Section[]> = {
    top: [{ rows: hitRows(buildTopHits({ movies, tvShows, people }, query)) }, users, ...lists],
    movie: [{ title: t('explore.sections.movies'), rows: hitRows(movies) }],
    tv: [{ title: t('explore.sections.tvShows'), rows: hitRows(tvShows) }],
    actor: [{ title: t('explore.sections.actors'), rows: hitRows(people) }],
    users: [users],
    lists,
  };

  const sections = sectionsByTab[tab].filter(({ rows }) => rows.length > 0);
  const hasRows = sections.length > 0;
  const failure = search.isIncomplete && (
    <ErrorState
      inline={hasRows}
      message={t(hasRows ? 'common.requestFailed' : 'explore.errors.searchFailedAlert')}
      onRetry={search.retry}
      style={hasRows && styles.failure}
    />
  );
  if (!hasRows) return failure || <EmptyState message={t('explore.results.noResults')} />;
  return (
    <View style={styles.sections}>
      {failure}
      {sections.map(({ title = '', rows, gap }) => (
        <View key={title} style={{ gap }}>
          {!!title && <SectionHeader title={title} style={styles.heading} />}
          {rows}
        </View>
      ))}
    </View>
  );
}

export function SearchResultsSkeleton() {
  return (
    <View>
      <Skeleton width={70} height={13} style={styles.heading} />
      <SkeletonStack count={5} gap={0} renderItem={() => <ResultRowSkeleton />} />
    </View>
  );
}

const styles = StyleSheet.create({
  sections: { gap: spacing.lg },
  heading: { marginBottom: spacing.xs },
  failure: { paddingHorizontal: 0 },
});

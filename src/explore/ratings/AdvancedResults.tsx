import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import type { Load } from '@/core/loading/useLoad';
import { ResultRow } from '@/explore/search/ResultRows';
import { useTranslation } from '@/i18n/useTranslation';
import type { PlanToggle } from '@/tracking/usePlanToggle';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { EmptyState } from '@/ui/states/EmptyState';
import { ErrorState } from '@/ui/states/ErrorState';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import {
  type AdvancedFilters,
  EMPTY_ADVANCED_FILTERS,
  formatBrowseSubtitle,
  hasAdvancedFilters,
  summarizeAdvancedFilters,
} from './advancedFilters';
import { browseRatingsLocal, fetchMissingPosters, type RatingsBrowseItem } from './ratingsBrowse';

/** The applied filters and the titles that match them. */
export function useRatingsBrowse() {
  // The count makes applying the same filters again a new load.
  const [applied, setApplied] = useState({ filters: EMPTY_ADVANCED_FILTERS, count: 0 });
  const { filters } = applied;
  const isApplied = hasAdvancedFilters(filters);
  const load: Load<RatingsBrowseItem[], never[]> = useFocusLoad(
    () => browseRatingsLocal({ ...filters, limit: 40 }),
    {
      tag: '[Explore] ratings browse failed:',
      key: applied,
      gate: {},
      enabled: isApplied,
      keepPrevious: true,
      initial: [],
      onLoad: (items) =>
        void fetchMissingPosters(items, (item, poster_path) =>
          load.setData((shown) =>
            shown.map((row) => (row === item ? { ...row, poster_path } : row)),
          ),
        ),
    },
  );
  const apply = (next: AdvancedFilters) => setApplied({ filters: next, count: applied.count + 1 });
  return { ...load, filters, isApplied, apply, reset: () => apply(EMPTY_ADVANCED_FILTERS) };
}

type Props = {
  browse: ReturnType<typeof useRatingsBrowse>;
  plan: PlanToggle;
  onOpen: (item: RatingsBrowseItem) => void;
};

export function AdvancedResults({ browse, plan, onOpen }: Props) {
  const { t } = useTranslation();
  const { data: items, error, isLoading } = browse;
  return (
    <View>
      <SectionHeader
        title={t('explore.results.title')}
        action={{ label: t('explore.results.clearFilters'), onPress: browse.reset }}
        style={styles.heading}
      />
      <Text variant="caption" color="gray" numberOfLines={2} style={styles.heading}>
        {summarizeAdvancedFilters(browse.filters)}
      </Text>
      {error !== null ? (
        <ErrorState message={error || t('explore.errors.browseFailed')} onRetry={browse.reload} />
      ) : items.length > 0 ? (
        items.map((item) => (
          <ResultRow
            key={`${item.media_type}-${item.id}`}
            item={item}
            subtitle={formatBrowseSubtitle(item)}
            plan={plan}
            onPress={() => onOpen(item)}
          />
        ))
      ) : isLoading ? (
        <Spinner style={styles.spinner} />
      ) : (
        <EmptyState message={t('explore.results.noMatch')} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { marginBottom: spacing.xs },
  spinner: { marginTop: spacing.xl },
});

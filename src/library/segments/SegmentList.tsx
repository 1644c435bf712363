import { memo } from 'react';
import { FlatList, StyleSheet, Text } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';
import type { LibraryArrangement } from '@/library/useLibraryArrangement';
import type { Watchlist } from '@/library/useWatchlist';
import { AppRefreshControl } from '@/ui/AppRefreshControl';
import { useTabBarInset } from '@/ui/insets';
import { LIST_PERF_PROPS } from '@/ui/listPerformance';
import { StaggerItem } from '@/ui/StaggerItem';
import { useTabBarScroll } from '@/ui/tabBar/useTabBarScroll';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import type { ItemId } from '@/ui/useStaggerEntrance';
import { useStyles } from '@/ui/useStyles';

import { EmptySegment } from './EmptySegment';
import { emptyText } from './emptyText';
import { SegmentHeader } from './SegmentHeader';
import { type RowActions, SegmentItem } from './SegmentItem';
import type { ListedSegmentKey } from './segmentRows';
import { type DayHeading, withDayHeadings } from './upcomingDays';
import type { ListLayout, SegmentControls } from './useSegmentControls';

const LIBRARY_LIST_TUNING = { ...LIST_PERF_PROPS, removeClippedSubviews: true };

const GRID_COLUMNS = 3;

export type SegmentProps = {
  segment: ListedSegmentKey;
  library: Watchlist;
  controls: SegmentControls;
  arrangement: LibraryArrangement;
  actions: RowActions;
  /** The rows that have made their entrance. */
  seen: Set<ItemId>;
  /** Air dates are being read again. */
  isChecking: boolean;
};

type Props = SegmentProps & {
  /** Those of the library that show. */
  rows: ShowRow[];
};

/** A segment's rows as a list or a grid, under what sums them up and arranges them. */
export function SegmentList({ segment, rows, library, controls, ...others }: Props) {
  const { arrangement, actions, seen, isChecking } = others;
  const { now, isLoading, hasFailed, reload } = library;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const paddingBottom = useTabBarInset();
  const { ref, onScroll } = useTabBarScroll('Library');
  const { layout, search, filters } = controls;
  const isGrid = layout === 'grid';
  const hasDays = segment === 'waiting' && !isGrid;
  const items: (ShowRow | DayHeading)[] = hasDays ? withDayHeadings(t, rows, now) : rows;
  // After a failure rows may be missing, so an empty list proves nothing.
  const isSettled = !isLoading && !hasFailed && !(segment === 'waiting' && isChecking);

  return (
    <FlatList
      // A list that is laid out anew starts from its top.
      key={`${segment}:${layout}`}
      ref={ref}
      onScroll={onScroll}
      scrollEventThrottle={16}
      {...LIBRARY_LIST_TUNING}
      data={items}
      keyExtractor={(item) => item.id}
      numColumns={isGrid ? GRID_COLUMNS : 1}
      columnWrapperStyle={isGrid ? styles.gridRow : undefined}
      keyboardShouldPersistTaps="handled"
      keyboardDismissMode="on-drag"
      contentContainerStyle={[styles.content, { paddingBottom }]}
      refreshControl={<AppRefreshControl refreshing={isLoading} onRefresh={reload} />}
      ListHeaderComponent={
        <SegmentHeader
          segment={segment}
          rows={rows}
          now={now}
          controls={controls}
          arrangement={arrangement}
          isChecking={isChecking}
        />
      }
      ListEmptyComponent={
        isSettled ? (
          <EmptySegment segment={segment}>
            {emptyText(t, segment, { category: arrangement.filter.category, search, filters })}
          </EmptySegment>
        ) : null
      }
      renderItem={({ item, index }) =>
        'day' in item ? (
          <Text style={styles.day}>{item.day}</Text>
        ) : (
          <Cell
            row={item}
            index={index}
            segment={segment}
            layout={layout}
            now={now}
            actions={actions}
            seen={hasDays ? undefined : seen}
          />
        )
      }
    />
  );
}

type CellProps = Pick<Props, 'segment' | 'actions'> & {
  row: ShowRow;
  now: Date;
  index: number;
  layout: ListLayout;
  /** Without it the row is simply there. */
  seen: Set<ItemId> | undefined;
};

// A list asks for all its rows anew at every step of a scroll; this stops those that stay the same.
const Cell = memo(function Cell({ row, index, seen, ...item }: CellProps) {
  const styles = useStyles(getStyles);
  return (
    <StaggerItem
      id={row.id}
      index={index}
      seen={seen}
      style={item.layout === 'grid' ? styles.cell : styles.row}
    >
      <SegmentItem row={row} {...item} />
    </StaggerItem>
  );
});

const CELL_GAP = 10;

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    content: { flexGrow: 1, paddingHorizontal: spacing.lg, paddingTop: spacing.xs },
    row: { marginBottom: 10 },
    gridRow: { marginHorizontal: -CELL_GAP / 2, marginBottom: 14 },
    cell: { width: `${100 / GRID_COLUMNS}%`, paddingHorizontal: CELL_GAP / 2 },
    day: {
      ...typography.caption,
      marginTop: spacing.sm,
      marginBottom: spacing.sm,
      fontWeight: '800',
      letterSpacing: 0.6,
      color: colors.primary,
    },
  });

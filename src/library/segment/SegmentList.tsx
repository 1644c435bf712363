import { FlatList, StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { AppRefreshControl } from '@/ui/AppRefreshControl';
import { useTabBarInset } from '@/ui/insets';
import { StaggerItem } from '@/ui/StaggerItem';
import { useTabBarScroll } from '@/ui/tabBar/useTabBarScroll';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import type { ItemId } from '@/ui/useStaggerEntrance';
import { useStyles } from '@/ui/useStyles';

import { EmptySegment } from './EmptySegment';
import { emptyText } from './emptyText';
import { SegmentHeader } from './SegmentHeader';
import { type RowActions, SegmentItem } from './SegmentItem';
import type { ListedSegmentKey } from '../segmentRows';
import type { ShowRow } from '../showCategories';
import { type DayHeading, withDayHeadings } from './upcomingDays';
import type { LibraryArrangement } from '../useLibraryArrangement';
import type { SegmentControls } from '../useSegmentControls';

/** How much of a long list is drawn ahead, and how fast. */
const LIBRARY_LIST_TUNING = {
  initialNumToRender: 8,
  maxToRenderPerBatch: 6,
  windowSize: 7,
  updateCellsBatchingPeriod: 50,
  removeClippedSubviews: true,
};

const GRID_COLUMNS = 3;

type Props = {
  segment: ListedSegmentKey;
  rows: ShowRow[];
  now: Date;
  controls: SegmentControls;
  arrangement: LibraryArrangement;
  actions: RowActions;
  /** The rows that have made their entrance. */
  seen: Set<ItemId>;
  isLoading: boolean;
  /** Rows may be missing, so an empty list proves nothing. */
  hasFailed: boolean;
  /** Air dates are being read again. */
  isChecking: boolean;
  onRefresh: () => void;
};

/** A segment's rows as a list or a grid, under what sums them up and arranges them. */
export function SegmentList({
  segment,
  rows,
  now,
  controls,
  arrangement,
  actions,
  seen,
  isLoading,
  hasFailed,
  isChecking,
  onRefresh,
}: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const paddingBottom = useTabBarInset();
  const { ref, onScroll } = useTabBarScroll('Library');
  const { layout, search, filters } = controls;
  const isGrid = layout === 'grid';
  const hasDays = segment === 'waiting' && !isGrid;
  const items: (ShowRow | DayHeading)[] = hasDays ? withDayHeadings(t, rows, now) : rows;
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
      refreshControl={<AppRefreshControl refreshing={isLoading} onRefresh={onRefresh} />}
      ListHeaderComponent={
        <SegmentHeader
          segment={segment}
          rows={rows}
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
      renderItem={({ item, index }) => {
        if ('day' in item) return <Text style={styles.day}>{item.day}</Text>;
        const row = (
          <SegmentItem row={item} segment={segment} layout={layout} now={now} actions={actions} />
        );
        const style = isGrid ? styles.cell : styles.row;
        return hasDays ? (
          <View style={style}>{row}</View>
        ) : (
          <StaggerItem id={item.id} index={index} seen={seen} style={style}>
            {row}
          </StaggerItem>
        );
      }}
    />
  );
}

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

import { type ComponentProps, memo, useDeferredValue } from 'react';
import { StyleSheet } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';
import type { LibraryArrangement } from '@/library/useLibraryArrangement';
import type { Watchlist } from '@/library/useWatchlist';
import { closeKeyboardOnDrag } from '@/platform/closeKeyboardOnDrag';
import { List } from '@/ui/list/List';
import { TapCover } from '@/ui/list/TapCover';
import { useJustMoved } from '@/ui/list/useJustMoved';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import type { ItemId } from '@/ui/motion/useStaggerEntrance';
import { EmptyState } from '@/ui/states/EmptyState';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { emptyText } from './emptyText';
import { SegmentHeader } from './SegmentHeader';
import { type RowActions, SegmentItem } from './SegmentItem';
import type { ListedSegmentKey } from './segmentRows';
import { getWatchlistSegments } from './segments';
import { type DayHeading, withDayHeadings } from './upcomingDays';
import type { SegmentControls } from './useSegmentControls';

const GRID_COLUMNS = 3;

export type SegmentProps = {
  segment: ListedSegmentKey;
  library: Watchlist;
  controls: SegmentControls;
  arrangement: LibraryArrangement;
  actions: RowActions;
  /** The row whose tick is starting. */
  busyId: string | null;
  /** The rows whose entrance animation has played. */
  seen: Set<ItemId>;
};

type Props = SegmentProps & {
  /** The rows left after search and filters. */
  rows: ShowRow[];
};

/** A segment's rows as a list or a grid, under its header. They render in steps, so that no tick waits for them. */
export function SegmentList(props: Props) {
  const shown = useDeferredValue(props);
  // A phone stops the spinner of a pull that isn't confirmed at once.
  return <Rows {...shown} refreshing={props.library.isLoading} />;
}

function Rows(props: Props & { refreshing: boolean }) {
  const { segment, rows, library, controls, refreshing, ...others } = props;
  const { arrangement, actions, busyId, seen } = others;
  const { now, isLoading, isChecking, isCheckingFirst, hasFailed, reload } = library;
  const { t } = useTranslation();
  const { layout, search, filters } = controls;
  const isGrid = layout === 'grid';
  const hasDays = segment === 'waiting' && !isGrid;
  // Only these rows can be ticked, and a tick can change their order.
  const hasJustMoved = useJustMoved(segment === 'continue' ? rows.map(({ id }) => id) : []);
  const items: (ShowRow | DayHeading)[] = hasDays ? withDayHeadings(t, rows, now) : rows;
  // After an import, only the catalogue knows which series go on and which are finished.
  const needsChecks =
    segment === 'waiting'
      ? isChecking
      : !rows.length &&
        ((segment === 'continue' && isCheckingFirst) || (segment === 'completed' && isChecking));
  // After a failure rows may be missing, so an empty list proves nothing.
  const isSettled = !isLoading && !hasFailed && !needsChecks;

  return (
    <List
      // Another segment or layout starts at the top.
      key={`${segment}:${layout}`}
      tab="Library"
      removeClippedSubviews
      data={items}
      keyExtractor={(item) => item.id}
      numColumns={isGrid ? GRID_COLUMNS : 1}
      columnWrapperStyle={isGrid ? styles.gridRow : undefined}
      {...closeKeyboardOnDrag}
      contentContainerStyle={styles.content}
      refreshing={refreshing}
      onRefresh={reload}
      ListHeaderComponent={
        <SegmentHeader
          segment={segment}
          rows={rows}
          now={now}
          controls={controls}
          arrangement={arrangement}
          isChecking={needsChecks}
        />
      }
      ListEmptyComponent={
        isSettled ? (
          <EmptyState
            icon={getWatchlistSegments(t).find(({ key }) => key === segment)?.icon}
            iconColor="border"
            message={emptyText(t, segment, {
              category: arrangement.filter.category,
              search,
              filters,
            })}
          />
        ) : null
      }
      renderItem={({ item, index }) =>
        'day' in item ? (
          <Text variant="caption" weight="800" color="primary" style={styles.day}>
            {item.day}
          </Text>
        ) : (
          <Cell
            row={item}
            index={index}
            hasJustMoved={hasJustMoved(index)}
            segment={segment}
            layout={layout}
            now={now}
            actions={actions}
            isBusy={busyId === item.id}
            seen={hasDays ? undefined : seen}
          />
        )
      }
    />
  );
}

type CellProps = ComponentProps<typeof SegmentItem> & {
  index: number;
  /** Ignores taps, which were meant for the row that lay there before. */
  hasJustMoved: boolean;
  /** Without it the row has no entrance animation. */
  seen: Set<ItemId> | undefined;
};

// A list re-renders all its rows while it scrolls; this skips the unchanged ones.
const Cell = memo(function Cell({ row, index, hasJustMoved, seen, ...item }: CellProps) {
  return (
    <StaggerItem
      id={row.id}
      index={index}
      seen={seen}
      style={item.layout === 'grid' ? styles.cell : styles.row}
    >
      <SegmentItem row={row} {...item} />
      {hasJustMoved && <TapCover />}
    </StaggerItem>
  );
});

const CELL_GAP = 10;

const styles = StyleSheet.create({
  content: { paddingTop: spacing.xs },
  row: { marginBottom: 10 },
  gridRow: { marginHorizontal: -CELL_GAP / 2, marginBottom: 14 },
  cell: { width: `${100 / GRID_COLUMNS}%`, paddingHorizontal: CELL_GAP / 2 },
  day: { marginTop: spacing.sm, marginBottom: spacing.sm, letterSpacing: 0.6 },
});

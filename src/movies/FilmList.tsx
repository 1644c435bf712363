import type { ReactElement, ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import type { PagedLoad } from '@/core/loading/usePagedLoad';
import { closeKeyboardOnDrag } from '@/platform/closeKeyboardOnDrag';
import type { ViewMode } from '@/ui/controls/ViewToggle';
import { List } from '@/ui/list/List';
import { rowCard } from '@/ui/list/rowCard';
import { usePagingLatch } from '@/ui/list/usePagingLatch';
import { StaggerItem } from '@/ui/motion/StaggerItem';
import type { ItemId } from '@/ui/motion/useStaggerEntrance';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

const GRID_COLUMNS = 3;

type Props<Item> = {
  view: ViewMode;
  /** Stays where it is when the view changes, as its toggle is far below the top. */
  keepsPlace?: boolean;
  items: Item[];
  keyOf: (item: Item) => string;
  renderItem: (item: Item) => ReactElement;
  pages: Omit<PagedLoad<unknown>, 'setItems'>;
  /** What narrows the list: a change allows another page without a scroll. */
  narrowedBy?: string;
  /** The rows whose entrance animation has played. */
  seen: Set<ItemId>;
  header: ReactNode;
  empty: ReactElement | null;
  refreshing: boolean;
  onRefresh: () => void;
  onEndReachedThreshold?: number;
};

/** The list of every segment of the Movies tab, as rows or as a grid of posters. */
export function FilmList<Item>(props: Props<Item>) {
  const { view, items, keyOf, renderItem, pages, narrowedBy, seen, ...others } = props;
  const { keepsPlace, header, empty, ...list } = others;
  const styles = useStyles(getStyles);
  const paging = usePagingLatch(pages, narrowedBy);
  const isGrid = view === 'grid';
  const columns = isGrid ? GRID_COLUMNS : 1;
  // A list that changed its own number of columns would have to start anew.
  const lines = Array.from({ length: Math.ceil(items.length / columns) }, (_, line) =>
    items.slice(line * columns, (line + 1) * columns),
  );
  return (
    <List
      key={keepsPlace ? undefined : view}
      tab="Movies"
      removeClippedSubviews
      {...closeKeyboardOnDrag}
      data={lines}
      keyExtractor={(line) => line.map(keyOf).join(':')}
      pages={pages}
      ListHeaderComponent={<View style={styles.header}>{header}</View>}
      ListEmptyComponent={empty}
      renderItem={({ item: line, index }) => (
        <View style={isGrid && styles.gridRow}>
          {line.map((item, column) => (
            <StaggerItem
              key={keyOf(item)}
              id={keyOf(item)}
              index={index * columns + column}
              seen={seen}
              style={isGrid ? styles.cell : styles.row}
            >
              {renderItem(item)}
            </StaggerItem>
          ))}
        </View>
      )}
      {...paging}
      {...list}
    />
  );
}

/** The placeholder of a loading segment. */
export function MoviesTabSkeleton({ view, isUpcoming }: { view: ViewMode; isUpcoming: boolean }) {
  const styles = useStyles(getStyles);
  const isGrid = view === 'grid';
  const Row = isUpcoming ? UpcomingRowSkeleton : LibraryListRowSkeleton;
  return (
    <View style={styles.skeleton}>
      <View style={isGrid && [styles.gridRow, styles.wrap]}>
        {Array.from({ length: isGrid ? 9 : 6 }, (_, index) =>
          isGrid ? <GridPosterSkeleton key={index} /> : <Row key={index} />,
        )}
      </View>
    </View>
  );
}

function GridPosterSkeleton() {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.cell, styles.lines]}>
      <View style={styles.poster}>
        <Skeleton borderRadius={radius.sm} style={styles.fill} />
      </View>
      <Skeleton width="85%" height={11} />
      <Skeleton width="55%" height={10} />
    </View>
  );
}

function LibraryListRowSkeleton({ pill, end }: { pill?: ReactNode; end?: ReactNode }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.card, styles.row]}>
      <Skeleton width={56} height={84} borderRadius={radius.sm} />
      <View style={[styles.fill, styles.lines]}>
        <Skeleton width="70%" height={14} />
        <Skeleton width={pill ? '45%' : '40%'} />
        {pill}
      </View>
      {end}
    </View>
  );
}

function UpcomingRowSkeleton() {
  return (
    <LibraryListRowSkeleton
      pill={<Skeleton width={70} height={16} borderRadius={8} />}
      end={<Skeleton width={18} height={18} borderRadius={9} />}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: { gap: spacing.md, paddingVertical: spacing.md },
    row: { marginBottom: 10 },
    gridRow: { flexDirection: 'row', marginHorizontal: -spacing.md / 2 },
    cell: {
      width: `${100 / GRID_COLUMNS}%`,
      paddingHorizontal: spacing.md / 2,
      marginBottom: spacing.lg,
    },
    skeleton: { flex: 1, padding: spacing.lg, overflow: 'hidden' },
    wrap: { flexWrap: 'wrap' },
    poster: { aspectRatio: 2 / 3 },
    fill: { flexGrow: 1 },
    lines: { gap: spacing.sm },
    card: rowCard(colors),
  });

import { CompletedRow } from '@/library/rows/CompletedRow';
import { GridCell } from '@/library/rows/GridCell';
import { LibraryListRow } from '@/library/rows/LibraryListRow';
import { ShowCard } from '@/library/rows/ShowCard';
import { UpcomingRow } from '@/library/rows/UpcomingRow';
import type { ShowRow } from '@/library/showRow';
import type { ViewMode } from '@/ui/controls/ViewToggle';

import type { ListedSegmentKey } from './segmentRows';

/** What each library row needs besides its data: all rows re-render when it changes. */
export type RowActions = {
  openShow: (row: ShowRow) => void;
  openEpisode: (row: ShowRow) => void;
  quickCheck: (row: ShowRow) => void;
  askAi: boolean;
  /** A timed viewing ran to its end and ticked the episode. */
  onTicked: () => void;
};

type Props = {
  row: ShowRow;
  segment: ListedSegmentKey;
  layout: ViewMode;
  now: Date;
  actions: RowActions;
  /** A tick of the row is starting. */
  isBusy: boolean;
};

/** Picks the row component for a segment and layout. */
export function SegmentItem({ row, segment, layout, now, actions, isBusy }: Props) {
  const { openShow } = actions;
  if (layout === 'grid') {
    return <GridCell row={row} onOpen={openShow} statusAt={segment === 'all' ? now : undefined} />;
  }
  switch (segment) {
    case 'continue':
      return (
        <ShowCard
          item={row}
          onOpen={openShow}
          onOpenEpisode={actions.openEpisode}
          onBump={actions.quickCheck}
          bumpBusy={isBusy}
          askAi={actions.askAi}
          onTicked={actions.onTicked}
        />
      );
    case 'waiting':
      return <UpcomingRow row={row} onOpen={openShow} now={now} />;
    case 'completed':
      return <CompletedRow row={row} onOpen={openShow} />;
    default:
      return (
        <LibraryListRow row={row} onOpen={openShow} now={now} showsStatus={segment === 'all'} />
      );
  }
}

import { CompletedRow } from '@/library/rows/CompletedRow';
import { GridCell } from '@/library/rows/GridCell';
import { LibraryListRow } from '@/library/rows/LibraryListRow';
import { ShowCard } from '@/library/rows/ShowCard';
import { UpcomingRow } from '@/library/rows/UpcomingRow';
import type { ShowRow } from '@/library/showRow';
import type { PlaybackSession } from '@/tracking/playback/session';
import type { ViewMode } from '@/ui/controls/ViewToggle';

import type { ListedSegmentKey } from './segmentRows';

/** The actions on library rows, and which of them are running. */
export type RowActions = {
  openShow: (row: ShowRow) => void;
  openEpisode: (row: ShowRow) => void;
  quickCheck: (row: ShowRow) => void;
  /** The row whose tick is starting. */
  busyId: string | null;
  sessions: ReadonlyMap<string, PlaybackSession>;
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
};

/** Picks the row component for a segment and layout. */
export function SegmentItem({ row, segment, layout, now, actions }: Props) {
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
          bumpBusy={actions.busyId === row.id}
          playback={actions.sessions.get(row.id)}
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

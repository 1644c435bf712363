import { sortItems } from '@/library/arrange/arrangeOptions';
import { viewSegment } from '@/library/segments/segmentRows';
import type { ShowRow } from '@/library/showRow';
import { selectActiveWatching } from '@/tracking/continue/selection';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { buildAttentionCategories } from '@/tracking/progress/attention';
import { statusAfterTvProgress } from '@/tracking/progress/statusRules';

import { libraryOf } from './data/libraryOf.ts';
import { median, ms, print } from './measure.ts';

const FRAME = 'target: one frame, 16 ms';

/** The rules that screens run over a whole library. */
export async function benchRules(): Promise<void> {
  print('Rules', ['time']);
  const now = new Date();
  const rows = libraryOf(5_000, now) as LibraryTvRow[];
  const pass = await median(20, () => {
    selectActiveWatching(rows, now);
    buildAttentionCategories(rows, now);
    for (const row of rows) {
      statusAfterTvProgress({
        nextCount: row.watched_count,
        realTotal: row.total_episodes,
        airedTotal: row.aired_episodes,
        hasNextEp: row.up_next_episode !== null,
      });
    }
  });
  print('Continue selection (Home, widget), status, 5,000 series', [ms(pass)], FRAME);

  const library = rows.slice(0, 2_000);
  const sort = (list: ShowRow[]) => sortItems(list, 'name', 'asc');
  const segments = ['continue', 'waiting', 'completed', 'planned', 'paused', 'all'] as const;
  for (const segment of segments) {
    const time = await median(20, () => viewSegment(segment, library, { sort }, now));
    print(`Library of 2,000 series, "${segment}" sorted by title`, [ms(time)], FRAME);
  }
}

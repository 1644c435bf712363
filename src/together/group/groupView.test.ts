import type { GroupItem } from '@/together/service/groupRecords';
import {
  applyOptimisticCurrentlyWatching,
  applyOptimisticMarkCompleted,
} from '@/together/service/itemMoves';

import { afterMove, type GroupState } from './groupView';

test('the progress is emptied only by a move that changes the current title', () => {
  const items = [
    { id: 'current', status: 'currently_watching' },
    { id: 'next', status: 'candidate' },
  ] as GroupItem[];
  const state = { items, progress: [{ watched: true }] } as GroupState;
  expect(afterMove(state, applyOptimisticMarkCompleted(items, 'next'))).not.toHaveProperty(
    'progress',
  );
  expect(afterMove(state, applyOptimisticCurrentlyWatching(items, 'next')).progress).toEqual([]);
});

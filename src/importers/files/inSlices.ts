import { pause } from '@/core/async/pause';

const WORK_MS = 30;

/** Works through the items in order, and gives the UI a turn in between. */
export async function inSlices<Item>(
  items: Iterable<Item>,
  work: (item: Item) => void,
): Promise<void> {
  let pausedAt = Date.now();
  for (const item of items) {
    work(item);
    if (Date.now() - pausedAt < WORK_MS) continue;
    await pause(0);
    pausedAt = Date.now();
  }
}

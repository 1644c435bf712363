import { alertWriteFailure, endGesture } from './rowWrites';
import type { Gesture } from './shownRow';
import type { TitlePageStore } from './titleState';

/** Stores ticks after those that could not be stored before; false when these are not stored. */
async function storeWithUnsaved(page: TitlePageStore, ticks: Gesture): Promise<boolean> {
  let isStored = false;
  try {
    for (const one of page.get().gestures) {
      if (!one.store || (one !== ticks && !one.isFailed)) continue;
      isStored = await one.store();
      endGesture(page, one);
    }
    return isStored;
  } catch (error) {
    ticks.isFailed = true;
    // Ticks on a list that nobody knows must not pass for the whole of it.
    if (!page.get().knowsTicks) endGesture(page, ticks);
    alertWriteFailure(error, 'save');
    return false;
  }
}

/** Stores ticks that show already, in turn; the hero waits for the end. */
export async function storeTicks(page: TitlePageStore, ticks: Gesture): Promise<boolean> {
  page.set({ saving: page.get().saving + 1 });
  const isStored = await page.inTurn(() => storeWithUnsaved(page, ticks));
  page.set({ saving: page.get().saving - 1 });
  return isStored;
}

import { chunk } from '@/core/backend/bulkReads';
import { logWarning } from '@/core/log';
import { byLastProgress } from '@/tracking/continue/selection';
import { refreshTvWakeRow } from '@/tracking/continue/wakeRefresh';
import { librarySeries } from '@/tracking/libraryStore';

const MAX_SERIES = 20;
const BATCH_SIZE = 5;

/**
 * Looks up the next episode of the series watched last. An import stores none, and Home itself looks up
 * only a few at each visit. Never rejects.
 */
export async function prepareHome(): Promise<void> {
  const { rows } = await librarySeries.load(0);
  const latest = rows
    .filter((row) => row.status === 'watching' && row.up_next_season === null)
    .sort(byLastProgress)
    .slice(0, MAX_SERIES);
  try {
    for (const batch of chunk(latest, BATCH_SIZE)) {
      await Promise.all(batch.map((row) => refreshTvWakeRow(row)));
    }
  } catch (error) {
    logWarning('[Import] series refresh failed:', error);
  }
}

import { librarySeries } from '@/tracking/libraryStore';
import { checkDueSeries, checks } from '@/tracking/refresh/dueSeries';

/**
 * Looks up the next episodes of the series watched last, which an import does not store. The others
 * follow in the background. Never rejects.
 */
export async function prepareHome(): Promise<void> {
  await librarySeries.load(0);
  void checkDueSeries();
  await checks.get().first;
}

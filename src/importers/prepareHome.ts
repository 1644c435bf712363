import { byLastProgress } from '@/tracking/continue/selection';
import { librarySeries } from '@/tracking/libraryStore';
import { refreshSeries } from '@/tracking/refresh/dueSeries';

const MAX_SERIES = 20;

/** Looks up the next episode of the series watched last, which an import does not store. Never rejects. */
export async function prepareHome(): Promise<void> {
  const { rows } = await librarySeries.load(0);
  const latest = rows
    .filter((row) => row.status === 'watching' && row.up_next_season === null)
    .sort(byLastProgress)
    .slice(0, MAX_SERIES);
  await refreshSeries(latest);
}

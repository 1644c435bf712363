import { useEffect, useEffectEvent, useRef } from 'react';

import { scheduleAfterUi } from '@/core/async/deferredWork';
import { logWarning } from '@/core/log';
import { applyPatches } from '@/library/mergeRows';
import type { ShowRow } from '@/library/showRow';
import type { Watchlist } from '@/library/useWatchlist';
import { checks } from '@/tracking/refresh/dueSeries';

import { enrichWatchlistClassifyMeta, needsClassifyMeta } from './classifyRows';

const CLASSIFY_ENRICH_DELAY_MS = 2_500;
const CLASSIFY_ENRICH_MAX_ROWS = 120;

/** Fetches missing languages and genres for the category filter whenever the row count changes. */
export function useClassifyEnrichment(rows: ShowRow[], setRows: Watchlist['setRows']): void {
  const tried = useRef(new Set<string>());

  const findCandidates = useEffectEvent(() =>
    rows.filter((row) => !tried.current.has(row.id) && needsClassifyMeta(row)),
  );

  useEffect(() => {
    async function enrich(isStale: () => boolean) {
      // The catalogue checks bring the same fields for most rows that lack them.
      await checks.get().running;
      if (isStale()) return;
      // Chosen after the delay, when the cached genre ids have arrived.
      const candidates = findCandidates();
      for (const row of candidates.slice(0, CLASSIFY_ENRICH_MAX_ROWS)) tried.current.add(row.id);
      try {
        await enrichWatchlistClassifyMeta(candidates, {
          limit: CLASSIFY_ENRICH_MAX_ROWS,
          isStale,
          onBatch: (patches) => setRows((held) => applyPatches(held, patches)),
        });
      } catch (error) {
        logWarning('[Shows] classify meta enrich failed:', error);
      }
    }

    return scheduleAfterUi(enrich, { androidDelayMs: CLASSIFY_ENRICH_DELAY_MS });
  }, [rows.length, setRows]);
}

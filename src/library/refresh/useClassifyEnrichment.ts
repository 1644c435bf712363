import { type Dispatch, type SetStateAction, useEffect, useEffectEvent, useRef } from 'react';

import { scheduleAfterUi } from '@/core/deferredWork';
import { errorMessage } from '@/core/errorMessage';

import { enrichWatchlistClassifyMeta, needsClassifyMeta } from '../classifyRows';
import { changeRows } from '../mergeRows';
import type { ShowRow } from '../showCategories';

const CLASSIFY_ENRICH_DELAY_MS = 2_500;
const CLASSIFY_ENRICH_MAX_ROWS = 120;

/** Fetches what tells a row's category where it is missing, each time rows came or went. */
export function useClassifyEnrichment(
  rows: ShowRow[],
  setRows: Dispatch<SetStateAction<ShowRow[]>>,
): void {
  const tried = useRef(new Set<string>());

  const findCandidates = useEffectEvent(() =>
    rows.filter((row) => !tried.current.has(row.id) && needsClassifyMeta(row)),
  );

  useEffect(() => {
    const candidates = findCandidates();
    if (!candidates.length) return;
    let isStale = false;

    async function enrich() {
      if (isStale) return;
      for (const row of candidates.slice(0, CLASSIFY_ENRICH_MAX_ROWS)) tried.current.add(row.id);
      try {
        await enrichWatchlistClassifyMeta(candidates, {
          limit: CLASSIFY_ENRICH_MAX_ROWS,
          isStale: () => isStale,
          onBatch: (patches) =>
            setRows((held) =>
              changeRows(held, (row) => (patches[row.id] ? { ...row, ...patches[row.id] } : row)),
            ),
        });
      } catch (error) {
        console.warn('[Shows] classify meta enrich failed:', errorMessage(error));
      }
    }

    scheduleAfterUi(enrich, { androidDelayMs: CLASSIFY_ENRICH_DELAY_MS });
    return () => {
      isStale = true;
    };
  }, [rows.length, setRows]);
}

import { useRef, useState } from 'react';

import { placeOf } from '@/catalog/episodeKeys';
import { captureUser } from '@/core/account/userChange';
import { deferAndroidTickWork } from '@/core/async/deferredWork';
import { useStableHandler } from '@/core/hooks/useStableHandler';
import { type LogTag, logWarning } from '@/core/log';
import { holdsPatch, type LibraryPatch, type LibraryTvRow } from '@/tracking/libraryRow';
import { resolveEffectiveUpNext, withEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';

import { markUpNextWatched, type TickResult } from './episodeTick';
import { optimisticTick } from './optimisticTick';

/** What asks the member about an episode; `useQuickFeedback` returns the app's. */
type TickPrompt = {
  askAboutTick: (row: LibraryTvRow, tick: TickResult & { ok: true }) => void;
  closeQuickFeedback: () => void;
};

type Options<Row> = {
  /** A thrown error is logged under this line. */
  tag?: LogTag;
  /** What the screen shows at once, until the tick is stored. */
  predict?: (row: Row) => LibraryPatch;
  /** Called once the tick is stored, with the row as it was ticked and what was written. */
  onStored?: (ticked: Row, updated: LibraryPatch) => void;
};

/** Returns the same list when the row holds the patch already, as after the merge of a published write. */
function patchRow<Row extends LibraryTvRow>(rows: Row[], id: string, patch: LibraryPatch): Row[] {
  const isChanged = rows.some((row) => row.id === id && !holdsPatch(row, patch));
  return isChanged ? rows.map((row) => (row.id === id ? { ...row, ...patch } : row)) : rows;
}

const upNextPlaceOf = (row: LibraryTvRow) => placeOf(resolveEffectiveUpNext(row));

function confirmation(row: LibraryTvRow, updated: LibraryPatch): string {
  const hasMoved =
    updated.up_next_season !== row.up_next_season ||
    updated.up_next_episode !== row.up_next_episode;
  return hasMoved && updated.up_next_season ? '✓ Up Next updated' : '✓ Episode marked as watched';
}

async function tick(row: LibraryTvRow, tag: LogTag): Promise<TickResult> {
  try {
    return await markUpNextWatched(row);
  } catch (error) {
    logWarning(tag, error);
    return { ok: false };
  }
}

/** Ticks the next episode of a row with one tap: optimistically, with a rollback on failure. */
export function useEpisodeQuickCheck<Row extends LibraryTvRow>(
  rows: Row[],
  setRows: (change: (rows: Row[]) => Row[]) => void,
  onTicked: (message: string) => void,
  prompt: TickPrompt,
  { tag = '[Shows] quickCheck failed:', predict = optimisticTick, onStored }: Options<Row> = {},
) {
  const inFlight = useRef(new Set<string>());
  const [busyId, setBusyId] = useState<string | null>(null);

  async function runQuickCheck(row: Row): Promise<void> {
    const isSameUser = captureUser();
    const patch = predict(row);
    setRows((rows) => patchRow(rows, row.id, patch));
    setBusyId((busy) => (busy === row.id ? null : busy));

    // The engine ticks what was up next at the tap; the row on screen is one episode further.
    const result = await tick(row, tag);
    inFlight.current.delete(row.id);
    if (!isSameUser()) return;
    if (!result.ok) {
      setRows((rows) => rows.map((current) => (current.id === row.id ? row : current)));
      prompt.closeQuickFeedback();
      return;
    }
    const { updated, enriched } = result;
    const ticked = row.status === 'rewatching' ? withEffectiveUpNext(row) : row;
    prompt.askAboutTick(ticked, result);
    setRows((rows) => patchRow(rows, row.id, updated));
    onStored?.(ticked, updated);
    onTicked(confirmation(ticked, updated));

    const added = await enriched;
    if (!added) return;
    // A newer tick has its own enrichment.
    const { last_progress_at } = updated;
    const isLast = (current: Row) =>
      current.id === row.id && holdsPatch(current, { last_progress_at });
    setRows((rows) => (rows.some(isLast) ? patchRow(rows, row.id, added) : rows));
  }

  /** The tap on a card; nothing happens while an earlier one on the same row is in progress. */
  function quickCheck(shown: Row): void {
    // The list renders in steps: a card may still show the episode after one whose tick was just refused.
    const row = rows.find(({ id }) => id === shown.id);
    if (!row || upNextPlaceOf(row) !== upNextPlaceOf(shown)) return;
    if (inFlight.current.has(row.id) || !canCheckUpNext(row)) return;
    inFlight.current.add(row.id);
    setBusyId(row.id);
    deferAndroidTickWork(() => runQuickCheck(row));
  }

  return {
    busyId,
    quickCheck: useStableHandler(quickCheck),
    isTicking: (id: string) => inFlight.current.has(id),
  };
}

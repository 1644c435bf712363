import type { LibraryChange } from '@/tracking/libraryChanges';
import { holdsPatch, isAhead } from '@/tracking/libraryRow';
import { librarySeries } from '@/tracking/libraryStore';
import type { RefreshedRow } from '@/tracking/refresh/processShow';
import { reconcileById } from '@/ui/list/reconcileById';

import type { ShowRow } from './showRow';

function mergeRow(held: ShowRow | undefined, read: ShowRow): ShowRow {
  if (!held || held === read) return read;
  // A write that ended while the read was under way.
  if (read.revision < held.revision) return held;
  if (isAhead(held, read)) {
    if (held.status === read.status) return held;
    return {
      ...held,
      status: read.status,
      show_status: read.show_status ?? held.show_status,
      next_air_date: read.next_air_date ?? held.next_air_date,
      next_air_stamp: read.next_air_stamp ?? held.next_air_stamp,
      next_season: read.next_season ?? held.next_season,
      next_episode: read.next_episode ?? held.next_episode,
      next_episode_name: read.next_episode_name ?? held.next_episode_name,
    };
  }
  // Genre ids and countries have no columns, so a read never brings them.
  const classification: Partial<ShowRow> = {};
  if (held.genre_ids) classification.genre_ids = held.genre_ids;
  if (held.origin_country) classification.origin_country = held.origin_country;
  return { ...classification, ...read };
}

/**
 * Merges a read into the rows on screen, in the read's order. Rows that it lacks are dropped,
 * unless it was cut short.
 */
export function commitWatchlist(held: ShowRow[], read: ShowRow[], cutShort = false): ShowRow[] {
  const heldById = new Map(held.map((row) => [row.id, row]));
  const merged = read.map((row) => mergeRow(heldById.get(row.id), row));
  if (cutShort) {
    const readIds = new Set(read.map((row) => row.id));
    merged.push(...held.filter((row) => !readIds.has(row.id)));
  }
  return reconcileById(held, merged);
}

/** Merges a write of the user into the rows on screen. */
export function mergeChange(held: ShowRow[], change: LibraryChange): ShowRow[] {
  return commitWatchlist(held, librarySeries.applyChange(held, change));
}

/** Merges newer copies of some rows; none is added or removed. */
export function replaceRows(held: ShowRow[], read: ShowRow[]): ShowRow[] {
  const readById = new Map(read.map((row) => [row.id, row]));
  return changeRows(held, (row) => mergeRow(row, readById.get(row.id) ?? row));
}

/** Applies a change to each row. Returns the same array when none changed. */
function changeRows(rows: ShowRow[], change: (row: ShowRow) => ShowRow): ShowRow[] {
  const changed = rows.map(change);
  return changed.some((row, index) => row !== rows[index]) ? changed : rows;
}

/** Patches by row id. */
export type RowPatches = Record<string, Partial<ShowRow>>;

export function applyPatches(rows: ShowRow[], patches: RowPatches): ShowRow[] {
  return reconcileById(
    rows,
    rows.map((row) => (patches[row.id] ? { ...row, ...patches[row.id] } : row)),
  );
}

/** Merges the results of catalogue checks, skipping rows that were ticked meanwhile. */
export function applyRefreshPatches(rows: ShowRow[], refreshed: RefreshedRow[]): ShowRow[] {
  const byId = new Map(refreshed.map((result) => [result.row.id, result]));
  return changeRows(rows, (row) => {
    const result = byId.get(row.id);
    if (!result || holdsPatch(row, result.patch)) return row;
    // The time tells a tick that is still being stored, the revision one with an earlier date.
    const { last_progress_at, revision } = result.row;
    const isTicked =
      !holdsPatch(row, { last_progress_at }) || row.revision > (result.patch.revision ?? revision);
    return isTicked ? row : ({ ...row, ...result.patch } as ShowRow);
  });
}

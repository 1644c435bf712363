import { getCurrentUserId } from '@/core/account/currentUser';
import { captureUser, onUserChange } from '@/core/account/userChange';
import { deviceStorage } from '@/core/deviceStorage';
import { logWarning } from '@/core/log';
import { isExpired } from '@/core/values/calendarDay';
import { fetchWatchlistRows } from '@/tracking/fetchWatchlist';
import { libraryChangedAt, recheckLibrary, onLibraryChange } from '@/tracking/libraryChanges';
import type { LibraryRow } from '@/tracking/libraryRow';
import { loadLibrary } from '@/tracking/libraryStore';
import { markUpNextWatched, type TickResult } from '@/tracking/ticks/episodeTick';
import { dateFilms } from '@/tracking/upcoming/upcoming';
import { upcomingEpisodes } from '@/tracking/upcoming/upNextItems';

import { buildContinue, buildWatchlist, mapUpcoming, type WidgetRow } from './widgetRows';

const SNAPSHOT_KEY = 'vondrel.widget.snapshot.v1';
const SNAPSHOT_TTL_MS = 60_000;

export type WidgetList = 'continue' | 'upcomingShows' | 'watchlist' | 'upcomingMovies';

/** All that the widgets show. A stored one may lack members. */
export type WidgetSnapshot = Partial<
  { signedOut: boolean; updatedAt: number; userId: string } & Record<WidgetList, WidgetRow[]>
>;

type BuildOptions = {
  /** After this long the library is compared with the backend again; this device's own writes always show. */
  libraryAgeMs?: number;
};

function emptySnapshot(signedOut: boolean): WidgetSnapshot {
  const lists = { continue: [], upcomingShows: [], watchlist: [], upcomingMovies: [] };
  return { signedOut, updatedAt: Date.now(), ...lists };
}

export async function readSnapshot(): Promise<WidgetSnapshot | null> {
  try {
    return JSON.parse((await deviceStorage.getItem(SNAPSHOT_KEY)) ?? 'null');
  } catch {
    return null;
  }
}

export async function writeSnapshot(snapshot: WidgetSnapshot): Promise<void> {
  await deviceStorage.setItem(SNAPSHOT_KEY, JSON.stringify(snapshot));
}

/** The member's own writes since the series were last read; null for a removed row. */
const written = new Map<string, LibraryRow | null>();
onLibraryChange(({ written: rows = [], removedIds = [] }) => {
  for (const row of rows) written.set(row.id, row);
  for (const id of removedIds) written.set(id, null);
});
onUserChange(() => written.clear());

function withOwnWrites(stored: WidgetSnapshot): WidgetSnapshot {
  const rows = stored.continue?.flatMap((row) => {
    const newer = written.get(row.id);
    if (newer === undefined) return [row];
    return newer ? buildContinue([newer]) : [];
  });
  return { ...stored, continue: rows };
}

/** A list whose titles or dates can't be read stays as this member last saw it. */
async function buildLists(userId: string, maxAgeMs: number): Promise<WidgetSnapshot> {
  // A change from here on may be missing.
  const updatedAt = Date.now();
  const [series, films] = await loadLibrary(maxAgeMs);
  if (!series.cutShort) written.clear();
  const datedFilms = films.cutShort
    ? null
    : await dateFilms(films.rows).catch((error) => {
        logWarning('[widget] coming films failed:', error);
        return null;
      });
  const snapshot: WidgetSnapshot = { ...emptySnapshot(false), updatedAt, userId };
  if (series.cutShort || !datedFilms) {
    const stored = await readSnapshot();
    if (stored?.userId === userId) Object.assign(snapshot, withOwnWrites(stored));
    // The next event tries again.
    snapshot.updatedAt = 0;
  }
  if (!series.cutShort) {
    snapshot.continue = buildContinue(series.rows);
    snapshot.upcomingShows = mapUpcoming(upcomingEpisodes(series.rows));
  }
  if (datedFilms) snapshot.upcomingMovies = mapUpcoming(datedFilms);
  if (!series.cutShort && !films.cutShort) {
    snapshot.watchlist = buildWatchlist([...series.rows, ...films.rows]);
  }
  return snapshot;
}

/** Builds and stores a new snapshot. Throws when the user can't be checked: offline is not signed out. */
export async function buildSnapshot({
  libraryAgeMs = SNAPSHOT_TTL_MS,
}: BuildOptions = {}): Promise<WidgetSnapshot> {
  const isSameUser = captureUser();
  const userId = await getCurrentUserId();
  const snapshot = userId ? await buildLists(userId, libraryAgeMs) : emptySnapshot(true);
  if (!isSameUser()) return buildSnapshot({ libraryAgeMs });
  await writeSnapshot(snapshot);
  return snapshot;
}

/** The stored snapshot while it is young enough or a build fails, else a new one. Never rejects. */
export async function ensureSnapshot({
  maxAgeMs = SNAPSHOT_TTL_MS,
  ...build
}: BuildOptions & { maxAgeMs?: number } = {}): Promise<WidgetSnapshot> {
  const stored = await readSnapshot();
  const updatedAt = stored?.updatedAt ?? 0;
  const isFresh = updatedAt >= libraryChangedAt() && !isExpired(updatedAt, maxAgeMs);
  if (stored && isFresh) return stored;
  return buildSnapshot(build).catch(() => (stored ? withOwnWrites(stored) : emptySnapshot(false)));
}

/**
 * Ticks the up next of a library row; false when it could not be ticked, or is no longer the episode
 * that the widget shows.
 */
export async function checkUpNextFromWidget(
  id: string,
  shownEpisode?: unknown,
): Promise<false | Extract<TickResult, { ok: true }>> {
  try {
    if (!id || !(await getCurrentUserId())) return false;
    // Also after a refusal, the next build shows the row as the backend has it.
    recheckLibrary();
    const [row] = await fetchWatchlistRows('tv', [id]);
    // Another device may have ticked it since.
    if (shownEpisode && row && buildContinue([row])[0]?.line1 !== shownEpisode) return false;
    const tick = row && (await markUpNextWatched(row));
    return tick?.ok ? tick : false;
  } catch {
    return false;
  }
}

import { countWatched, type EpisodeKey } from '@/catalog/episodeKeys';
import type { LibraryStatus } from '@/core/backend/database';
import { DAY_MS } from '@/core/values/calendarDay';
import { hasCountWithoutKeys, keysOrAssumed, renumberedKeys } from '@/tracking/countedProgress';
import { without } from '@/tracking/keyChange';
import { isFollowed, type LibraryPatch, NO_UP_NEXT } from '@/tracking/libraryRow';
import type { SeasonFacts } from '@/tracking/showFacts';

import type { KnownRow } from './library';

/** Stands in for an unknown progress time: old enough not to look like recent watching. */
export const DEFAULT_PROGRESS_AT = new Date(Date.now() - 90 * DAY_MS).toISOString();

/** What an export says about one series. */
export type ImportedSeries = {
  keys: EpisodeKey[];
  /** The export's own count, which stands in when no episodes are named. */
  seenCount: number;
  /** The number of aired episodes, when the export has it. */
  airedEpisodes?: number | null;
  lastWatchedAt: string | null;
  /** The member has put the series away. */
  isStopped?: boolean;
};

function computeImportStatus(
  watchedCount: number,
  total: number,
  isTotalConfirmed: boolean,
): LibraryStatus {
  if (watchedCount <= 0) return 'planned';
  return isTotalConfirmed && total > 0 && watchedCount >= total ? 'completed' : 'watching';
}

/** The row's own keys, then the new ones. */
const joinKeys = (own: EpisodeKey[], imported: EpisodeKey[]) => [...new Set([...own, ...imported])];

/** The progress time to send: only a real one that is later than the row's own. */
function laterProgress(row: KnownRow | undefined, time: string | null) {
  const own = row?.last_progress_at;
  return time && (!own || Date.parse(time) > Date.parse(own)) ? { last_progress_at: time } : {};
}

/**
 * Whether the member added the series here after the last watch in the export. Setting it aside
 * leaves no date, but came later still.
 */
const wasAddedAfter = (row: KnownRow | undefined, { lastWatchedAt }: ImportedSeries) =>
  Boolean(row && !row.is_imported && Date.parse(row.created_at) > Date.parse(lastWatchedAt ?? ''));

/** Whether the export names fewer episodes than a row without keys counts. */
export function namesFewerThanCounted({ keys }: ImportedSeries, row: KnownRow): boolean {
  return (
    keys.length > 0 &&
    hasCountWithoutKeys({ ...row, media_type: 'tv' }) &&
    countWatched(keys) < row.watched_count
  );
}

/**
 * Whether each of the two has episodes that the other lacks. They can be the same ones in old and
 * new numbers.
 */
export function hasOtherEpisodes(keys: EpisodeKey[], own: EpisodeKey[]): boolean {
  return without(keys, own).length > 0 && without(own, keys).length > 0;
}

/** The export's keys in the numbers of the row, which a tick renews after TMDB has merged seasons. */
function keysAsInRow(
  { keys, lastWatchedAt }: ImportedSeries,
  own: EpisodeKey[],
  seasons?: SeasonFacts[] | null,
): EpisodeKey[] {
  const exported = { watched_episodes: keys, last_progress_at: lastWatchedAt };
  const renumbered = renumberedKeys({ media_type: 'tv', ...exported }, seasons);
  const isInRow = without(renumbered, keys).some((key) => own.includes(key));
  return isInRow ? renumbered : keys;
}

/**
 * A row with keys is recounted from them at its next refresh, so a bare count becomes keys first.
 * When the seasons can't account for the count, the row stays without keys.
 */
function keysAfterImport(series: ImportedSeries, row?: KnownRow, seasons?: SeasonFacts[] | null) {
  const own = row?.watched_episodes ?? [];
  if (!row || !namesFewerThanCounted(series, row))
    return joinKeys(own, keysAsInRow(series, own, seasons));
  const counted = keysOrAssumed({ ...row, media_type: 'tv' }, seasons);
  if (countWatched(counted) < row.watched_count) return [];
  return joinKeys(counted, keysAsInRow(series, counted, seasons));
}

/** Where the member is in a series. New ticks make it outdated, and the next refresh works it out again. */
const UNKNOWN_POSITION = {
  ...NO_UP_NEXT,
  last_watched_season: null,
  last_watched_episode: null,
  last_watched_episode_name: null,
  behind_count: null,
  // With it, screens would offer the episode after the last watched one, which may not exist.
  aired_episodes: null,
  // Due at once, however recently it was checked.
  next_checked_at: null,
} satisfies LibraryPatch;

/** The progress columns of a series after an import. What the row already has is never lost. */
export function seriesProgress(
  series: ImportedSeries,
  row?: KnownRow,
  seasons?: SeasonFacts[] | null,
) {
  const keys = keysAfterImport(series, row, seasons);
  const regular = countWatched(keys);
  const ownCount = row?.watched_count ?? 0;
  const ownTotal = row?.total_episodes ?? 0;
  const aired = series.airedEpisodes ?? 0;
  const total =
    [ownTotal, aired].find((known) => known > 0) ??
    Math.max(regular, series.seenCount, ownCount, 1);
  // An import completes a series before the library's first refresh knows its status.
  const isOwnTotalConfirmed = Boolean(row?.show_status) || row?.status === 'completed';
  const isTotalConfirmed = ownTotal > 0 ? isOwnTotalConfirmed : aired > 0;
  const count = Math.max(ownCount, Math.min(keys.length ? regular : series.seenCount, total));
  const hasNewTicks = count > ownCount || keys.length > (row?.watched_episodes.length ?? 0);
  const progress = laterProgress(row, series.lastWatchedAt ?? (row ? null : DEFAULT_PROGRESS_AT));
  const computed = computeImportStatus(count, total, isTotalConfirmed);
  // The later of export and row decides whether an unfinished series is set aside.
  const ownChoice = isFollowed(row) ? null : row?.status;
  const isExportLater = progress.last_progress_at && !(ownChoice && wasAddedAfter(row, series));
  const setAside = isExportLater ? series.isStopped && 'dropped' : ownChoice;
  const status = computed === 'completed' ? computed : setAside || computed;
  return {
    ...(row && hasNewTicks && UNKNOWN_POSITION),
    watched_episodes: keys,
    watched_count: count,
    status: row?.status && (row.status === 'rewatching' || !hasNewTicks) ? row.status : status,
    ...(total !== ownTotal && { total_episodes: total }),
    ...progress,
  } satisfies LibraryPatch;
}

/** The columns of a title that counts as seen. */
export function seenProgress(time: string | null, row?: KnownRow) {
  return {
    ...(row?.media_type === 'tv' && UNKNOWN_POSITION),
    status: 'completed',
    watched_count: 1,
    ...laterProgress(row, time),
  } satisfies LibraryPatch;
}

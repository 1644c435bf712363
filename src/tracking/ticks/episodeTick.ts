import { placeOf } from '@/catalog/episodeKeys';
import { getCachedTvRecord } from '@/catalog/tmdb';
import { bumpEpoch } from '@/core/loading/epochs';
import { logWarning } from '@/core/log';
import { requestBadgeEvaluation } from '@/core/rewardSignals';
import { renumberedKeys } from '@/tracking/countedProgress';
import {
  finishedRewatchUpdate,
  type LibraryPatch,
  type LibraryRow,
  type ProgressRow,
} from '@/tracking/libraryRow';
import { isPlaceStillToAir } from '@/tracking/progress/airInstant';
import { resolveEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';
import { changeProgress } from '@/tracking/progressWrites';
import { episodeMinutes } from '@/tracking/seriesFields';
import { positionOf } from '@/tracking/showFacts';
import { keepLastProgressAt, WATCH_DATE_MODE } from '@/tracking/watchLog/watchDates';
import { watchLogChanges } from '@/tracking/watchLog/watchLog';

import { rewatchPatch } from './rewatchPass';
import { resolveTickedEpisode } from './tickedEpisode';
import { countOneMore, episodeTick, isTickStored, type Ticked } from './tickRules';
import { enrichUpNextAfterTick, nameRewatchUpNext } from './upNextEnrichment';

export type TickResult =
  | {
      ok: true;
      updated: LibraryPatch;
      /** Null for a film, or when only the count of a series went up. */
      ticked: Ticked | null;
      /** The later patch from the catalogue, such as the name of the next episode. */
      enriched?: Promise<LibraryPatch | null>;
      error?: undefined;
    }
  | { ok: false; updated?: undefined; enriched?: undefined; error?: string };

type TickableRow = ProgressRow & Pick<LibraryRow, 'id' | 'tmdb_id'>;

const NOT_AIRED = { ok: false, error: "That episode hasn't aired yet." } as const;

/** A playback session and when its time was up, which may be hours ago: the app can have been closed. */
type Viewing = { id: string; endedAt: Date; minutes: number };

/**
 * Marks the next episode of a library row, or its film, as watched. With a playback session, the same write
 * ends that session; nothing is written when it has ended already.
 */
export async function markUpNextWatched(row: TickableRow, viewing?: Viewing): Promise<TickResult> {
  const isInPass = row.status === 'rewatching';
  const upNext = row.media_type === 'tv' ? resolveEffectiveUpNext(row) : null;
  if (!upNext) {
    const isRewatch = isInPass && row.media_type !== 'tv';
    return storeTick({ shown: row, ticked: null, isRewatch, viewing });
  }
  if (!isInPass && !canCheckUpNext(row)) return NOT_AIRED;
  const ticked = await resolveTickedEpisode(row, upNext);
  if (ticked) return storeTick({ shown: row, ticked, isRewatch: isInPass, viewing });
  bumpEpoch('watchlist');
  return NOT_AIRED;
}

type Tick = { shown: TickableRow; ticked: Ticked | null; isRewatch: boolean; viewing?: Viewing };

/** Whether the stored row already holds the tick, because the screen showed an old copy of the row. */
function isRepeated({ shown, ticked, isRewatch }: Tick, stored: LibraryRow): boolean {
  if (ticked) return isTickStored(stored, ticked, isRewatch);
  return !isRewatch && stored.watched_count > (shown.watched_count ?? 0);
}

async function tickPatch(tick: Tick, stored: LibraryRow, now: Date): Promise<LibraryPatch> {
  const { ticked, isRewatch } = tick;
  const details = getCachedTvRecord(stored.tmdb_id);
  if (ticked) {
    return isRewatch
      ? rewatchPatch(stored, ticked, now)
      : episodeTick(stored, ticked, details, now);
  }
  if (isRewatch) return finishedRewatchUpdate(stored.rewatch_count, now);
  const watched_count = stored.watched_count - Number(isRepeated(tick, stored));
  return countOneMore({ ...stored, watched_count }, now);
}

/** How long the watch took, if that is known without a request; else the row's columns count. */
function knownMinutes({ shown, ticked, viewing }: Tick) {
  if (viewing) return viewing.minutes;
  const details = ticked && getCachedTvRecord(shown.tmdb_id);
  if (!details) return null;
  const last = details.last_episode_to_air;
  const isLast = placeOf(ticked) === placeOf(positionOf(last));
  return (isLast && last?.runtime) || episodeMinutes(details);
}

/** Writes the tick over the stored row, of which `shown` may be an old copy, and logs the watch. */
async function storeTick(tick: Tick): Promise<TickResult> {
  const { shown, ticked, isRewatch, viewing } = tick;
  const now = new Date();
  try {
    const { before, written } = await changeProgress(shown.id, async (row) => {
      const seasons = getCachedTvRecord(row.tmdb_id)?.seasons;
      const stored = isRewatch ? row : { ...row, watched_episodes: renumberedKeys(row, seasons) };
      // A pass that began or ended on another device changes what the tick means.
      if ((stored.status === 'rewatching') !== (shown.status === 'rewatching')) return null;
      if (!isRewatch && isPlaceStillToAir(stored, placeOf(ticked), now)) return null;
      const patch = await tickPatch(tick, stored, now);
      const watched = {
        ...(ticked ?? { season: null, episode: null }),
        runtime: knownMinutes(tick),
      };
      const added = isRepeated(tick, stored) ? [] : [watched];
      const otherDate = viewing?.endedAt ?? now;
      const choice = { isRewatch, mode: WATCH_DATE_MODE.OTHER, otherDate };
      // Other ticks keep their own time: it tells whether a write without a response has arrived.
      if (viewing) patch.last_progress_at = keepLastProgressAt(stored, otherDate.toISOString());
      return { ...patch, ...watchLogChanges(stored, { added, viewing: viewing?.id }, choice) };
    });
    if (!written) {
      // The screen shows an old row: make it reload.
      bumpEpoch('watchlist');
      return { ok: false };
    }
    const enriched = ticked ? enrich({ ...before, ...written }, isRewatch) : undefined;
    requestBadgeEvaluation();
    return { ok: true, updated: written, ticked, enriched };
  } catch (error) {
    logWarning(`[progress] ${tickName(ticked !== null, isRewatch)} failed:`, error);
    return { ok: false };
  }
}

async function enrich(row: LibraryRow, isRewatch: boolean): Promise<LibraryPatch | null> {
  try {
    if (isRewatch) return await nameRewatchUpNext(row);
    // Without keys the catalogue would put the up next back to the first episode.
    if (!row.watched_episodes.length) return null;
    return await enrichUpNextAfterTick(row, row.watched_episodes);
  } catch (error) {
    logWarning('[progress] up-next enrich crashed:', error);
    return null;
  }
}

function tickName(isEpisode: boolean, isRewatch: boolean): string {
  if (isEpisode) return isRewatch ? 'rewatch up-next bump' : 'up-next bump';
  return isRewatch ? 'rewatch movie complete' : 'plain bump';
}

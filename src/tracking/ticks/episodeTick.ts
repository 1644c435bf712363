import { getCachedDetails } from '@/catalog/tmdb';
import { logWarning } from '@/core/log';
import { requestBadgeEvaluation } from '@/core/rewardSignals';
import { episodePos } from '@/tracking/episodeKeys';
import { bumpLibraryRows } from '@/tracking/libraryChanges';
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
import { logEpisodesWatched, logMissingWatches } from '@/tracking/watchLog/watchLog';

import { resolveTickedEpisode } from './tickedEpisode';
import { countOneMore, episodeTick, isTickStored, rewatchTick, type Ticked } from './tickRules';
import { enrichUpNextAfterTick, nameRewatchUpNext } from './upNextEnrichment';

export type TickResult =
  | {
      ok: true;
      updated: LibraryPatch;
      /** The later patch from the catalogue, such as the name of the next episode. */
      enriched?: Promise<LibraryPatch | null>;
      error?: undefined;
    }
  | { ok: false; updated?: undefined; enriched?: undefined; error?: string };

type TickableRow = ProgressRow & Pick<LibraryRow, 'id' | 'tmdb_id'>;

const NOT_AIRED = { ok: false, error: "That episode hasn't aired yet." } as const;

/** Marks the next episode of a library row, or its film, as watched. */
export async function markUpNextWatched(row: TickableRow): Promise<TickResult> {
  const isInPass = row.status === 'rewatching';
  const upNext = row.media_type === 'tv' ? resolveEffectiveUpNext(row) : null;
  if (!upNext) return storeTick(row, null, isInPass && row.media_type !== 'tv');
  if (!isInPass && !canCheckUpNext(row)) return NOT_AIRED;
  const ticked = await resolveTickedEpisode(row, upNext);
  if (ticked) return storeTick(row, ticked, isInPass);
  bumpLibraryRows([row.id]);
  return NOT_AIRED;
}

function tickPatch(stored: LibraryRow, ticked: Ticked | null, isRewatch: boolean, now: Date) {
  const details = getCachedDetails('tv', stored.tmdb_id);
  if (ticked) {
    return isRewatch ? rewatchTick(stored, ticked, now) : episodeTick(stored, ticked, details, now);
  }
  return isRewatch ? finishedRewatchUpdate(stored.rewatch_count, now) : countOneMore(stored, now);
}

/** Writes the tick over the stored row, of which `shown` may be an old copy, and logs the watch. */
async function storeTick(
  shown: TickableRow,
  ticked: Ticked | null,
  isRewatch: boolean,
): Promise<TickResult> {
  const now = new Date();
  const place = episodePos(ticked?.season, ticked?.episode);
  const entries = [ticked ?? { season: null, episode: null }];
  let before: LibraryRow | undefined;
  let updated: (LibraryPatch & { revision: number }) | null;
  try {
    updated = await changeProgress<LibraryPatch>(shown.id, (stored) => {
      // A pass that began or ended on another device changes what the tick means.
      if ((stored.status === 'rewatching') !== (shown.status === 'rewatching')) return null;
      if (!isRewatch && isPlaceStillToAir(stored, place, now)) return null;
      before = stored;
      return tickPatch(stored, ticked, isRewatch, now);
    });
  } catch (error) {
    logWarning(`[progress] ${tickName(ticked !== null, isRewatch)} failed:`, error);
    // The write may have arrived although its response did not.
    if (before) void logMissingWatches(before, entries, { isRewatch });
    return { ok: false };
  }
  if (!before || !updated) {
    // The screen shows an old row: make it reload.
    bumpLibraryRows([shown.id]);
    return { ok: false };
  }

  // Stored already by another device, which has logged it, or by an attempt that seemed to fail.
  const isRepeat = ticked
    ? isTickStored(before, ticked, isRewatch)
    : before.status === 'completed' && shown.status !== 'completed';
  void (isRepeat ? logMissingWatches : logEpisodesWatched)(before, entries, { isRewatch });
  const enriched = ticked ? enrich({ ...before, ...updated }, isRewatch) : undefined;
  requestBadgeEvaluation();
  return { ok: true, updated, enriched };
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

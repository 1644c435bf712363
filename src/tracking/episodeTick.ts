import { getCachedDetails, getTvShowDetails } from '@/catalog/tmdb';
import { bumpEpoch } from '@/core/epochs';
import { errorMessage } from '@/core/errorMessage';
import { requestBadgeEvaluation } from '@/core/rewardSignals';

import { isAirDateOnOrBeforeToday } from './airSchedule';
import { resolveEffectiveUpNext } from './effectiveUpNext';
import { watchedKeyIncludes } from './episodeKeys';
import {
  finishedRewatchUpdate,
  type LibraryPatch,
  type LibraryRow,
  type ProgressRow,
} from './libraryRow';
import { changeProgress } from './progressWrites';
import { canCheckUpNext } from './releaseTests';
import { regularSeasons } from './showFacts';
import { countOneMore, episodeTick, rewatchTick, type Ticked } from './tickRules';
import { resolveUpNextEpisode } from './upNext';
import { enrichUpNextAfterTick } from './upNextEnrichment';
import { logEpisodesWatched, type LoggedRow } from './watchLog';

export type TickResult =
  | { ok: true; updated: LibraryPatch; error?: undefined }
  | { ok: false; updated?: undefined; error?: string };

type TickableRow = ProgressRow & LoggedRow;

/**
 * An up next that is only inferred from the row's counts may lie behind the end of its season, so the
 * catalogue has the word, if it answers; null when it knows of none that has aired.
 */
async function confirmInferred(row: TickableRow, upNext: Ticked): Promise<Ticked | null> {
  const details = await getTvShowDetails(row.tmdb_id).catch(() => null);
  if (!details) return upNext;
  const seasons = regularSeasons(details.seasons);
  const found = resolveUpNextEpisode(seasons, row.watched_episodes, details);
  const isAhead = found?.air_date && !isAirDateOnOrBeforeToday(found.air_date);
  return isAhead ? null : found;
}

/** Marks the next episode of a library row, or its film, as watched. */
export async function markUpNextWatched(row: TickableRow): Promise<TickResult> {
  const isSeries = row.media_type === 'tv';
  const upNext = isSeries ? resolveEffectiveUpNext(row) : null;
  const isInferred = upNext?.inferred && row.status !== 'rewatching';
  const ticked = isInferred ? await confirmInferred(row, upNext) : upNext;
  const isRewatch = row.status === 'rewatching' && (!isSeries || ticked !== null);
  if (upNext && !isRewatch && (!ticked || !canCheckUpNext(row))) {
    return { ok: false, error: "That episode hasn't aired yet." };
  }

  const now = new Date();
  let stored: LibraryRow | undefined;
  let updated: (LibraryPatch & { revision: number }) | null;
  try {
    updated = await changeProgress(row.id, (current) => {
      stored = current;
      // A pass that began or ended on another device gives the tick another meaning.
      if ((current.status === 'rewatching') !== (row.status === 'rewatching')) return null;
      if (!ticked) {
        return isRewatch
          ? finishedRewatchUpdate(current.rewatch_count, now)
          : countOneMore(current, now);
      }
      if (isRewatch) return rewatchTick(current, ticked, now);
      return episodeTick(current, ticked, getCachedDetails('tv', current.tmdb_id), now);
    });
  } catch (error) {
    console.warn(`[progress] ${nameOf(ticked !== null, isRewatch)} failed:`, errorMessage(error));
    return { ok: false };
  }
  if (!stored || !updated) {
    // The screen shows an old row; this has it load the new one.
    bumpEpoch('watchlist');
    return { ok: false };
  }

  const entry = {
    season: ticked?.season ?? null,
    episode: ticked?.episode ?? null,
    name: ticked?.name,
  };
  // Another screen or device may have ticked and logged this very episode in the meantime.
  const isLogged =
    ticked !== null &&
    !isRewatch &&
    watchedKeyIncludes(stored.watched_episodes, ticked.season, ticked.episode);
  if (!isLogged) logEpisodesWatched(stored, [entry], { isRewatch }).catch(() => {});
  if (ticked && !isRewatch) {
    enrichUpNextAfterTick(
      { ...stored, ...updated } as LibraryRow,
      updated.watched_episodes ?? [],
    ).catch((error) => console.warn('[progress] up-next enrich crashed:', errorMessage(error)));
  }
  bumpEpoch('watchlist');
  requestBadgeEvaluation();
  return { ok: true, updated };
}

function nameOf(isEpisode: boolean, isRewatch: boolean): string {
  if (isEpisode) return isRewatch ? 'rewatch up-next bump' : 'up-next bump';
  return isRewatch ? 'rewatch movie complete' : 'plain bump';
}

import { getCachedDetails, getTvShowDetails } from '@/catalog/tmdb';
import { logWarning } from '@/core/log';
import { requestBadgeEvaluation } from '@/core/rewardSignals';
import { watchedKeyIncludes } from '@/tracking/episodeKeys';
import { bumpLibraryRows } from '@/tracking/libraryChanges';
import {
  finishedRewatchUpdate,
  type LibraryPatch,
  type LibraryRow,
  type ProgressRow,
} from '@/tracking/libraryRow';
import { isAirDateOnOrBeforeToday } from '@/tracking/progress/airSchedule';
import { type EffectiveUpNext, resolveEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';
import { changeProgress } from '@/tracking/progressWrites';
import { regularSeasons } from '@/tracking/showFacts';
import { resolveUpNextEpisode } from '@/tracking/upNext';
import { logEpisodesWatched, type LoggedRow } from '@/tracking/watchLog/watchLog';

import { countOneMore, episodeTick, rewatchTick, type Ticked } from './tickRules';
import { enrichUpNextAfterTick } from './upNextEnrichment';

export type TickResult =
  | {
      ok: true;
      updated: LibraryPatch;
      /** What the catalogue then adds to it, such as the name of the next episode. */
      enriched?: Promise<LibraryPatch | null>;
      error?: undefined;
    }
  | { ok: false; updated?: undefined; enriched?: undefined; error?: string };

type TickableRow = ProgressRow & Omit<LoggedRow, 'user_id'>;

/**
 * An up next that was only counted on, which shows in its missing name, may lie behind the end of its
 * season, so the catalogue has the word, if it answers; null when it knows of none that has aired.
 */
async function confirmCounted(row: TickableRow, upNext: EffectiveUpNext): Promise<Ticked | null> {
  const details = await getTvShowDetails(row.tmdb_id).catch(() => null);
  if (!details) return upNext;
  const seasons = regularSeasons(details.seasons);
  const season = seasons.find(({ season_number }) => season_number === upNext.season);
  if (!upNext.inferred && upNext.episode <= (season?.episode_count ?? 0)) return upNext;
  const found = resolveUpNextEpisode(seasons, row.watched_episodes, details);
  const isAhead = found?.air_date && !isAirDateOnOrBeforeToday(found.air_date);
  return isAhead ? null : found;
}

/** Marks the next episode of a library row, or its film, as watched. */
export async function markUpNextWatched(row: TickableRow): Promise<TickResult> {
  const isSeries = row.media_type === 'tv';
  const upNext = isSeries ? resolveEffectiveUpNext(row) : null;
  const isCounted = upNext && !upNext.name && row.status !== 'rewatching';
  const ticked = isCounted ? await confirmCounted(row, upNext) : upNext;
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
    logWarning(`[progress] ${nameOf(ticked !== null, isRewatch)} failed:`, error);
    return { ok: false };
  }
  if (!stored || !updated) {
    // The screen shows an old row; this has it load the new one.
    bumpLibraryRows([row.id]);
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
  const enriched =
    ticked && !isRewatch ? enrich({ ...stored, ...updated } as LibraryRow) : undefined;
  requestBadgeEvaluation();
  return { ok: true, updated, enriched };
}

async function enrich(row: LibraryRow): Promise<LibraryPatch | null> {
  try {
    return await enrichUpNextAfterTick(row, row.watched_episodes ?? []);
  } catch (error) {
    logWarning('[progress] up-next enrich crashed:', error);
    return null;
  }
}

function nameOf(isEpisode: boolean, isRewatch: boolean): string {
  if (isEpisode) return isRewatch ? 'rewatch up-next bump' : 'up-next bump';
  return isRewatch ? 'rewatch movie complete' : 'plain bump';
}

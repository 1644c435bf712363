import { countWatched } from '@/catalog/episodeKeys';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { LibraryStatus } from '@/core/backend/database';
import { keysForProgress } from '@/tracking/countedProgress';
import type { ShownSeason } from '@/tracking/displaySeasons';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import {
  applyAirSchedule,
  keepStoredSchedule,
  type StoredSchedule,
} from '@/tracking/progress/airSchedule';
import { isSetAsideOrRewatching } from '@/tracking/progress/progressState';
import { computeAiredStats, computeUpNextRemaining } from '@/tracking/progress/statusRules';
import { seriesFields } from '@/tracking/seriesFields';
import { countEpisodes } from '@/tracking/showFacts';
import { asRecord } from '@/tracking/ticks/tickRules';
import { resolveUpNextEpisode } from '@/tracking/upNext';

export type Catalogue = { details: TmdbTitleDetails; seasons: ShownSeason[] };

/** The columns that come from TMDB alone, whatever the user has watched. */
export function catalogueFacts({ details, seasons }: Catalogue): LibraryPatch {
  const total = countEpisodes(seasons);
  return {
    ...seriesFields(details),
    ...(total > 0 && { total_episodes: total }),
  };
}

type Stored = Pick<LibraryRow, 'watched_episodes' | 'watched_count' | 'status'> &
  Partial<Pick<LibraryRow, 'up_next_season' | 'up_next_episode' | 'up_next_episode_name'>> &
  StoredSchedule;
type Counts = { watched: number; available: number; total: number; hasUpNext: boolean };

/** The status that new episodes, or their absence, lead to; undefined when it stays. */
function healedStatus(status: LibraryStatus | null, counts: Counts): LibraryStatus | undefined {
  const { watched, available, total, hasUpNext } = counts;
  const isBehind = available > 0 && watched < available;
  const hasSeenAll =
    watched > 0 && ((available > 0 && !isBehind) || (!hasUpNext && total > 0 && watched >= total));
  if (hasSeenAll) return isSetAsideOrRewatching({ status }) ? undefined : 'completed';
  const isMissing = hasUpNext ? isBehind : watched > 0 && watched < total;
  if (status === 'completed' && isMissing) return 'watching';
  if (status === 'planned' && hasUpNext && isBehind && watched > 0) return 'watching';
  return undefined;
}

/** Brings the row of a series in line with the catalogue: schedule, counts, up next and, if due, status. */
export function healedRow(stored: Stored, catalogue: Catalogue, now = new Date()): LibraryPatch {
  const { details, seasons } = catalogue;
  const keys = keysForProgress({ ...stored, media_type: 'tv' }, details.seasons);
  const total = countEpisodes(seasons);
  const watched = countWatched(keys ?? []) || Math.max(0, stored.watched_count);
  const { airedTotal, behindCount } = computeAiredStats(details, seasons, keys);
  const upNext = keys && resolveUpNextEpisode(seasons, keys, details);

  const patch = catalogueFacts(catalogue);
  if (airedTotal !== null) patch.aired_episodes = airedTotal;
  if (keys && behindCount !== null) patch.behind_count = behindCount;
  if (upNext) {
    patch.up_next_season = upNext.season;
    patch.up_next_episode = upNext.episode;
    // TMDB's details name only the episodes around today.
    const isStored =
      upNext.season === stored.up_next_season && upNext.episode === stored.up_next_episode;
    patch.up_next_episode_name = upNext.name ?? (isStored ? stored.up_next_episode_name : null);
    patch.up_next_remaining = computeUpNextRemaining(airedTotal, watched, total);
  }
  const available = airedTotal ?? total;
  const status = healedStatus(stored.status, {
    watched,
    available,
    total,
    hasUpNext: !!upNext || !keys,
  });
  if (status && status !== stored.status) patch.status = status;
  applyAirSchedule(patch, details, upNext && asRecord(upNext), null, now);
  keepStoredSchedule(patch, stored, now);
  return patch;
}

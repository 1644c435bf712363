import type { LibraryStatus } from '@/core/database';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { applyAirSchedule } from '@/tracking/progress/airSchedule';
import {
  computeAiredStats,
  computeUpNextRemaining,
  statusAfterTvProgress,
} from '@/tracking/progress/statusRules';
import { countEpisodes, type EpisodeFacts } from '@/tracking/showFacts';
import { asRecord } from '@/tracking/ticks/tickRules';
import { findLastWatched, resolveUpNextEpisode } from '@/tracking/upNext';
import {
  type DatedEntry,
  resolveLastProgressAt,
  WATCH_DATE_MODE,
  type WatchDateChoice,
} from '@/tracking/watchLog/watchDates';

import type { CataloguePage } from './catalogueState';
import { findEpisode } from './episodeLists';

type Progress = {
  keys: EpisodeKey[];
  /** The status before the change. */
  status: string | null;
  /** The stored episode count, for a title whose seasons are not known. */
  storedTotal: number | null | undefined;
  choice: WatchDateChoice | null;
  /** The new watches, whose dates may tell the time of the progress. */
  entries: DatedEntry[];
};

/** The status by the counts alone, for a film or when no episode is left to come. */
export function statusByCount(
  mediaType: string,
  count: number,
  total: number,
  before: string | null,
): LibraryStatus {
  if (mediaType === 'movie') return count > 0 ? 'completed' : 'planned';
  if (total > 0 && count >= total) return 'completed';
  return count > 0 || before === 'watching' || before === 'completed' ? 'watching' : 'planned';
}

/** All that follows from a new list of watched episodes: counts, status, last watched, up next, schedule. */
export async function progressPatch(
  page: CataloguePage,
  { keys, status, storedTotal, choice, entries }: Progress,
): Promise<LibraryPatch> {
  const { mediaType, details, seasons } = page.get();
  const count = keys.length;
  const total = countEpisodes(seasons) || (storedTotal ?? 0);
  const lastWatched = findLastWatched(seasons, keys);
  const upNext = resolveUpNextEpisode(seasons, keys, details);
  const { airedTotal, behindCount } = details
    ? computeAiredStats(details, seasons, keys)
    : { airedTotal: null, behindCount: null };

  const patch: LibraryPatch = {
    watched_episodes: keys,
    watched_count: count,
    status: upNext
      ? statusAfterTvProgress({ nextCount: count, realTotal: total, airedTotal, hasNextEp: true })
      : statusByCount(mediaType, count, total, status),
    total_episodes: total,
    last_progress_at: resolveLastProgressAt(choice?.mode ?? WATCH_DATE_MODE.JUST_NOW, {
      entries,
      otherDate: choice?.otherDate,
    }),
    last_watched_season: lastWatched?.season ?? null,
    last_watched_episode: lastWatched?.episode ?? null,
    last_watched_episode_name: null,
    up_next_season: upNext?.season ?? null,
    up_next_episode: upNext?.episode ?? null,
    up_next_episode_name: upNext?.name ?? null,
    up_next_remaining: upNext && computeUpNextRemaining(airedTotal, count, total),
  };
  if (airedTotal !== null) patch.aired_episodes = airedTotal;
  if (behindCount !== null) patch.behind_count = behindCount;
  if (lastWatched) {
    const episode = await findEpisode(page, lastWatched.season, lastWatched.episode);
    patch.last_watched_episode_name = episode?.name || null;
  }

  let scheduled: EpisodeFacts | null = null;
  if (upNext) {
    if (upNext.air_date || upNext.name) scheduled = asRecord(upNext);
    if (!upNext.name) {
      const episode = await findEpisode(page, upNext.season, upNext.episode);
      patch.up_next_episode_name = episode?.name || null;
      scheduled = episode ?? scheduled;
    }
  }
  if (details || scheduled) applyAirSchedule(patch, details, scheduled);
  return patch;
}

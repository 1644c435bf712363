import { findEpisode } from '@/detail/episodeLists';
import { statusByCount } from '@/detail/seasonTicks';
import type { WatchChanges } from '@/detail/watchRecords';
import { countWatched, type EpisodeKey } from '@/tracking/episodeKeys';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { applyAirSchedule, keepAirInstant } from '@/tracking/progress/airSchedule';
import {
  computeAiredStats,
  computeUpNextRemaining,
  statusAfterTvProgress,
} from '@/tracking/progress/statusRules';
import { countEpisodes, type EpisodeFacts } from '@/tracking/showFacts';
import { asRecord } from '@/tracking/ticks/tickRules';
import { findLastWatched, resolveUpNextEpisode } from '@/tracking/upNext';
import { resolveLastProgressAt } from '@/tracking/watchLog/watchDates';

import type { TitlePageStore } from './titleState';

/** All that follows from a new list of watched episodes: counts, status, last watched, up next, schedule. */
export async function progressPatch(
  page: TitlePageStore,
  stored: LibraryRow | null,
  keys: EpisodeKey[],
  { choice, added, alreadyStored }: WatchChanges,
): Promise<LibraryPatch> {
  const { mediaType, details, seasons, record, row } = page.get();
  const { status } = stored ?? row;
  const count = countWatched(keys);
  const total = countEpisodes(seasons) || (stored?.total_episodes ?? record.total_episodes ?? 0);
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
    last_progress_at: resolveLastProgressAt(choice.mode, {
      ...choice,
      entries: [...added, ...alreadyStored],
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
    // The episode's own record has its name and, around its air date, its instant.
    const episode = await findEpisode(page, upNext.season, upNext.episode);
    patch.up_next_episode_name = upNext.name || episode?.name || null;
    const listed = upNext.air_date || upNext.name ? asRecord(upNext) : null;
    scheduled = episode?.air_date ? episode : (listed ?? episode);
  }
  if (details || scheduled) {
    applyAirSchedule(patch, details, scheduled);
    if (stored) keepAirInstant(patch, stored);
  }
  return patch;
}

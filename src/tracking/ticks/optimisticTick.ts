import { episodeKey } from '@/catalog/episodeKeys';
import type { LibraryPatch, LibraryTvRow } from '@/tracking/libraryRow';
import { rewatchUpNext } from '@/tracking/progress/effectiveUpNext';

/** What a tick of the row will most likely change, shown until it is stored. */
export function optimisticTick(row: LibraryTvRow, now = new Date()) {
  const inPass = rewatchUpNext(row);
  if (inPass) {
    return {
      last_progress_at: now.toISOString(),
      rewatch_episodes: [
        ...(row.rewatch_episodes ?? []),
        episodeKey(inPass.season, inPass.episode),
      ],
    } satisfies LibraryPatch;
  }
  const counted = {
    watched_count: (row.watched_count ?? 0) + 1,
    last_progress_at: now.toISOString(),
  } satisfies LibraryPatch;
  const { up_next_season: season, up_next_episode: episode } = row;
  if (row.media_type !== 'tv' || !season || !episode) return counted;
  return {
    ...counted,
    last_watched_season: season,
    last_watched_episode: episode,
    last_watched_episode_name: row.up_next_episode_name,
    up_next_episode: episode + 1,
    up_next_episode_name: null,
    watched_episodes: [...(row.watched_episodes ?? []), episodeKey(season, episode)],
  } satisfies LibraryPatch;
}

import type { AppNavigation } from '@/core/navigation';
import type { LibraryTvRow } from '@/tracking/libraryRow';

/** Opens the page of a row's up next, which reads the rest of the episode by itself. */
export function openUpNextEpisode(navigation: AppNavigation, row: LibraryTvRow): void {
  const { up_next_season: seasonNumber, up_next_episode: number } = row;
  if (!seasonNumber || !number) return;
  const episode = { episode_number: number, name: row.up_next_episode_name };
  navigation.navigate('EpisodeDetail', { item: row, seasonNumber, seasonName: null, episode });
}

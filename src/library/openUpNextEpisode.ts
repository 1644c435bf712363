import { getSeasonEpisodes } from '@/catalog/tmdb';
import type { AppNavigation } from '@/core/navigation';
import type { LibraryTvRow } from '@/tracking/libraryRow';

/** Opens the page of a row's up next, or that of the series when the season cannot be read. */
export async function openUpNextEpisode(
  navigation: AppNavigation,
  row: LibraryTvRow,
): Promise<void> {
  const { up_next_season: seasonNumber, up_next_episode: number } = row;
  if (!seasonNumber || !number) return;
  const episodes = await getSeasonEpisodes(row.tmdb_id, seasonNumber).catch(() => null);
  if (!navigation.isFocused()) return;
  if (!episodes) {
    navigation.navigate('ShowDetail', { item: row });
    return;
  }
  const episode = episodes.find(({ episode_number }) => episode_number === number) ?? {
    episode_number: number,
    name: row.up_next_episode_name,
  };
  navigation.navigate('EpisodeDetail', { item: row, seasonNumber, seasonName: null, episode });
}

import type { TmdbEpisode } from '@/catalog/tmdbRecords';
import type { LibraryTvRow } from '@/tracking/libraryRow';

export type EpisodeDetailParams = {
  /** The series' library row, which may be old: progress is always read again. */
  item: Pick<LibraryTvRow, 'id' | 'tmdb_id'> & Partial<LibraryTvRow>;
  /** In TMDB's numbering. */
  seasonNumber: number;
  seasonName?: string | null;
  /** Only its number is certain. One that does not come from its season's list lacks `air_date`. */
  episode: Omit<TmdbEpisode, 'season_number'>;
};

/** What the activity services take to name the episode. */
export function episodeTarget({ item, seasonNumber, episode }: EpisodeDetailParams) {
  const episodeNumber = episode.episode_number;
  return { tmdbId: item.tmdb_id, mediaType: 'tv', seasonNumber, episodeNumber } as const;
}

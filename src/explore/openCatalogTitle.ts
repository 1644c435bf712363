import type { MediaType } from '@/core/backend/database';
import type { AppNavigation } from '@/core/navigation';

type CatalogTitle = {
  tmdbId: number | null;
  mediaType: MediaType;
  title: string;
  posterPath: string | null;
};

/** Opens the title page, which looks up the user's library row by itself. */
export function openCatalogTitle(
  navigation: AppNavigation,
  { tmdbId, mediaType, title, posterPath }: CatalogTitle,
): void {
  if (!tmdbId) return;
  navigation.navigate('ShowDetail', {
    item: { tmdb_id: tmdbId, media_type: mediaType, title, poster_path: posterPath },
  });
}

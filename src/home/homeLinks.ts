import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import type { AppNavigation } from '@/core/navigation';

export function openLibrarySegment(
  navigation: AppNavigation,
  initialSegment: 'continue' | 'waiting',
): void {
  navigation.navigate('Library', { screen: 'WatchlistHome', params: { initialSegment } });
}

export function openMoviesSegment(
  navigation: AppNavigation,
  initialSegment: 'digital' | 'theaters' | 'upcoming',
): void {
  navigation.navigate('Movies', { screen: 'MoviesHome', params: { initialSegment } });
}

/** The parameters of the title page that a featured video belongs to. */
export function videoTitleParams({ tmdb_id, media_type, poster_path }: FeaturedVideoRow) {
  return { item: { tmdb_id, media_type, title: null, poster_path } };
}

import type { navigationRef } from '@/core/navigation';

/** The data that a notification about a title carries. */
export type PushPayload = {
  target_screen?: unknown;
  media_type?: unknown;
  tmdb_id?: unknown;
  title?: unknown;
  poster_path?: unknown;
};

/** Opens the title that a notification names, over the first screen of its tab; false without one. */
export function routeNotification(
  navigation: typeof navigationRef,
  { target_screen: target, media_type, tmdb_id, title, poster_path }: PushPayload,
): boolean {
  const id = Number(tmdb_id);
  if (!id || (target !== 'show_detail' && target !== 'movie_detail')) return false;
  const isMovie = target === 'movie_detail';
  const tab = isMovie ? 'Movies' : 'Library';
  const result = {
    id,
    media_type: isMovie ? 'movie' : media_type || 'tv',
    title,
    poster_path: poster_path || null,
  };
  const open = (screen: string, params?: object) =>
    navigation.navigate('Main', { screen: tab, params: { screen, params } }, { pop: true });
  open(isMovie ? 'MoviesHome' : 'WatchlistHome');
  requestAnimationFrame(() => open('ShowDetail', { result }));
  return true;
}

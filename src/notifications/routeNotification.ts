import type { navigationRef, TabTarget } from '@/core/navigation';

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
    media_type: isMovie || media_type === 'movie' ? 'movie' : 'tv',
    title: typeof title === 'string' ? title : undefined,
    poster_path: (typeof poster_path === 'string' && poster_path) || null,
  } as const;
  const open = (target: TabTarget) => navigation.navigate('Main', target, { pop: true });
  open(
    isMovie
      ? { screen: 'Movies', params: { screen: 'MoviesHome' } }
      : { screen: 'Library', params: { screen: 'WatchlistHome' } },
  );
  requestAnimationFrame(() =>
    open({ screen: tab, params: { screen: 'ShowDetail', params: { result } } }),
  );
  return true;
}

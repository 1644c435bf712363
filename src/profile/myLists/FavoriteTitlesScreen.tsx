import { useNavigation } from '@react-navigation/native';

import { getCurrentUserId } from '@/core/account/currentUser';
import type { MediaType } from '@/core/backend/database';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useRouteParams } from '@/core/navigation';
import { useTranslation } from '@/i18n/useTranslation';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { reconcileById } from '@/ui/list/reconcileById';

import { MY_LIST_TTL_MS, MyListPage } from './MyListPage';
import { getFavoriteTitles, mergeFavorites } from './profileLists';
import { TitleCard } from './TitleCard';

declare global {
  interface RouteParams {
    FavoriteTitles: { mediaType?: MediaType; title?: string } | undefined;
  }
}

/** The user's favourite films or favourite series. */
export function FavoriteTitlesScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const params = useRouteParams('FavoriteTitles');
  const mediaType = params?.mediaType ?? 'movie';
  const isSeries = mediaType === 'tv';
  const favorites = useFocusLoad(
    async () => getFavoriteTitles(await getCurrentUserId(), mediaType),
    {
      tag: '[profileData] favorites load failed:',
      key: mediaType,
      gate: { ttlMs: MY_LIST_TTL_MS, domains: ['watchlist'] },
      merge: (shown, loaded) => reconcileById(shown, loaded),
    },
  );

  useLibraryChanges((change) =>
    favorites.setData((shown) => mergeFavorites(shown, change, mediaType)),
  );

  return (
    <MyListPage
      title={params?.title ?? t(isSeries ? 'favorites.favoriteShows' : 'favorites.favoriteMovies')}
      icon="heart-outline"
      emptyText={t(isSeries ? 'favorites.empty.shows' : 'favorites.empty.movies')}
      items={favorites.data ?? []}
      load={favorites}
      renderItem={({ id, tmdb_id, media_type, title, poster_path }) => (
        <TitleCard
          posterPath={poster_path}
          icon="film-outline"
          title={title || t('favorites.untitled')}
          titleLines={2}
          subLine={t(isSeries ? 'favorites.tvShow' : 'favorites.movie')}
          onPress={() =>
            navigation.navigate('ShowDetail', {
              item: { id, tmdb_id, media_type, title, poster_path },
            })
          }
        />
      )}
    />
  );
}

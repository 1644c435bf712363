import { getSeasonEpisodes } from '@/catalog/tmdb';
import { requireLocalUserId } from '@/core/account/currentUser';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import type { AppNavigation } from '@/core/navigation';

import type { FeedUser } from './feed/posts';

export type TitleLink = {
  tmdb_id: number | null;
  media_type: MediaType | null;
  title: string;
  poster_path: string | null;
  season_number?: number | null;
  episode_number?: number | null;
};

/** A member without a username has no page. */
export function openMember(navigation: AppNavigation, user: FeedUser | null): void {
  if (!user?.username) return;
  const { username, display_name, avatar_url } = user;
  const profile = { username, displayName: display_name || username, avatarUrl: avatar_url };
  navigation.navigate('PublicProfile', { username, profile });
}

async function findEpisodePage(tmdbId: number, seasonNumber: number, number: number) {
  const { data: item } = await supabase
    .from('watchlist')
    .select()
    .match({ user_id: await requireLocalUserId(), tmdb_id: tmdbId, media_type: 'tv' })
    .maybeSingle()
    .throwOnError();
  if (!item) return null;
  const episodes = await getSeasonEpisodes(tmdbId, seasonNumber);
  const episode = episodes.find((one) => one.episode_number === number) ?? {
    episode_number: number,
    name: null,
  };
  return { item, seasonNumber, seasonName: null, episode };
}

/** An episode opens on its own page only when its series is in the viewer's library. */
export async function openTitle(
  navigation: AppNavigation,
  { tmdb_id: id, media_type, title, poster_path, season_number, episode_number }: TitleLink,
): Promise<void> {
  if (!id || !media_type) return;
  const episodePage =
    media_type === 'tv' && season_number && episode_number
      ? await findEpisodePage(id, season_number, episode_number).catch(() => null)
      : null;
  // The member may have moved on during the lookup.
  if (!navigation.isFocused()) return;
  if (episodePage) navigation.navigate('EpisodeDetail', episodePage);
  else navigation.navigate('ShowDetail', { result: { id, media_type, title, poster_path } });
}

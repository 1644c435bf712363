import type { MediaType } from '@/core/backend/database';
import type { AppNavigation } from '@/core/navigation';
import { librarySeries } from '@/tracking/libraryStore';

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

/** The library is only read when no screen has done so: a tap must not wait for the backend. */
async function findOwnSeries(tmdbId: number) {
  const held = librarySeries.getRows();
  const rows = held.length ? held : (await librarySeries.load(Infinity)).rows;
  return rows.find((row) => row.tmdb_id === tmdbId);
}

/** An episode opens on its own page only when its series is in the viewer's library. */
export async function openTitle(
  navigation: AppNavigation,
  { tmdb_id: id, media_type, title, poster_path, season_number, episode_number }: TitleLink,
): Promise<void> {
  if (!id || !media_type) return;
  if (media_type === 'tv' && season_number && episode_number) {
    const item = await findOwnSeries(id);
    // The member may have moved on meanwhile.
    if (!navigation.isFocused()) return;
    if (item) {
      const episode = { episode_number, name: null };
      navigation.navigate('EpisodeDetail', { item, seasonNumber: season_number, episode });
      return;
    }
  }
  navigation.navigate('ShowDetail', { result: { id, media_type, title, poster_path } });
}

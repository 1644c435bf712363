import { getCurrentUserId } from '@/core/currentUser';
import type { MediaType, Row } from '@/core/database';
import { supabase } from '@/core/supabase';

export type WatchedGroupItem = Pick<
  Row<'group_items'>,
  'id' | 'group_id' | 'tmdb_id' | 'media_type' | 'title'
>;

type LibraryWatch = {
  tmdbId: number;
  mediaType: MediaType;
  seasonNumber?: number | null;
  episodeNumber?: number | null;
  /** For a series: all of it is watched. A film counts as watched unless this is false. */
  fullyWatched?: boolean | null;
};

type ItemActivity = 'progress_watched' | 'progress_unwatched' | 'item_feedback';

/** Adds an entry about one of its titles to a group's log. */
function logGroupActivity(
  { group_id, id }: Pick<WatchedGroupItem, 'group_id' | 'id'>,
  activity: ItemActivity,
  metadata: Record<string, string | number | null>,
) {
  return supabase.rpc('together_touch_group_activity', {
    p_group_id: group_id,
    p_activity_type: activity,
    p_entity_id: id,
    p_metadata: metadata,
  });
}

/** Tells a group that the member has rated one of its titles; rejects with the backend's error. */
export async function announceGroupItemFeedback(
  groupId: string,
  itemId: string,
  metadata: { rating: number | null; item_title: string | null },
): Promise<void> {
  await logGroupActivity(
    { group_id: groupId, id: itemId },
    'item_feedback',
    metadata,
  ).throwOnError();
}

/** The items for this title that the user's groups are currently watching. */
async function currentItems(userId: string, tmdbId: number, mediaType: MediaType) {
  const { data: memberships } = await supabase
    .from('group_members')
    .select('group_id')
    .eq('user_id', userId)
    .eq('status', 'active');
  if (!memberships?.length) return [];
  const { data: items } = await supabase
    .from('group_items')
    .select('id, group_id, tmdb_id, media_type, title')
    .in(
      'group_id',
      memberships.map((membership) => membership.group_id),
    )
    .eq('status', 'currently_watching')
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType);
  return items ?? [];
}

/**
 * Copies the user's progress on a title to every group that is watching it. Returns the group items
 * that were updated; failures are skipped.
 */
export async function syncLibraryWatchToGroups(watch: LibraryWatch): Promise<WatchedGroupItem[]> {
  const userId = await getCurrentUserId().catch(() => null);
  if (!userId || !(watch.tmdbId > 0)) return [];
  const isSeries = watch.mediaType === 'tv';
  const watched = isSeries ? Boolean(watch.fullyWatched) : watch.fullyWatched !== false;
  const position = {
    season_number: isSeries ? (watch.seasonNumber ?? null) : null,
    episode_number: isSeries ? (watch.episodeNumber ?? null) : null,
  };
  const activity = watched || position.season_number ? 'progress_watched' : 'progress_unwatched';
  const written: WatchedGroupItem[] = [];
  for (const item of await currentItems(userId, watch.tmdbId, isSeries ? 'tv' : 'movie')) {
    const now = new Date().toISOString();
    const { error } = await supabase.from('group_item_progress').upsert(
      {
        group_id: item.group_id,
        group_item_id: item.id,
        user_id: userId,
        watched,
        watched_at: watched ? now : null,
        ...position,
        updated_at: now,
      },
      { onConflict: 'group_item_id,user_id' },
    );
    if (error) continue;
    written.push(item);
    await logGroupActivity(item, activity, position);
  }
  return written;
}

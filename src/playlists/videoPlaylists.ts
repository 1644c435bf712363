import { youtubeThumbUrl } from '@/catalog/images';
import type { VideoEntry } from '@/catalog/titleVideos';
import { getCurrentUserId } from '@/core/account/currentUser';
import { queryInChunks, readAllPages } from '@/core/backend/bulkReads';
import type { MediaType, Row } from '@/core/backend/database';
import { errorMessage } from '@/core/backend/errorMessage';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { unwrap } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { hasRow, insertOnce, writeOrConfirm } from '@/core/writing/writeOrConfirm';

// Nothing here throws. The messages are English in every locale.

export const PlaylistErrorCode = {
  ITEM_ALREADY_IN_PLAYLIST: 'ITEM_ALREADY_IN_PLAYLIST',
  TITLE_REQUIRED: 'TITLE_REQUIRED',
  NOT_AUTHENTICATED: 'NOT_AUTHENTICATED',
  UNKNOWN: 'UNKNOWN',
} as const;

type ErrorCode = keyof typeof PlaylistErrorCode;

export type PlaylistResult<Data> =
  { success: true; data: Data } | { success: false; error: string; code: ErrorCode };

export type PlaylistSummary = ReturnType<typeof toSummary>;
export type PlaylistItem = ReturnType<typeof toItem>;

/** The film or series that a video belongs to. */
export type VideoSource = {
  tmdbId?: number | null;
  mediaType?: MediaType | null;
  sourceTitle?: string | null;
};

export type PlaylistVideoInput = VideoSource & {
  youtubeKey: string;
  title?: string | null;
  thumbnailUrl?: string | null;
  category?: string | null;
  duration?: number | null;
};

const MAX_COVERS = 4;
const SUMMARY_COLUMNS = 'id, name, description, is_public, created_at, updated_at';

const ok = <Data>(data: Data) => ({ success: true, data }) as const;

const fail = (error: string, code: ErrorCode = 'UNKNOWN') =>
  ({ success: false, error, code }) as const;

const playlists = () => supabase.from('video_playlists');
const playlistItems = () => supabase.from('video_playlist_items');

type Work<Data, Args extends unknown[] = []> = (...args: Args) => Promise<PlaylistResult<Data>>;

function attempt<Data>(fallback: string, work: Work<Data>) {
  return work().catch((error) => fail(errorMessage(error) || fallback));
}

function attemptAsUser<Data>(fallback: string, work: Work<Data, [userId: string]>) {
  return attempt(fallback, async () => {
    const userId = await getCurrentUserId();
    return userId ? work(userId) : fail('You must be signed in.', 'NOT_AUTHENTICATED');
  });
}

type SummaryRow = Omit<Row<'video_playlists'>, 'user_id'>;

function toSummary(row: SummaryRow, thumbnails: (string | null)[] = []) {
  return {
    id: row.id,
    title: row.name,
    description: row.description ?? '',
    isPublic: row.is_public,
    itemCount: thumbnails.length,
    coverThumbUrls: thumbnails.flatMap((url) => url || []).slice(0, MAX_COVERS),
    updatedAt: row.updated_at,
    createdAt: row.created_at,
  };
}

/** Adds counts and covers, with one read for all playlists. */
async function attachSummaries(rows: SummaryRow[]): Promise<PlaylistSummary[]> {
  const items = await queryInChunks(
    rows.map((row) => row.id),
    async (ids) => ({
      error: null,
      data: await readAllPages((from, to) =>
        playlistItems()
          .select('playlist_id, thumbnail_url')
          .in('playlist_id', ids)
          .order('position')
          .order('id')
          .range(from, to),
      ),
    }),
  );
  return rows.map((row) =>
    toSummary(
      row,
      items.flatMap((item) => (item.playlist_id === row.id ? [item.thumbnail_url] : [])),
    ),
  );
}

function toItem(row: Row<'video_playlist_items'>) {
  return {
    id: row.id,
    playlistId: row.playlist_id,
    youtubeKey: row.youtube_key,
    title: row.title,
    thumbnailUrl: row.thumbnail_url,
    category: row.category,
    duration: row.duration,
    tmdbId: row.tmdb_id,
    mediaType: row.media_type,
    sourceTitle: row.source_title,
    position: row.position,
    addedAt: row.added_at,
  };
}

/** A video of the trailer hub or of a title page, as a playlist takes it. */
export function playlistVideoInput(
  video: Omit<VideoEntry, 'source'>,
  source: VideoSource,
): PlaylistVideoInput {
  const { youtube_key, title, thumbnail_url, category, duration } = video;
  const thumbnailUrl = youtubeThumbUrl(thumbnail_url, youtube_key);
  return { youtubeKey: youtube_key ?? '', title, thumbnailUrl, category, duration, ...source };
}

/** The user's playlists, most recently updated first. */
export function getVideoPlaylists() {
  return attemptAsUser('Could not load playlists.', async (userId) => {
    const { data } = await playlists()
      .select(SUMMARY_COLUMNS)
      .eq('user_id', userId)
      .order('updated_at', { ascending: false })
      .throwOnError();
    return ok(await attachSummaries(data));
  });
}

/** A playlist with its videos. Succeeds with null when no such playlist is readable. */
export function getVideoPlaylist(playlistId: string) {
  return attempt('Could not load playlist.', async () => {
    const [{ data }, videos] = await Promise.all([
      playlists().select(SUMMARY_COLUMNS).eq('id', playlistId).maybeSingle().throwOnError(),
      getVideoPlaylistItems(playlistId),
    ]);
    const items = unwrap(videos);
    const thumbnails = items.map((item) => item.thumbnailUrl);
    return ok(data && { ...toSummary(data, thumbnails), items });
  });
}

export function getVideoPlaylistItems(playlistId: string) {
  return attempt('Could not load videos.', async () => {
    const { data } = await playlistItems()
      .select()
      .eq('playlist_id', playlistId)
      .order('position')
      .order('added_at')
      .throwOnError();
    return ok(data.map(toItem));
  });
}

/** 0 without a user and on a failure. No screen calls this. @public */
export async function countVideoPlaylists(userId: string | null): Promise<number> {
  if (!userId) return 0;
  const { count } = await playlists()
    .select('id', { count: 'exact', head: true })
    .eq('user_id', userId);
  return count ?? 0;
}

/** With the id of an earlier attempt that arrived, that playlist is returned. */
export async function createVideoPlaylist({
  id = randomId(),
  title = '',
  description = '',
  isPublic = true,
}): Promise<PlaylistResult<PlaylistSummary>> {
  const name = title.trim();
  if (!name) return fail('Playlist title is required.', 'TITLE_REQUIRED');
  return attemptAsUser('Could not create playlist.', async (userId) => {
    const playlist = {
      id,
      user_id: userId,
      name,
      description: description.trim() || null,
      is_public: isPublic,
    };
    const created = await insertOnce(
      playlists().insert(playlist).select().single(),
      playlists().select().eq('id', id).single(),
    );
    return ok(toSummary(created));
  });
}

/** The backend numbers the item and refuses a playlist of another user. */
export function addVideoToPlaylist(playlistId: string, video: PlaylistVideoInput) {
  return attempt('Could not add video.', async () => {
    const key = video.youtubeKey.trim();
    if (!key) return fail('Missing YouTube key.');
    const item = {
      id: randomId(),
      playlist_id: playlistId,
      youtube_key: key,
      title: video.title || null,
      thumbnail_url: video.thumbnailUrl || null,
      category: video.category || null,
      duration: video.duration ?? null,
      tmdb_id: video.tmdbId ?? null,
      media_type: video.mediaType || null,
      source_title: video.sourceTitle || null,
    };
    async function insert() {
      await writeOrConfirm(
        () => playlistItems().insert(item).throwOnError(),
        () => hasRow(playlistItems().select('id').eq('id', item.id)),
      );
      // Only the order of the playlists depends on this, so its failure is ignored.
      await playlists().update({ updated_at: new Date().toISOString() }).eq('id', playlistId);
    }
    try {
      await insert();
      return ok(true);
    } catch (error) {
      if (!isDuplicate(error)) throw error;
      return fail('Already in playlist.', 'ITEM_ALREADY_IN_PLAYLIST');
    }
  });
}

/** Also succeeds when the item is not there. */
export function removeVideoFromPlaylist(playlistId: string, itemId: string) {
  return attempt('Could not remove video.', async () => {
    const item = { id: itemId, playlist_id: playlistId };
    await writeOrConfirm(
      () => playlistItems().delete().match(item).throwOnError(),
      async () => !(await hasRow(playlistItems().select('id').match(item))),
    );
    return ok(true);
  });
}

export function deleteVideoPlaylist(playlistId: string) {
  return attemptAsUser('Could not delete playlist.', async (userId) => {
    const own = { id: playlistId, user_id: userId };
    const isDeleted = await writeOrConfirm(
      () => hasRow(playlists().delete().match(own).select('id')),
      async () => !(await hasRow(playlists().select('id').match(own))),
    );
    return isDeleted ? ok(true) : fail('Playlist not found.');
  });
}

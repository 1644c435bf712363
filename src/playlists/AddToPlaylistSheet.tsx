import { useState } from 'react';

import { youtubeThumbUrl } from '@/catalog/images';
import { unwrap } from '@/core/backend/result';
import { translateToEnglish } from '@/i18n/i18n';
import { ListPickerSheet } from '@/lists/addToList/ListPickerSheet';
import type { PickerSource } from '@/lists/addToList/useListPicker';

import { PlaylistCover } from './PlaylistCover';
import { playlistMetaLine } from './playlistMetaLine';
import {
  addVideoToPlaylist,
  createVideoPlaylist,
  getVideoPlaylists,
  PlaylistErrorCode,
  type PlaylistSummary,
  type PlaylistVideoInput,
} from './videoPlaylists';

type Props = { visible: boolean; item: PlaylistVideoInput | null; onClose: () => void };

const TEXTS = {
  title: 'Add to Playlist',
  newList: 'New Playlist',
  createNew: 'Create New Playlist',
  createAndAdd: 'Create & Add',
  empty: "You don't have any playlists yet.",
};

function playlistSource(video: PlaylistVideoInput): PickerSource<PlaylistSummary> {
  return {
    tag: '[playlists] load failed:',
    load: async () => unwrap(await getVideoPlaylists()),
    create: async (playlist) => unwrap(await createVideoPlaylist(playlist)),
    async add({ id }) {
      const result = await addVideoToPlaylist(id, video);
      const isThere = !result.success && result.code === PlaylistErrorCode.ITEM_ALREADY_IN_PLAYLIST;
      return !isThere && unwrap(result);
    },
    statusText: (outcome, title) =>
      ({
        added: `Added to "${title}"`,
        duplicate: `Already in "${title}"`,
        created: `Created "${title}" and added`,
      })[outcome],
  };
}

/** Saves a video to the member's playlists, or to a new one. English in every locale. */
export function AddToPlaylistSheet({ visible, item, onClose }: Props) {
  const key = visible ? item?.youtubeKey : undefined;
  // The video outlives the caller's, for the closing animation and an add that is still running.
  const [last, setLast] = useState({ key, opening: 0, video: key === undefined ? null : item });
  if (last.key !== key) {
    setLast(key === undefined ? { ...last, key } : { key, opening: last.opening + 1, video: item });
  }
  const { video, opening } = last;
  if (!video) return null;

  const ownThumbnail = youtubeThumbUrl(video.thumbnailUrl, video.youtubeKey);
  return (
    <ListPickerSheet
      visible={visible}
      opening={opening}
      source={playlistSource(video)}
      texts={TEXTS}
      describe={({ coverThumbUrls, isPublic, itemCount }) => ({
        cover: <PlaylistCover uri={coverThumbUrls[0] ?? ownThumbnail} size={44} />,
        isPublic,
        meta: playlistMetaLine(translateToEnglish, isPublic, itemCount),
      })}
      onClose={onClose}
    />
  );
}

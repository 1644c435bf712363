import { unwrap } from '@/core/backend/result';
import { getEpoch } from '@/core/loading/epochs';
import { randomId } from '@/core/values/randomId';
import { signInApp } from '@backend/testing/appMember';
import { loseResponses } from '@backend/testing/requests';

import {
  addVideoToPlaylist,
  createVideoPlaylist,
  deleteVideoPlaylist,
  getVideoPlaylist,
  getVideoPlaylists,
} from './videoPlaylists';

beforeEach(signInApp);

const create = async (title: string) => unwrap(await createVideoPlaylist({ title })).id;

test('videos keep their order, give the covers, go in once and move the playlist up', async () => {
  const id = await create(' First ');
  await create('Second');
  for (const key of 'abcdef') {
    const thumbnailUrl = key === 'b' ? '' : `${key}.jpg`;
    await addVideoToPlaylist(id, { youtubeKey: key, thumbnailUrl, duration: 0 });
  }
  expect(await addVideoToPlaylist(id, { youtubeKey: ' a ' })).toMatchObject({
    code: 'ITEM_ALREADY_IN_PLAYLIST',
  });

  expect(unwrap(await getVideoPlaylists())).toMatchObject([
    { title: 'First', itemCount: 6, coverThumbUrls: ['a.jpg', 'c.jpg', 'd.jpg', 'e.jpg'] },
    { title: 'Second', itemCount: 0, description: '', isPublic: true },
  ]);
  const playlist = unwrap(await getVideoPlaylist(id));
  expect(playlist).toMatchObject({ title: 'First', itemCount: 6 });
  expect(playlist?.items.map((item) => item.youtubeKey).join('')).toBe('abcdef');
  expect(playlist?.items[0]).toMatchObject({ duration: 0, title: null });
});

test('a blank title is refused, and so is every write to the playlist of another member', async () => {
  expect(await createVideoPlaylist({ title: '  ' })).toMatchObject({ code: 'TITLE_REQUIRED' });
  const theirs = await create('Theirs');
  await signInApp();
  expect(await addVideoToPlaylist(theirs, { youtubeKey: 'a' })).toMatchObject({ code: 'UNKNOWN' });
  expect(await deleteVideoPlaylist(theirs)).toMatchObject({ error: 'Playlist not found.' });

  const own = await create('Own');
  await deleteVideoPlaylist(own);
  expect(await getVideoPlaylist(own)).toEqual({ success: true, data: null });
});

test('a lost response makes no second playlist and leaves no deleted one listed', async () => {
  const fields = { id: randomId(), title: 'Once' };
  let restore = loseResponses('POST', 'video_playlists');
  expect(await createVideoPlaylist(fields).finally(restore)).toMatchObject({ success: true });
  expect(await createVideoPlaylist(fields)).toMatchObject({ data: { id: fields.id } });
  expect(unwrap(await getVideoPlaylists())).toHaveLength(1);

  let epoch = getEpoch('video_playlists');
  restore = loseResponses('DELETE', 'video_playlists');
  await deleteVideoPlaylist(fields.id).finally(restore);
  expect(getEpoch('video_playlists')).not.toBe(epoch);

  epoch = getEpoch('video_playlists');
  restore = loseResponses('POST', 'video_playlists', { later: 'fail' });
  expect(await createVideoPlaylist(fields).finally(restore)).toMatchObject({ success: false });
  expect(getEpoch('video_playlists')).not.toBe(epoch);
});

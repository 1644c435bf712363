import type { NewRow } from '@/core/backend/database';

import { newMember } from '../testing/client';

const LONG_AGO = '2020-02-02T20:00:00+00:00';

async function newLibrary() {
  const { client, id } = await newMember();
  return {
    client,
    id,
    add: async (row: Partial<NewRow<'watchlist'>>) => {
      const entry = { user_id: id, tmdb_id: 1, media_type: 'tv', ...row };
      return (await client.from('watchlist').insert(entry).select().single().throwOnError()).data;
    },
    change: async (patch: Partial<NewRow<'watchlist'>>) =>
      (
        await client
          .from('watchlist')
          .update(patch)
          .eq('user_id', id)
          .select()
          .single()
          .throwOnError()
      ).data,
  };
}

test('progress is written only over the revision that was read', async () => {
  const { client, add, change } = await newLibrary();
  const entry = await add({ status: 'watching', revision: 7 });
  expect(entry.revision).toBe(0);

  expect((await change({ network: 'Harbour One', revision: 7 })).revision).toBe(0);
  const ticked = { watched_episodes: ['S1E1'], watched_count: 1 };
  expect((await change(ticked)).revision).toBe(1);
  expect((await change(ticked)).revision).toBe(1);

  const late = await client
    .from('watchlist')
    .update({ watched_episodes: ['S1E2'] })
    .eq('id', entry.id)
    .eq('revision', entry.revision)
    .select();
  expect(late).toMatchObject({ error: null, data: [] });
});

test('a film keeps the one key that its count asks for', async () => {
  const { add, change } = await newLibrary();
  expect(await add({ media_type: 'movie', total_episodes: 0, watched_count: 1 })).toMatchObject({
    total_episodes: 1,
    watched_episodes: ['watched'],
  });
  expect(await change({ watched_count: 0 })).toMatchObject({ watched_episodes: [] });
});

test('padded keys of older data become plain, and an episode counts once', async () => {
  const { add, change } = await newLibrary();
  const old = ['S01E02', 'S1E10', 's1e2', 'S00E01', 'S10E05'];
  const plain = ['S1E2', 'S1E10', 'S0E1', 'S10E5'];
  expect(await add({ watched_episodes: old })).toMatchObject({ watched_episodes: plain });
  expect(await change({ rewatch_episodes: old })).toMatchObject({ rewatch_episodes: plain });
});

test('the times of a favourite and of a finished title follow their flags', async () => {
  const { add, change } = await newLibrary();
  const caughtUp = await add({
    status: 'completed',
    show_status: 'Returning Series',
    last_progress_at: LONG_AGO,
    is_favorite: true,
  });
  expect(caughtUp.completed_at).toBeNull();
  expect(caughtUp.favorited_at).not.toBeNull();

  expect((await change({ show_status: 'Ended' })).completed_at).toBe(LONG_AGO);
  expect((await change({ status: 'rewatching' })).completed_at).toBe(LONG_AGO);
  expect(await change({ status: 'planned', is_favorite: false })).toMatchObject({
    completed_at: null,
    favorited_at: null,
  });
});

test('a title that comes back into the library finds its history', async () => {
  const { client, id, add } = await newLibrary();
  const entry = await add({});
  const watched = { user_id: id, watchlist_id: entry.id, tmdb_id: 1, media_type: 'tv' };
  await client
    .from('watch_log')
    .insert([watched, { ...watched, tmdb_id: 2 }])
    .throwOnError();
  await client.from('watchlist').delete().eq('id', entry.id).throwOnError();

  const { id: newId } = await add({});
  const log = await client.from('watch_log').select('watchlist_id').order('tmdb_id').throwOnError();
  expect(log.data).toEqual([{ watchlist_id: newId }, { watchlist_id: null }]);
});

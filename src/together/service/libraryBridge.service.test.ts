import * as pauses from '@/core/async/pause';
import { supabase } from '@/core/backend/supabase';
import { selectActiveWatching } from '@/tracking/continue/selection';
import { resolveEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { eventually } from '@backend/testing/eventually';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning, ignoreWarnings } from '@backend/testing/warnings';

import { getGroupActivity } from './activity';
import { createGroup } from './groups';
import { announceGroupItemFeedback, getItemProgress } from './itemProgress';
import { addGroupItem, setCurrentlyWatching } from './items';
import {
  ensureLibraryWatchedForGroupItem,
  prepareGroupTvLibrary,
  syncLibraryWatchToGroups,
} from './libraryBridge';

const KINGFISHER_YARD = 9000015;
const TIDEWATER_LINE = 9000001;
const service = serviceClient();
ignoreWarnings('TMDB responded 404');

test('progress reaches the groups that are watching the title now', async () => {
  const userId = await signInApp();

  async function addGroup(status: string, membership = 'active') {
    const group = { name: 'Night owls', owner_id: userId };
    const { data } = await service.from('groups').insert(group).select().single().throwOnError();
    const member = { group_id: data.id, user_id: userId, role: 'member', status: membership };
    await service.from('group_members').insert(member).throwOnError();
    const item = { group_id: data.id, tmdb_id: 5, media_type: 'tv', title: 'Ferry', status };
    await service.from('group_items').insert(item).throwOnError();
    return data.id;
  }
  const current = await addGroup('currently_watching');
  await addGroup('candidate');
  const awaited = await addGroup('currently_watching', 'pending');

  const watch = { tmdbId: 5, mediaType: 'tv' as const, seasonNumber: 1, episodeNumber: 3 };
  const written = await syncLibraryWatchToGroups(watch);
  expect(written.map((item) => item.group_id)).toEqual([current]);
  await syncLibraryWatchToGroups({ ...watch, episodeNumber: 4, fullyWatched: true });
  const { data } = await supabase
    .from('group_item_progress')
    .select()
    .eq('user_id', userId)
    .throwOnError();
  expect(data).toMatchObject([
    { episode_number: 4, watched: true, watched_at: expect.any(String) },
  ]);
  expect(await syncLibraryWatchToGroups({ ...watch, tmdbId: 0 })).toEqual([]);

  await syncLibraryWatchToGroups({ ...watch, episodeNumber: 4, isUntick: true });

  const { id } = written[0]!;
  const opinion = { rating: 8, item_title: 'Ferry' };
  await announceGroupItemFeedback(current, id, opinion);
  await expect(announceGroupItemFeedback(awaited, id, opinion)).rejects.toMatchObject({
    key: 'together.rpc.forbidden',
  });
  const log = await supabase
    .from('group_activity')
    .select()
    .eq('user_id', userId)
    .order('created_at')
    .throwOnError();
  expect(log.data).toMatchObject([
    { activity_type: 'progress_watched', metadata: { season_number: 1, episode_number: 3 } },
    { activity_type: 'progress_watched', metadata: { season_number: 1, episode_number: 4 } },
    { activity_type: 'progress_unwatched', metadata: { season_number: 1, episode_number: 4 } },
    { activity_type: 'item_feedback', entity_id: id, user_id: userId, metadata: opinion },
  ]);
});

test('progress that the network kept from the groups follows later, unless a newer one does', async () => {
  const user_id = await signInApp();
  const { id: group_id } = await createGroup({ name: 'Sofa' });
  const item = await addGroupItem(group_id, { tmdbId: 5, mediaType: 'tv', title: 'Ferry' });
  await setCurrentlyWatching(group_id, item.id);
  const retries: (() => void)[] = [];
  jest.spyOn(pauses, 'pause').mockImplementation(() => new Promise((end) => retries.push(end)));
  const watch = (episodeNumber: number) =>
    syncLibraryWatchToGroups({ tmdbId: 5, mediaType: 'tv', seasonNumber: 1, episodeNumber });

  // A failure without a code may be the network's.
  expectWarning('progress was not shared: refused', 'progress was not shared: refused');
  const restore = interceptRequests('GET', '/group_members', badRequest);
  await watch(1);
  await watch(2);
  restore();
  expect(retries).toHaveLength(2);
  for (const retry of retries) retry();
  await eventually(async () =>
    expect(await getItemProgress(group_id, item.id)).toMatchObject([
      { user_id, episode_number: 2 },
    ]),
  );
  // The log is told in the background.
  await eventually(async () => {
    const log = await getGroupActivity(group_id);
    expect(log.filter((entry) => entry.activity_type === 'progress_watched')).toHaveLength(1);
  });
});

test("a tick is not shared in the next account's name", async () => {
  const owner_id = await signInApp();
  const { data: group } = await supabase
    .rpc('together_create_group', { p_name: 'Sofa' })
    .throwOnError();
  const { data: items } = await service
    .from('group_items')
    .insert({ group_id: group.id, tmdb_id: 5, media_type: 'tv', status: 'currently_watching' })
    .select()
    .throwOnError();
  const restore = interceptRequests('GET', '/group_items', async () => {
    const user_id = await signInApp();
    await service.from('group_members').insert({ group_id: group.id, user_id }).throwOnError();
    return Response.json(items);
  });
  await syncLibraryWatchToGroups({ tmdbId: 5, mediaType: 'tv', fullyWatched: true });
  restore();
  const progress = service.from('group_item_progress').select().eq('group_id', group.id);
  expect((await progress.neq('user_id', owner_id)).data).toEqual([]);
});

describe('the library row behind a group', () => {
  const both = ['S1E1', 'S1E2'];
  let userId: string;
  beforeAll(async () => {
    userId = await signInApp();
  });

  test.each([
    // stored status, total, watched in the group -> new status, the checklist's mode and ticks
    ['dropped', 2, false, 'dropped', 'watching', both],
    ['on_hold', 2, false, 'on_hold', 'watching', both],
    ['rewatching', 2, false, 'rewatching', 'rewatching', ['S1E1']],
    ['completed', 3, false, 'watching', 'watching', both],
    ['completed', 2, false, 'rewatching', 'rewatching', []],
    ['completed', 2, true, 'completed', 'watching', both],
  ] as const)(
    'a %s series of %i episodes, watched in the group: %s, is %s',
    async (status, total_episodes, isWatchedInGroup, stored, mode, keys) => {
      const ticks = { watched_episodes: both, rewatch_episodes: ['S1E1'] };
      const row = await addToLibrary(userId, { status, total_episodes, ...ticks });
      const state = await prepareGroupTvLibrary(row, { isWatchedInGroup });
      expect(state).toMatchObject({ id: row.id, status: mode, keys, rewatchCount: 0 });
      expect(await libraryRow(row.id)).toMatchObject({ status: stored, watched_episodes: both });
    },
  );

  test('a finished series that only counts its episodes does not go back to Continue', async () => {
    const counted = { status: 'completed', watched_count: 2, total_episodes: 2 } as const;
    const row = await addToLibrary(userId, counted);
    await prepareGroupTvLibrary(row, { isWatchedInGroup: true });
    expect(await libraryRow(row.id)).toMatchObject(counted);
  });

  test('a new pass of a series that only counts its episodes begins at the first one', async () => {
    const row = await addToLibrary(userId, {
      tmdb_id: KINGFISHER_YARD,
      status: 'completed',
      watched_count: 30,
      total_episodes: 30,
      last_progress_at: '2023-06-01T20:00:00Z',
    });
    await prepareGroupTvLibrary(row);
    const [first] = selectActiveWatching([await libraryRow(row.id)]);
    expect(first && resolveEffectiveUpNext(first)).toMatchObject({ season: 1, episode: 1 });
  });

  test('a series that has gone on since the member finished it goes on with its next episode', async () => {
    const finished = { status: 'completed', watched_episodes: both, total_episodes: 2 } as const;
    const row = await addToLibrary(userId, { tmdb_id: TIDEWATER_LINE, ...finished });
    // It begins no rewatch while the catalogue can't be reached.
    expectWarning('gateway responded 400');
    const restore = interceptRequests('POST', '/tmdb-proxy', badRequest);
    await expect(prepareGroupTvLibrary(row).finally(restore)).rejects.toThrow('unreachable');
    expect(await prepareGroupTvLibrary(row)).toMatchObject({ status: 'watching', keys: both });
    const [offered] = selectActiveWatching([await libraryRow(row.id)]);
    expect(offered && resolveEffectiveUpNext(offered)).toMatchObject({ season: 1, episode: 3 });
  });

  test('a missing series is added, and a failed read wipes nothing', async () => {
    const item = { tmdb_id: 9001, title: null, poster_path: null };
    const { id } = (await prepareGroupTvLibrary(item))!;
    expect(await libraryRow(id)).toMatchObject({ title: 'Untitled', status: 'watching' });

    const row = await addToLibrary(userId, { watched_episodes: both });
    const restore = interceptRequests('GET', '/watchlist', badRequest);
    await expect(prepareGroupTvLibrary(row)).rejects.toThrow('refused');
    restore();
    expect(await libraryRow(row.id)).toMatchObject({ watched_episodes: both });
  });

  test.each([
    ['planned', { status: 'completed', watched_episodes: ['watched'], rewatch_count: 0 }],
    ['rewatching', { status: 'completed', rewatch_count: 1 }],
    ['completed', { revision: 0 }],
  ] as const)(
    'a %s film watched with the group keeps its title, poster and date',
    async (status, after) => {
      const film = await addToLibrary(userId, {
        media_type: 'movie',
        status,
        title: 'Ferry',
        poster_path: '/ferry.jpg',
        ...(status !== 'planned' && { watched_count: 1, completed_at: '2019-05-01T12:00:00Z' }),
      });
      await ensureLibraryWatchedForGroupItem({ ...film, title: 'Feri', poster_path: '/feri.jpg' });
      const { title, poster_path } = film;
      expect(await libraryRow(film.id)).toMatchObject({
        title,
        poster_path,
        completed_at: film.completed_at ?? expect.any(String),
        ...after,
      });
    },
  );
});

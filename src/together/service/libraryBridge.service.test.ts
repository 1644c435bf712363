import { selectActiveWatching } from '@/tracking/continue/selection';
import { resolveEffectiveUpNext } from '@/tracking/progress/effectiveUpNext';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning, ignoreWarnings } from '@backend/testing/warnings';

import { getGroupActivity } from './activity';
import { createGroup } from './groups';
import { setItemProgress } from './itemProgress';
import { addGroupItem, setCurrentlyWatching } from './items';
import { ensureLibraryWatchedForGroupItem, prepareGroupTvLibrary } from './libraryBridge';

const SALT_LEDGER = 9000002;
const HARROW_AND_FINCH = 9000016;
const KINGFISHER_YARD = 9000015;
const TIDEWATER_LINE = 9000001;
ignoreWarnings('TMDB responded 404');

test('a film that is marked in one group is watched in the others too, and told once in each', async () => {
  await signInApp();
  const film = { tmdbId: 5, mediaType: 'movie', title: 'Ferry' };
  const watchIn = async (name: string) => {
    const { id } = await createGroup({ name });
    const item = await addGroupItem(id, film);
    await setCurrentlyWatching(id, item.id);
    return item;
  };
  const [marked, other] = [await watchIn('Sofa'), await watchIn('Kitchen')];
  await setItemProgress(marked.group_id, marked.id, { watched: true });
  await ensureLibraryWatchedForGroupItem(marked);
  for (const { group_id } of [marked, other]) {
    await eventually(async () => {
      const log = await getGroupActivity(group_id);
      const told = log.filter((entry) => entry.activity_type === 'progress_watched');
      expect(told).toHaveLength(1);
    });
  }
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

  test('a series that was only planned, or not in the library, is offered from its first episode', async () => {
    await addToLibrary(userId, { tmdb_id: SALT_LEDGER, status: 'planned' });
    for (const tmdb_id of [SALT_LEDGER, HARROW_AND_FINCH]) {
      const { id } = (await prepareGroupTvLibrary({ tmdb_id, title: 'Ferry', poster_path: null }))!;
      const [offered] = selectActiveWatching([await libraryRow(id)]);
      const first = { season: 1, episode: 1, name: expect.any(String) };
      expect(offered && resolveEffectiveUpNext(offered)).toMatchObject(first);
    }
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

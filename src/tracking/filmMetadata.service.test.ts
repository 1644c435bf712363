import { tmdbTrending } from '@/catalog/tmdbLists';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { eventually } from '@backend/testing/eventually';

import { backfillMovieWatchlistMetadata } from './filmMetadata';

test("the backfill fills the caller's rows only and names the films it cannot find", async () => {
  const stranger = await signInApp();
  const [film] = await tmdbTrending('movie');
  const known = { media_type: 'movie', tmdb_id: film!.id } as const;
  const strangers = await addToLibrary(stranger, known);
  const userId = await signInApp();
  const own = await addToLibrary(userId, { ...known, runtime: 77 });
  await addToLibrary(userId, { media_type: 'movie', tmdb_id: 773_001 });
  // The backend knows the film from before its release was moved.
  const outdated = { release_date: '2099-01-01', last_tmdb_sync: '2026-01-01' };
  await serviceClient().from('movies').update(outdated).eq('tmdb_id', film!.id).throwOnError();

  expect(await backfillMovieWatchlistMetadata([film!.id, 773_001])).toEqual({
    updates: [
      {
        id: own.id,
        genres: expect.stringMatching(/^[A-Z]/),
        release_date: film!.release_date,
        poster_path: expect.any(String),
      },
    ],
    unavailableTmdbIds: [773_001],
  });
  expect(await libraryRow(own.id)).toMatchObject({ runtime: 77, genres: expect.any(String) });
  const { data } = await serviceClient().from('watchlist').select('genres').eq('id', strangers.id);
  expect(data).toEqual([{ genres: null }]);
});

test('a film without a Persian name is stored under its English one', async () => {
  const film = { media_type: 'movie', tmdb_id: 8000202 } as const;
  await addToLibrary(await signInApp(), film);
  const stored = () => serviceClient().from('movies');
  const outdated = { title: 'Outdated', last_tmdb_sync: '2026-01-01', runtime: null };
  await stored().update(outdated).eq('tmdb_id', film.tmdb_id).throwOnError();
  await backfillMovieWatchlistMetadata([film.tmdb_id]);
  await eventually(async () => {
    const { data } = await stored().select('title').eq('tmdb_id', film.tmdb_id).single();
    expect(data?.title).toBe('The Paper Boxer');
  });
});

import { act, renderHook, waitFor } from '@testing-library/react-native';

import { tmdbTrending } from '@/catalog/tmdbLists';
import { supabase } from '@/core/backend/supabase';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { createGate } from '@backend/testing/requests';

import { LIBRARY_PAGE_SIZE } from './filmQueries';
import { useFilmLibrary } from './useFilmLibrary';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

test('a filter also finds films that were stored without metadata, beyond the first page', async () => {
  const user_id = await signInApp();
  const [film] = await tmdbTrending('movie');
  const bare = await addToLibrary(user_id, { media_type: 'movie', tmdb_id: film!.id });
  const known = { runtime: 90, genres: 'Western', release_date: '1950-01-01' };
  const newer = Array.from({ length: LIBRARY_PAGE_SIZE }, (_, index) => ({
    ...{ user_id, media_type: 'movie' as const, tmdb_id: 774_000 + index, title: 'Newer' },
    ...known,
  }));
  await supabase.from('watchlist').insert(newer).throwOnError();

  const { result } = renderHook(() => useFilmLibrary('all'));
  await waitFor(() => expect(result.current.pages.items).toHaveLength(LIBRARY_PAGE_SIZE));
  const decade = Math.floor(Number(film!.release_date!.slice(0, 4)) / 10) * 10;
  act(() => result.current.filters.change({ decade }));
  await waitFor(() => expect(result.current.pages.items.map(({ id }) => id)).toEqual([bare.id]));
});

test('a filter chosen while a film is being looked up finds it afterwards', async () => {
  const user_id = await signInApp();
  const [film] = await tmdbTrending('movie');
  const bare = await addToLibrary(user_id, { media_type: 'movie', tmdb_id: film!.id });
  const lookup = createGate();
  const send = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    if (String(address).includes('backfill-movie')) await lookup.opened;
    return send(address, options);
  });

  const { result } = renderHook(() => useFilmLibrary('all'));
  const shown = () => result.current.pages.items.map(({ id }) => id);
  await waitFor(() => expect(shown()).toEqual([bare.id]));
  const decade = Math.floor(Number(film!.release_date!.slice(0, 4)) / 10) * 10;
  act(() => result.current.filters.change({ decade }));
  await waitFor(() => expect(shown()).toEqual([]));
  lookup.open();
  await waitFor(() => expect(shown()).toEqual([bare.id]));
  spy.mockRestore();
});

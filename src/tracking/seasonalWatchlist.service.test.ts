import type { SeasonalAnimeItem } from '@/catalog/seasonalAnime';
import { resolveSeasonalTmdb } from '@/catalog/seasonalMatch';
import { supabase } from '@/core/backend/supabase';
import { addToLibrary, signInApp } from '@backend/testing/appMember';

import { addSeasonalToWatchlist, removeSeasonalFromWatchlist } from './seasonalWatchlist';

jest.mock('@/catalog/seasonalMatch');

test.each([
  ['added to', addSeasonalToWatchlist, 2],
  ['removed from', removeSeasonalFromWatchlist, 1],
])("a seasonal title matched late is not %s the next account's library", async (_, write, id) => {
  const entry = { title: 'Anime', media_type: 'tv', episodes: 12 } as SeasonalAnimeItem;
  await signInApp();
  jest.mocked(resolveSeasonalTmdb).mockImplementation(async () => {
    await addToLibrary(await signInApp(), { tmdb_id: 1, status: 'planned' });
    return { ...entry, tmdb_id: id };
  });
  expect(await write(entry)).toMatchObject({ ok: false });
  expect((await supabase.from('watchlist').select('tmdb_id')).data).toEqual([{ tmdb_id: 1 }]);
});

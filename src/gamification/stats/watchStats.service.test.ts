import { supabase } from '@/core/backend/supabase';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';

import { addMonths, startOfMonth } from './statsPeriods';
import { getAdvancedWatchStats } from './watchStats';

test('episodes beyond one response are counted, films and undated watches are not', async () => {
  const user_id = await signInApp();
  const { id, tmdb_id } = await addToLibrary(user_id);
  const watched_at = addMonths(startOfMonth(new Date()), -1).toISOString();
  const watch = { user_id, watchlist_id: id, tmdb_id, media_type: 'tv', watched_at } as const;
  const rows = [
    ...Array.from({ length: 1005 }, () => watch),
    { ...watch, media_type: 'movie' as const },
    { ...watch, watched_at: null },
  ];
  await supabase.from('watch_log').insert(rows).throwOnError();
  const { month } = await getAdvancedWatchStats({ monthOffset: -1 });
  expect(month).toMatchObject({ total: 1005, periodLabel: 'Selected Month' });
});

test('a log that cannot be read is a failure, not an empty month', async () => {
  await signInApp();
  const restore = interceptRequests('GET', '/watch_log', badRequest);
  await expect(getAdvancedWatchStats()).rejects.toMatchObject({ message: 'refused' });
  restore();
});

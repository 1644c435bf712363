import { supabase } from '@/core/backend/supabase';
import { daysUntil } from '@/core/values/calendarDay';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests, loseResponses } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { addPremiereToWatchlist, getJustReleasedShows } from './premieres';

const library = async () => (await supabase.from('watchlist').select().throwOnError()).data;

test('premieres lie within the last 30 days and come in pages', async () => {
  await signInApp();
  const { items, total, hasMore } = await getJustReleasedShows({ limit: 60 });
  const ages = items.map((item) => -daysUntil(item.premiere_date)! + 0);
  expect(ages).toEqual(ages.filter((age) => age >= 0 && age <= 30).sort((a, b) => a - b));
  expect({ total, hasMore }).toEqual({ total: items.length, hasMore: false });
  expect(await getJustReleasedShows({ limit: total - 1 })).toMatchObject({ hasMore: true });
});

test('a premiere is planned once, and not at all without its episode count', async () => {
  await signInApp();
  const item = (await getJustReleasedShows()).items[0]!;
  expectWarning(
    '[tmdb] proxy gateway responded 400',
    '[tvPremieres] add to watchlist failed: TMDB proxy unreachable (400)',
  );
  let restore = interceptRequests('POST', '/tmdb-proxy', badRequest);
  expect(await addPremiereToWatchlist(item)).toMatchObject({ ok: false });
  restore();
  expect(await library()).toEqual([]);

  restore = loseResponses('POST', '/watchlist');
  await addPremiereToWatchlist(item);
  restore();
  expect(await addPremiereToWatchlist(item)).toEqual({ ok: true, duplicate: true });
  expect(await library()).toMatchObject([
    { status: 'planned', title: item.title, network: item.network, first_air_year: item.year },
  ]);
});

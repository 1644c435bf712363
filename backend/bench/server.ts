import { largeData } from './data/data.ts';
import { memberCaller } from './functionTimes.ts';
import { serve } from './harness.ts';
import { median, medians, ms, print, timed, times } from './measure.ts';
import { runAsCaller } from '../database/statement.ts';
import { demoPassword } from '../demo/accounts/password.ts';
import { newClient } from '../testing/client.ts';
import { temporaryCopy } from '../testing/preparedData.ts';

const ROWS = 1_000;

/** What the embedded server and the client add to the database's own time. */
export async function benchServer(): Promise<void> {
  const folder = temporaryCopy(await largeData());
  const start = performance.now();
  const { address, database, stop } = await serve(folder);
  print('Embedded server', ['time']);
  print('Start from prepared data', [ms(performance.now() - start)]);

  const client = newClient(undefined, address);
  await client.auth.signInWithPassword({ email: 'large@vondrel.test', password: demoPassword() });
  const read = () =>
    client
      .from('watchlist')
      .select()
      .eq('media_type', 'tv')
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .limit(ROWS)
      .throwOnError();
  // As the server runs it: the database returns one JSON text.
  const text = `select json_agg(page.*)::text from (select * from public.watchlist
    where media_type = 'tv' order by created_at desc, id desc limit ${ROWS}) page`;
  const [throughClient = NaN, direct = NaN] = await medians(20, [
    () => timed(read),
    () => timed(() => runAsCaller(database, memberCaller('large'), { text, values: [] })),
  ]);
  const ratio = `${times(throughClient / direct)} the next line; target: under 2`;
  print('Reading 1,000 library rows through the client', [ms(throughClient)], ratio);
  print('The same statement in the database alone', [ms(direct)]);

  const readOne = (_: unknown, index: number) =>
    client
      .from('watchlist')
      .select('id, status')
      .eq('tmdb_id', 1_000 + index)
      .throwOnError();
  const small = await median(10, () => Promise.all(Array.from({ length: 100 }, readOne)));
  print('100 small reads at once', [ms(small)]);
  await stop();
}

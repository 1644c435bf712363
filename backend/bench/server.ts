import { libraryOf } from './libraryOf.ts';
import { median, ms, print } from './measure.ts';
import type { Database } from '../database/database.ts';
import { asCaller } from '../database/database.ts';
import { newMember } from '../testing/client.ts';

const ROWS = 1_000;

/** Reads through the client, beside the same work in the database alone. */
export async function benchServer(database: Database): Promise<void> {
  const { client, id } = await newMember();
  const rows = libraryOf(ROWS, new Date()) as { tmdb_id: number; media_type: string }[];
  for (let from = 0; from < ROWS; from += 200) {
    const added = rows.slice(from, from + 200).map((row) => ({ ...row, user_id: id }));
    await client.from('watchlist').insert(added).throwOnError();
  }
  const { data } = await client.from('watchlist').select().limit(1).throwOnError();
  const columns = Object.keys(data[0] ?? {}).slice(0, 41);

  const read = await median(20, () =>
    client
      .from('watchlist')
      .select(columns.join(','))
      .eq('media_type', 'tv')
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .range(0, ROWS - 1)
      .throwOnError(),
  );
  const caller = {
    role: 'authenticated' as const,
    claims: { sub: id, role: 'authenticated' },
    headers: {},
  };
  const statement = `select ${columns.join(', ')} from watchlist where media_type = 'tv'
    order by created_at desc, id desc limit ${ROWS}`;
  const direct = await median(20, () => asCaller(database, caller, (sql) => sql.query(statement)));
  print('Reading 1,000 library rows through the client', ms(read), 'aim: less than twice the next');
  print('The same statement in the database alone', ms(direct));

  const small = await median(10, () =>
    Promise.all(
      Array.from({ length: 100 }, (_, index) =>
        client
          .from('watchlist')
          .select('id, status')
          .eq('tmdb_id', 1_000 + index)
          .throwOnError(),
      ),
    ),
  );
  print('100 small reads at once', ms(small));
}

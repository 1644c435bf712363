/*
 * Runs the demo seed for each date on the command line and prints figures about the result for a
 * person to read. Each pass opens a database, seeds it with that date as the start, and puts the
 * demo account's series through the app's own tracking functions. Then SQL counts over logs,
 * reviews, comments, follows and watchlists are printed, one labelled line each. Nothing is
 * compared with an expected value, so a surprising figure doesn't stop the run.
 */
import { openDatabase } from '../database/database.ts';
import { seed } from './seed.ts';
import { selectActiveWatching } from '@/tracking/continue/selection';
import { buildAttentionCategories } from '@/tracking/attention';
import { isHealPollutedWatchingRow, pickHomeWakeCandidates } from '@/tracking/continue/repairRules';
import { isStaleCaughtUpWithUpNext, isRewatchPassFinished } from '@/tracking/progressState';
// Without arguments the loop has no pass and nothing is printed.
for (const d of process.argv.slice(2)) {
  // A bare date such as 2025-03-01 is read as midnight UTC. Some queries below use the raw
  // argument again, so give an offset if the time matters.
  const start = new Date(d);
  const db = await openDatabase();
  await seed(db, start);
  const one = async (s: string) => (await db.query<Record<string, unknown>>(s)).rows;
  console.log('=====', d);
  const me = `(select id from auth.users where email='demo@vondrel.test')`;
  // to_jsonb turns each row into one JSON value, in which timestamps are strings.
  const rows = (
    await one(`select to_jsonb(w) r from watchlist w where user_id=${me} and media_type='tv'`)
  ).map((r) => r.r as any);
  const cont = selectActiveWatching(rows, start);
  console.log('continue', cont.length, cont.map((r: any) => r.title).join(', '));
  for (const c of buildAttentionCategories(rows, start))
    console.log(c.key, c.shows.map((r: any) => r.title).join(', '));
  console.log(
    'polluted',
    rows.filter((r) => isHealPollutedWatchingRow(r, start)).map((r) => r.title),
    'stale',
    rows
      .filter((r) => isStaleCaughtUpWithUpNext(r, start) || isRewatchPassFinished(r))
      .map((r) => r.title),
    'wake',
    pickHomeWakeCandidates(rows, 20, start)
      .map((r: any) => r.title)
      .join(', '),
  );
  const p = async (label: string, s: string) => console.log(label, JSON.stringify(await one(s)));
  await p(
    'log months',
    `select to_char(watched_at,'YYYY-MM') m, count(*) n from watch_log where user_id=${me} group by 1 order by 1`,
  );
  // `ago` is in calendar days: for a date of the 10th, a log of the 8th gives 2. Where `n` exceeds
  // `d`, something was logged more than once that day.
  await p(
    'log last days',
    `select ('${d}'::timestamptz at time zone 'UTC')::date - watched_at::date ago, count(*) n, count(distinct (tmdb_id,season,episode)) d from watch_log where user_id=${me} and watched_at > '${d}'::timestamptz - interval '11 days' group by 1 order by 1`,
  );
  await p(
    'undated/total',
    `select count(*) filter (where watched_at is null) u, count(*) t, count(*) filter (where minutes is null) nomin from watch_log where user_id=${me}`,
  );
  // Undated logs drop out, because a comparison with null is not true.
  await p(
    'before added',
    `select w.title, min(l.watched_at)::date, w.created_at::date from watch_log l join watchlist w on w.id=l.watchlist_id where l.watched_at < w.created_at and l.user_id=${me} group by w.id`,
  );
  // The inner join leaves out accounts with an empty watchlist, so the minimum can't be 0.
  await p(
    'lib sizes',
    `select min(n),max(n),avg(n)::int from (select count(*) n from watchlist join auth.users u on u.id=user_id where u.email not similar to '(demo|friend|admin|empty|new)@%' group by user_id) x`,
  );
  await p(
    'kian/admin',
    `select split_part(email,'@',1) e, count(*) from watchlist join auth.users u on u.id=user_id where email ~ '^(friend|admin|empty|new)@' group by 1`,
  );
  await p('future logs', `select count(*) from watch_log where watched_at > '${d}'`);
  // count(score) skips nulls, so a title whose reviews all lack a score counts as 0 here, while
  // the next query leaves it out.
  await p(
    'votes',
    `select min(n), max(n) from (select count(score) n from reviews where tmdb_id between 8000001 and 8000034 or tmdb_id between 9000001 and 9000034 or tmdb_id in (1368337,8000777) group by tmdb_id, media_type) x`,
  );
  await p(
    'votes titles',
    `select count(distinct (tmdb_id,media_type)) from reviews where (tmdb_id between 8000001 and 8000034 or tmdb_id between 9000001 and 9000034 or tmdb_id in (1368337,8000777)) and score is not null`,
  );
  await p(
    'F20',
    `select count(*) t, count(*) filter (where body<>'') b from reviews where tmdb_id=8000020`,
  );
  await p(
    'F22,S26,F31',
    `select tmdb_id, count(*) t, count(*) filter (where body<>'') b from reviews where tmdb_id in (8000022,9000026,8000031) group by 1`,
  );
  await p(
    'S01 comments',
    `select count(*) t, count(*) filter (where season=1 and episode=1 and parent_id is null) e, count(*) filter (where season=2 and episode=4) x from comments where tmdb_id=9000001`,
  );
  await p('mina comments', `select count(*) from comments where user_id=${me}`);
  await p(
    'comments max placed',
    `select max(n), (select count(*) from comments where tmdb_id=9000030) s30 from (select count(*) n from comments where tmdb_id <> 9000001 group by tmdb_id) x`,
  );
  // Counts people, not logs: a member who logged the episode twice in the week counts once.
  await p(
    'S2E5 week',
    `select count(distinct user_id) from watch_log where tmdb_id=9000001 and season=2 and episode=5 and watched_at > '${d}'::timestamptz - interval '7 days'`,
  );
  await p(
    'F02 week',
    `select count(distinct user_id) from watch_log where tmdb_id=8000002 and watched_at > '${d}'::timestamptz - interval '7 days'`,
  );
  await p(
    'follows',
    `select min(n),max(n) from (select count(*) n from follows group by follower_id) x`,
  );
  // Covers the watchlists of all accounts. The 1368337 from the votes queries would be counted
  // too, being under 5000000.
  await p(
    'held forbidden',
    `select count(*) from watchlist where tmdb_id in (8000777) or tmdb_id < 5000000`,
  );
  await db.close();
}
// Ends the process even if something still holds the event loop open.
process.exit();

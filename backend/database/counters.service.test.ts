import { memberId } from '../demo/ids';
import { queryCopy } from '../testing/queryCopy';

const [importer, resetter, cleaner, leaver] = ['demo', 'hugo_film', 'ingrid_b', 'jun_ito'].map(
  memberId,
);

const as = (id = '', call: string) =>
  `select set_config('request.jwt.claims', '{"sub":"${id}"}', true); select ${call}`;

/** Transactions in which members add, change, reset and leave behind what is counted. */
const CHANGES = [
  // Imports that meet stored rows.
  `insert into watchlist (user_id, tmdb_id, media_type, status, watched_count)
   select '${importer}', tmdb_id, media_type, 'completed', 1 from watchlist group by tmdb_id, media_type
   on conflict (user_id, tmdb_id, media_type) do update set status = 'rewatching', watched_count = 2`,
  `insert into reviews (user_id, tmdb_id, media_type, score)
   select '${importer}', tmdb_id, media_type, 3 from watchlist group by tmdb_id, media_type
   on conflict (user_id, tmdb_id, media_type) do update set score = 4`,
  `update watchlist set status = null where user_id = '${importer}' and media_type = 'movie'`,
  `update reviews set score = null where user_id = '${importer}' and media_type = 'movie'`,
  `update watchlist set tmdb_id = tmdb_id + 1000000 where user_id = '${importer}'`,
  `update xp_events set xp = xp + 1 where user_id = '${importer}'`,
  `delete from xp_events where user_id = '${importer}' and event_type = 'movie_watched'`,
  as(resetter, 'clear_watch_history()'),
  as(cleaner, 'clear_library()'),
  `delete from auth.users where id = '${leaver}'`,
];

const DIFFERENCES = `
  with titles as (
    select media_type, tmdb_id, count(status) as trackers,
      count(*) filter (where status = 'completed' or (status is not null and watched_count > 0)) as starters,
      count(*) filter (where status in ('completed', 'rewatching') and watched_count > 0) as completions,
      count(score) as votes, coalesce(sum(score), 0) as points
    from watchlist full join reviews using (user_id, media_type, tmdb_id)
    group by media_type, tmdb_id having count(status) + count(score) > 0
  ), counters as (
    select * from private.title_counters where trackers + votes > 0
  ), members as (
    select profiles.id, coalesce(sum(xp), 0) as total
    from private.profiles left join xp_events on user_id = profiles.id group by profiles.id
  )
  select * from (table titles except table counters) counted
  union all select * from (table counters except table titles) kept
  union all select 'XP of ' || id, total, 0, 0, 0, 0, 0
  from (table members except select user_id, total from private.xp_totals) wrong`;

test('the counters of titles and XP match a recount after every kind of change', async () => {
  const changes = CHANGES.map((change) => `begin; ${change}; commit;`);
  expect(await queryCopy(changes.join('\n') + DIFFERENCES)).toEqual([]);
}, 60_000);

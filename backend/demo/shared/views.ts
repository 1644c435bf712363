import type { Sql } from '../../database/database.ts';

/** Sixty days of traffic, rising from 40 to 120 views a day, and a month of views of what members have added. */
export async function insertViews(sql: Sql, start: Date): Promise<void> {
  await sql.query(
    `insert into page_views (visitor_key, session_key, hour, views)
     select 'visitor-' || (day * 7 + visit) % (90 - day), 'session-' || day || '-' || visit,
       date_trunc('hour', $1::timestamptz - day * interval '1 day' - view * interval '4 minutes', 'UTC') as hour,
       count(*)
     from generate_series(0, 59) day, generate_series(1, 120 - day * 80 / 59) view,
       lateral (select view / (6 - day / 25) as visit) visits
     group by day, visit, hour`,
    [start.toISOString()],
  );
  await sql.query(
    `insert into content_views (user_id, entity_type, entity_id, title, poster_path, created_at)
     select user_id, type, id, title, poster_path,
       $1::timestamptz - abs(hashtext(user_id || id)::bigint) % 720 * interval '1 hour'
     from (
       select user_id, media_type as type, tmdb_id::text as id, title, poster_path from watchlist
       union all
       select follower_id, 'list', lists.id::text, name,
         (select min(poster_path) from list_items where list_id = lists.id)
       from lists join follows on following_id = lists.user_id
       where is_public
     ) seen`,
    [start.toISOString()],
  );
}

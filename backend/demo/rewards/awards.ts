/*
 * Writes XP events for the demo account and the community, worked out from rows that are already
 * in the database. One SQL statement serves all members: it gathers what could have earned points,
 * ranks it newest first within each kind, and keeps as many of a kind as the given counts allow.
 * Points come from xp_rules through an inner join, so a kind without a rule there yields no event.
 * Each event id is a hash of member, kind and reference, so the same award gets the same id in
 * another run.
 */
import type { Sql } from '../../database/database.ts';
import { community, joinedDaysAgo } from '../community/members.ts';
import { memberId } from '../ids.ts';

/**
 * For each kind, a member's latest rows that would have earned it, with the references that the
 * triggers use.
 */
const AWARDS = `
  with earned (event_type, reference_type, media_type, tmdb_id, season, episode, comment_id, at) as (
    select case media_type when 'movie' then 'movie_watched' else 'episode_watched' end, 'watch_log',
      media_type, tmdb_id, season, episode, null::uuid,
      min(coalesce(watched_at, (select completed_at from public.watchlist where id = watchlist_id)))
    from public.watch_log where user_id = $1 and not is_rewatch group by media_type, tmdb_id, season, episode
    union all
    select case media_type when 'movie' then 'movie_' else 'show_' end || deed, 'review',
      media_type, tmdb_id, null, null, null, created_at
    from public.reviews, lateral (values ('rated', score is not null), ('reviewed', body <> '')) deeds (deed, is_done)
    where user_id = $1 and is_done and (media_type = 'movie' or deed = 'reviewed')
    union all
    select case episode_number when 0 then 'show_rated' else 'episode_rated' end,
      case episode_number when 0 then 'review' else 'episode_activity' end,
      media_type, tmdb_id, nullif(season_number, 0), nullif(episode_number, 0), null, created_at
    from public.episode_activity where user_id = $1 and media_type = 'tv' and rating is not null
    union all
    select 'season_completed', 'watchlist_season', 'tv', entry.tmdb_id, log.season, null, null, max(log.watched_at)
    from public.watchlist entry join public.watch_log log on log.watchlist_id = entry.id and not log.is_rewatch
    where entry.user_id = $1 and log.season in (select private.finished_seasons(entry))
    group by entry.tmdb_id, log.season
    union all
    select 'show_completed', 'watchlist', 'tv', tmdb_id, null, null, null, last_progress_at
    from public.watchlist where user_id = $1 and status = 'completed' and show_status in ('Ended', 'Canceled')
    union all
    select 'comment_created', 'comment', media_type, tmdb_id, nullif(season, 0), nullif(episode, 0), id, created_at
    from public.comments where user_id = $1
  ), ranked as (
    select *,
      row_number() over (partition by event_type order by at desc nulls last, tmdb_id, episode desc) as place,
      coalesce(
        comment_id::text,
        media_type || ':' || tmdb_id || coalesce(':S' || season || 'E' || episode, ':' || season, '')
      ) as reference_id
    from earned
  )
  insert into public.xp_events (id, user_id, event_type, xp, reference_type, reference_id, metadata, created_at)
  select md5($1::uuid || event_type || reference_id)::uuid, $1, event_type, xp, reference_type, reference_id,
    jsonb_strip_nulls(
      private.xp_award(reference_id, private.title_name($1, tmdb_id, media_type), season, episode) -> 'metadata'
    ),
    at + row_number() over (order by xp, reference_id) * interval '1 millisecond'
  from ranked join public.xp_rules using (event_type)
  where place <= ($2::jsonb ->> event_type)::integer`;

/** Mina's add up to 690 XP: one more film lifts her to level 5. */
const COUNTS = {
  movie_watched: 9,
  movie_rated: 6,
  movie_reviewed: 2,
  episode_watched: 33,
  episode_rated: 5,
  season_completed: 5,
  show_completed: 2,
  show_rated: 5,
  show_reviewed: 2,
  comment_created: 10,
};

/** Runs after the rows that the awards name are in. */
export async function insertAwards(sql: Sql): Promise<void> {
  // The counts are upper limits: with four rated films, a limit of six gives four events. Undated
  // awards rank last in their kind, so they are the first to be cut. Each event's time is moved on
  // by its place in milliseconds, in order of points, so that awards earned at one moment still
  // have an order.
  await sql.query(AWARDS, [memberId('demo'), JSON.stringify(COUNTS)]);
  // Those who joined earlier have earned more, so that people differ in level.
  for (const member of community) {
    // Rounded up, so 45 days make 2 months, which allow 2 films, 6 episodes and 2 seasons. A
    // member who joined 0 days ago gets nothing, since places start at 1.
    const months = Math.ceil(joinedDaysAgo(member) / 30);
    // A kind that is not named here yields no events, because its limit is null and the comparison
    // in the query fails. Ratings, reviews and comments of these members therefore earn nothing.
    const counts = { movie_watched: months, episode_watched: months * 3, season_completed: months };
    await sql.query(AWARDS, [memberId(member), JSON.stringify(counts)]);
  }
}

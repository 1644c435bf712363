/**
 * The rows that the bench adds to the demo data, beside the libraries of its two members. An area
 * that reads another table adds a statement here. Triggers run as they do for an import.
 */

/** Tidewater Line, which every member of the bench has. */
export const POPULAR_SERIES = 9_000_001;

/** One award for each logged episode. */
const episodeAwards = (condition: string) =>
  `insert into xp_events (user_id, event_type, xp, reference_type, reference_id, created_at)
   select user_id, 'episode_watched', 5, 'episode', id, watched_at from watch_log
   where media_type = 'tv' and ${condition}`;

/** The id of the group that a member of the bench owns, given the member's id as SQL. */
export const ownGroup = (member: string) => `md5('group ' || ${member})::uuid`;

/** Run for the large member with a scale of 10, and for the medium one with 1. */
export const memberRows = (member: string, scale: number) => [
  `update private.profiles set is_admin = true where id = '${member}'`,

  // The profile would fill these in first, one request each.
  `update watchlist set episode_runtime = 45
   where user_id = '${member}' and media_type = 'tv' and episode_runtime is null`,

  `insert into watchlist (user_id, tmdb_id, media_type, title, status, watched_count, runtime,
     release_date, genres, created_at, last_progress_at)
   select '${member}', 100000 + n, 'movie', 'Film ' || n,
     case when n % 3 = 0 then 'planned' else 'completed' end, sign(n % 3), 80 + n % 70,
     date '1980-01-01' + n * 15, 'Drama', now() - n * interval '1 day',
     case when n % 3 > 0 then now() - n * interval '1 day' end
   from generate_series(1, ${100 * scale}) n`,

  `insert into goal_state (user_id, updated_at, active_goal)
   values ('${member}', now(), jsonb_build_object('id', 'goal_1', 'type', 'episodes',
     'target', 999, 'createdAt', now() - interval '7 days'))`,

  `insert into ratings_cache (tmdb_id, media_type, genre_ids)
   select tmdb_id, media_type, '{18}' from watchlist where user_id = '${member}' and tmdb_id < 200000
   on conflict do nothing`,

  // Spread over the same five years at both scales.
  `insert into watch_log (user_id, watchlist_id, tmdb_id, media_type, title, season, episode,
     minutes, watched_at)
   select user_id, id, tmdb_id, media_type, title, season, episode, coalesce(runtime, 45),
     now() - row_number() over () * interval '1825 days' / ${5_000 * scale}
   from (
     select entry.*, case media_type when 'tv' then 1 end as season,
       case media_type when 'tv' then n end as episode
     from watchlist entry, generate_series(1, watched_count * 2) n
     where user_id = '${member}' and (media_type = 'tv' or n = 1)
     order by n > watched_count, n, tmdb_id limit ${5_000 * scale}
   ) watched`,

  episodeAwards(`user_id = '${member}'`),

  `insert into notifications (user_id, type, title, is_read, created_at)
   select '${member}', 'tv_new_episodes', 'Notice ' || n, n > 3, now() - n * interval '6 hours'
   from generate_series(1, ${500 * scale}) n`,

  `insert into follows (follower_id, following_id)
   select '${member}', id from private.profiles where username in ('leo_parsa', 'tessa_r', 'kian')`,

  // Lists of 20 titles, and a long one that was updated last.
  `insert into lists (user_id, name, is_public)
   select '${member}', case n when 1 then 'Rainy Evenings' else 'List ' || n end, false
   from generate_series(1, ${3 * scale}) n`,
  `insert into list_items (list_id, tmdb_id, media_type, title, position)
   select id, 100000 + n, 'movie', 'Film ' || n, n
   from lists, generate_series(1, case name when 'Rainy Evenings' then ${200 * scale} else 20 end) n
   where user_id = '${member}'`,
  `update lists set updated_at = now() - interval '1 day'
   where user_id = '${member}' and name <> 'Rainy Evenings'`,

  // A group with a current series, a poll and a long log. The crowd fills it to 100 members.
  `insert into groups (id, name, owner_id, member_limit)
   values (${ownGroup(`'${member}'`)}, 'Full House', '${member}', 100)`,
  `insert into group_members (group_id, user_id, role)
   values (${ownGroup(`'${member}'`)}, '${member}', 'owner')`,
  `insert into group_items (group_id, tmdb_id, media_type, title, status)
   select ${ownGroup(`'${member}'`)}, ${POPULAR_SERIES} + n, 'tv', 'Series ' || n,
     case n when 0 then 'currently_watching' else 'suggested' end
   from generate_series(0, ${10 * scale}) n`,
  `insert into group_activity (group_id, user_id, activity_type)
   select ${ownGroup(`'${member}'`)}, '${member}', 'poll_voted' from generate_series(1, ${100 * scale})`,
  `insert into group_polls (id, group_id, question, created_by)
   values (${ownGroup(`'${member}'`)}, ${ownGroup(`'${member}'`)}, 'What comes next?', '${member}')`,
  `insert into group_poll_options (poll_id, group_item_id)
   select group_id, id from group_items
   where group_id = ${ownGroup(`'${member}'`)} and tmdb_id - ${POPULAR_SERIES} between 1 and 5`,
];

/** Run for each batch of other members, who are in the table `crowd (id, n)`. */
export const CROWD_ROWS = [
  `update private.profiles set username = 'crowd_' || n, display_name = 'Member ' || n
   from crowd where crowd.id = profiles.id`,

  // Ten titles of the demo catalogue each.
  `insert into watchlist (user_id, tmdb_id, media_type, title, poster_path, status, watched_count,
     total_episodes, last_progress_at)
   select id, tmdb_id, media_type, 'Title ' || tmdb_id, '/p-' || tmdb_id || '-1.jpg',
     case media_type when 'tv' then 'watching' else 'completed' end,
     case media_type when 'tv' then 3 else 1 end, case media_type when 'tv' then 10 else 1 end,
     now() - n % 200 * interval '1 day'
   from crowd, lateral (
     select ${POPULAR_SERIES}, 'tv'
     union all select 9000101 + (n + k * 7) % 60, 'tv' from generate_series(1, 4) k
     union all select 8000101 + (n + k * 7) % 60, 'movie' from generate_series(1, 5) k
   ) title (tmdb_id, media_type)`,

  `insert into watch_log (user_id, watchlist_id, tmdb_id, media_type, title, season, episode,
     minutes, watched_at)
   select user_id, entry.id, tmdb_id, media_type, title, case media_type when 'tv' then 1 end,
     case media_type when 'tv' then k end, 45, last_progress_at - k * interval '1 hour'
   from crowd join watchlist entry on user_id = crowd.id, generate_series(1, watched_count) k`,

  episodeAwards('user_id in (select id from crowd)'),

  `insert into feed_posts (user_id, activity_type, tmdb_id, media_type, title, rating, created_at)
   select user_id, 'watched', tmdb_id, media_type, title, 8, last_progress_at - n * interval '1 minute'
   from crowd join watchlist on user_id = crowd.id where media_type = 'tv'`,

  // Everybody scores the popular series; one in twenty writes about it.
  `insert into reviews (user_id, tmdb_id, media_type, score, body, created_at)
   select id, ${POPULAR_SERIES}, 'tv', 1 + n % 10,
     case when n % 20 = 0 then 'Review number ' || n else '' end, now() - n * interval '1 hour'
   from crowd`,

  `insert into comments (user_id, tmdb_id, media_type, body, created_at)
   select id, ${POPULAR_SERIES}, 'tv', 'Comment number ' || n, now() - n * interval '1 hour'
   from crowd where n % 4 = 0`,

  // One public list each.
  `insert into lists (id, user_id, name) select id, id, 'Picks of member ' || n from crowd`,
  `insert into list_items (list_id, tmdb_id, media_type, title, position, added_at)
   select id, 8000100 + k, 'movie', 'Title ' || k, k, now() - (n + k) * interval '1 minute'
   from crowd, generate_series(1, 10) k`,
  `update lists set updated_at = now() - n * interval '1 minute' from crowd where lists.id = crowd.id`,

  // Everybody once left the play timer paused; one in a hundred is watching now.
  `insert into playback_sessions (user_id, watchlist_id, tmdb_id, media_type, runtime_seconds, started_at, state)
   select user_id, entry.id, tmdb_id, media_type, 3600,
     now() - case when media_type = 'tv' then interval '10 days' else interval '1 minute' end,
     case media_type when 'tv' then 'paused' else 'playing' end
   from crowd join watchlist entry on user_id = crowd.id
   where tmdb_id = ${POPULAR_SERIES} or (n % 100 = 0 and tmdb_id = 8000101 + (n + 7) % 60)`,

  // The first 99 join the bench members' groups and vote there; everybody rates the current series.
  `insert into group_members (group_id, user_id)
   select groups.id, crowd.id from groups, crowd where name = 'Full House' and n < 100`,
  `insert into group_poll_votes (poll_id, option_id, user_id)
   select poll_id, option.id, crowd.id
   from groups, crowd, lateral (
     select * from group_poll_options where poll_id = groups.id order by created_at offset n % 7 % 5 limit 1
   ) option
   where name = 'Full House' and n < 100`,
  `insert into episode_activity (user_id, tmdb_id, media_type, season_number, episode_number, rating)
   select id, ${POPULAR_SERIES}, 'tv', 1, 9, 1 + n % 10 from crowd on conflict do nothing`,

  // Every fourth has a public group with a title and a log.
  `insert into groups (id, name, owner_id, visibility)
   select id, 'Circle ' || n, id, 'public' from crowd where n % 4 = 0`,
  `insert into group_members (group_id, user_id, role) select id, id, 'owner' from crowd where n % 4 = 0`,
  `insert into group_items (group_id, tmdb_id, media_type, status)
   select id, ${POPULAR_SERIES}, 'tv', 'currently_watching' from crowd where n % 4 = 0`,
  `insert into group_activity (group_id, user_id, activity_type)
   select id, id, 'member_joined' from crowd, generate_series(1, 5) where n % 4 = 0`,
];

-- The feed: how posts are made, who is told of likes, comments and follows, and what members read.

create function private.member_face(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object('id', id, 'username', username, 'display_name', display_name, 'avatar_url', avatar_url)
  from private.profiles where id = p_user_id
$$;

-- Posts from feedback ----------------------------------------------------------------------------

-- A finished series is stored without its episode, so title and episode alone would not find the post again.
alter table public.feed_posts add column activity_id uuid;

create function private.posts_of_feedback(p_feedback public.episode_activity) returns setof uuid
language sql stable set search_path = '' as $$
  select id from public.feed_posts
  where (user_id, tmdb_id, media_type) = (p_feedback.user_id, p_feedback.tmdb_id, p_feedback.media_type)
    and coalesce(
      activity_id = p_feedback.id,
      activity_type in ('watched', 'finished_show', 'caught_up_show')
        and coalesce(season_number, 0) = p_feedback.season_number
        and coalesce(episode_number, 0) = p_feedback.episode_number
    )
  order by created_at desc
$$;

create function private.publish_feedback(p_feedback public.episode_activity) returns void
language plpgsql set search_path = '' as $$
declare
  entry public.watchlist;
  film public.movies;
  post public.feed_posts;
  is_whole_title boolean := p_feedback.season_number = 0 and p_feedback.episode_number = 0;
  is_last_watched boolean;
begin
  select * into entry from public.watchlist
  where (user_id, tmdb_id, media_type) = (p_feedback.user_id, p_feedback.tmdb_id, p_feedback.media_type);
  select * into film from public.movies where tmdb_id = p_feedback.tmdb_id and p_feedback.media_type = 'movie';
  is_last_watched := entry.last_watched_season = p_feedback.season_number
    and entry.last_watched_episode = p_feedback.episode_number;

  post.id := coalesce((select id from private.posts_of_feedback(p_feedback) as id limit 1), gen_random_uuid());
  post.activity_type := case
    when (entry.media_type = 'tv' and entry.status = 'completed' and (is_whole_title or is_last_watched)) is not true
      then 'watched'
    when entry.show_status in ('Ended', 'Canceled') and entry.watched_count >= entry.total_episodes
      then 'finished_show'
    else 'caught_up_show'
  end;
  if not is_whole_title and post.activity_type <> 'finished_show' then
    post.season_number := p_feedback.season_number;
    post.episode_number := p_feedback.episode_number;
    post.subtitle := coalesce(
      (
        select max(episode_name) from public.watch_log
        where (user_id, tmdb_id, media_type, season, episode)
          = (p_feedback.user_id, p_feedback.tmdb_id, 'tv', post.season_number, post.episode_number)
      ),
      case when is_last_watched then entry.last_watched_episode_name end
    );
  end if;

  insert into public.feed_posts (
    id, user_id, activity_id, activity_type, tmdb_id, media_type, season_number, episode_number, title, subtitle,
    poster_path, rating, thought, reactions
  ) values (
    post.id, p_feedback.user_id, p_feedback.id, post.activity_type, p_feedback.tmdb_id, p_feedback.media_type,
    post.season_number, post.episode_number, coalesce(nullif(entry.title, ''), nullif(film.title, ''), 'Untitled'),
    post.subtitle, coalesce(entry.poster_path, film.poster_path), p_feedback.rating,
    -- Feed cards hide no spoilers.
    case when not p_feedback.contains_spoilers then left(btrim(p_feedback.comment, E' \t\r\n'), 150) end,
    p_feedback.emotions
  )
  on conflict (id) do update set
    (activity_id, activity_type, season_number, episode_number, title, subtitle, poster_path, rating, thought,
     reactions, is_visible, created_at, updated_at)
    = (excluded.activity_id, excluded.activity_type, excluded.season_number, excluded.episode_number, excluded.title,
       excluded.subtitle, excluded.poster_path, excluded.rating, excluded.thought, excluded.reactions, true,
       excluded.created_at, now());

  if post.activity_type <> 'watched' then
    update public.feed_posts set is_visible = false, updated_at = now()
    where (user_id, tmdb_id, media_type) = (p_feedback.user_id, p_feedback.tmdb_id, 'tv')
      and activity_type in ('finished_show', 'caught_up_show') and is_visible and id <> post.id;
  end if;
end $$;

-- An import or a reset makes no post, but still takes down what is no longer shared.
create function private.sync_feedback_post() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op <> 'DELETE' and new.share_to_feed
    and (new.rating is not null or cardinality(new.emotions) > 0 or new.comment ~ '\S')
  then
    if not private.is_import_write() then
      perform private.publish_feedback(new);
    end if;
  elsif tg_op <> 'INSERT' then
    update public.feed_posts set is_visible = false, updated_at = now(), activity_id = null
    where id in (select private.posts_of_feedback(old));
  end if;
  return null;
end $$;

create trigger sync_feedback_post after insert or delete on public.episode_activity
  for each row execute function private.sync_feedback_post();
create trigger sync_changed_feedback_post after update on public.episode_activity
  for each row when (
    (old.rating, old.emotions, old.comment, old.contains_spoilers, old.share_to_feed)
      is distinct from (new.rating, new.emotions, new.comment, new.contains_spoilers, new.share_to_feed)
  ) execute function private.sync_feedback_post();

-- Posts from lists -------------------------------------------------------------------------------

create function private.publish_lists() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.lists where id in (select list_id from added) order by id for no key update;
  insert into public.feed_posts (user_id, activity_type, list_id, title, list_poster_paths)
  select list.user_id, 'created_list', list.id, list.name, array(
    select poster_path from public.list_items
    where list_id = list.id and poster_path is not null order by position, added_at limit 6
  )
  from public.lists list
  where list.id in (select list_id from added) and list.is_public
    and not exists (select from public.feed_posts where list_id = list.id and user_id = list.user_id)
    and exists (select from public.list_items where list_id = list.id offset 2);
  return null;
end $$;

create trigger publish_lists after insert on public.list_items referencing new table as added
  for each statement when (not private.is_import_write()) execute function private.publish_lists();

create function private.remove_list_post() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.feed_posts where list_id = new.id and user_id = new.user_id;
  return null;
end $$;

create trigger remove_list_post after update of is_public on public.lists
  for each row when (not new.is_public) execute function private.remove_list_post();

-- Notices ----------------------------------------------------------------------------------------

create function private.face_name(p_face jsonb) returns text
language sql immutable set search_path = '' as $$
  select coalesce(nullif(p_face ->> 'display_name', ''), p_face ->> 'username', 'Someone')
$$;

create function private.notify_new_follower() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  face jsonb := private.member_face(new.follower_id) - 'id';
begin
  perform private.notify(
    new.following_id, 'new_follower', private.face_name(face) || ' started following you',
    '@' || (face ->> 'username'), 'public_profile', face || jsonb_build_object('follower_id', new.follower_id),
    p_dedupe_key => 'new_follower:' || new.follower_id
  );
  return null;
end $$;

create trigger notify_new_follower after insert on public.follows
  for each row when (not private.is_import_write()) execute function private.notify_new_follower();

create function private.notify_post_author() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  face jsonb := private.member_face(new.user_id) - 'id';
  post public.feed_posts;
begin
  select * into post from public.feed_posts where id = new.feed_post_id;
  if post.user_id = new.user_id then
    return null;
  elsif tg_table_name = 'feed_likes' then
    perform private.notify(
      post.user_id, 'feed_like', private.face_name(face) || ' liked your post', post.title, 'feed', face,
      p_dedupe_key => concat_ws(':', 'feed_like', post.id, new.user_id)
    );
  else
    perform private.notify(
      post.user_id, 'feed_comment', private.face_name(face) || ' commented on your post', new.body, 'feed', face
    );
  end if;
  return null;
end $$;

create trigger notify_post_author after insert on public.feed_likes
  for each row when (not private.is_import_write()) execute function private.notify_post_author();
create trigger notify_post_author after insert on public.feed_comments
  for each row when (not private.is_import_write()) execute function private.notify_post_author();
create trigger cap_created_at before insert on public.feed_comments
  for each row execute function private.cap_created_at();

-- Reading the feed -------------------------------------------------------------------------------

-- Posts without content are left out here: the app would drop them, and a page of them would stall paging.
create view private.shown_posts as
select id, user_id, created_at from public.feed_posts post
where is_visible
  and (activity_type not in ('watched', 'added_watchlist') or num_nonnulls(rating, reactions, thought) > 0)
  and (list_id is null or (select is_public from public.lists where id = post.list_id and user_id = post.user_id));

create function private.feed_entry(p_post_id uuid) returns jsonb
language sql stable set search_path = '' set timezone = 'UTC' as $$
  select to_jsonb(post) - 'activity_id' || jsonb_build_object(
    'user', private.member_face(post.user_id),
    'like_count', (select count(*) from public.feed_likes where feed_post_id = post.id),
    'comment_count', (select count(*) from public.feed_comments where feed_post_id = post.id),
    'viewer_has_liked', exists (select from public.feed_likes where feed_post_id = post.id and user_id = auth.uid()),
    'source', 'feed_post'
  )
  from public.feed_posts post where id = p_post_id
$$;

create function private.page_size(p_limit integer) returns integer
language sql immutable as $$
  select least(greatest(p_limit, 0), 100)
$$;

create function public.get_community_feed(
  p_limit integer default 30,
  p_offset integer default 0,
  p_before timestamptz default null,
  p_recent_user_ids uuid[] default null
) returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_agg(
    private.feed_entry(id)
    -- Authors that were just shown step back a few places. The oldest post stays last: it is the cursor.
    order by is_oldest, case when place <= 5 and user_id = any (p_recent_user_ids) then 5.5 else place end, place
  ), '[]')
  from (
    select *, row_number() over newest_first as place, lead(id) over newest_first is null as is_oldest
    from (
      select * from private.shown_posts where created_at < coalesce(p_before, 'infinity')
      order by created_at desc limit private.page_size(p_limit) offset greatest(p_offset, 0)
    ) posts
    window newest_first as (order by created_at desc)
  ) page
$$;

create function public.get_following_feed(p_limit integer default 30, p_before timestamptz default null)
returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_agg(private.feed_entry(id) order by created_at desc), '[]')
  from (
    select post.* from public.follows, lateral (
      select * from private.shown_posts
      where user_id = following_id and created_at < coalesce(p_before, 'infinity')
      order by created_at desc limit private.page_size(p_limit)
    ) post
    where follower_id = auth.uid()
    order by post.created_at desc limit private.page_size(p_limit)
  ) page
$$;

create function public.get_feed_post_comments(p_post_id uuid, p_limit integer default 50) returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  select coalesce(jsonb_agg(
    jsonb_build_object(
      'id', id, 'body', body, 'created_at', created_at, 'user', private.member_face(user_id),
      'like_count', (select count(*) from public.feed_comment_likes where comment_id = newest.id),
      'viewer_has_liked',
        exists (select from public.feed_comment_likes where comment_id = newest.id and user_id = auth.uid())
    )
    order by created_at, id
  ), '[]')
  from (
    select * from public.feed_comments where feed_post_id = p_post_id and private.is_visible_post(p_post_id)
    order by created_at desc limit private.page_size(p_limit)
  ) newest
$$;

-- Watching now -----------------------------------------------------------------------------------

create index on public.playback_sessions (started_at desc) where state in ('playing', 'paused');

create view private.shared_viewings as
select
  session.id as session_id, session.user_id, session.tmdb_id, session.media_type, session.season, session.episode,
  case when (entry.up_next_season, entry.up_next_episode) = (session.season, session.episode)
    then entry.up_next_episode_name
  end as episode_name,
  coalesce(entry.title, 'Untitled') as title, entry.poster_path, session.runtime_seconds, session.started_at,
  session.paused_seconds, session.state
from public.playback_sessions session
join public.watchlist entry on entry.id = session.watchlist_id and entry.user_id = session.user_id
join private.profiles member on member.id = session.user_id and member.share_watching_now
where session.state in ('playing', 'paused')
  and session.started_at + (session.runtime_seconds::bigint + session.paused_seconds) * interval '1 second' > now();

create function public.get_watching_now(p_limit integer default 24) returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  select coalesce(jsonb_agg(
    to_jsonb(newest) || jsonb_build_object('user', private.member_face(user_id) - 'id') order by started_at desc
  ), '[]')
  from (
    select * from (
      select distinct on (user_id) * from private.shared_viewings
      where user_id <> auth.uid() order by user_id, started_at desc
    ) viewings
    order by started_at desc limit private.page_size(p_limit)
  ) newest
$$;

-- Insights ---------------------------------------------------------------------------------------

create index on public.reviews (updated_at);
create index if not exists comments_created_at_idx on public.comments (created_at);

-- A film's feedback is stored in both tables, so a member may have two rows for one title.
create view private.shared_ratings as
select user_id, tmdb_id, media_type, season_number, episode_number, rating, updated_at as rated_at
from public.episode_activity where rating is not null and share_to_feed
union all
select user_id, tmdb_id, media_type, 0, 0, score, updated_at
from public.reviews review
where score is not null and share_to_feed is not false and (
  select share_to_feed from public.episode_activity
  where (user_id, tmdb_id, season_number, episode_number) = (review.user_id, review.tmdb_id, 0, 0)
) is not false;

create function public.get_community_insights(p_min_count integer default 10) returns jsonb
language sql stable security definer set search_path = '' as $$
  with rated as (
    select tmdb_id, media_type, season_number, episode_number, count(*) as count, round(avg(rating), 1) as average
    from (
      select distinct on (user_id, tmdb_id, media_type, season_number, episode_number) *
      from private.shared_ratings where rated_at between now() - interval '7 days' and now()
      order by user_id, tmdb_id, media_type, season_number, episode_number, rated_at desc
    ) ratings
    group by tmdb_id, media_type, season_number, episode_number
  ), watches as (
    select user_id, tmdb_id, media_type, season, episode, watched_at >= now() - interval '7 days' as is_recent
    from public.watch_log where watched_at between now() - interval '14 days' and now()
  ), measured (section, tmdb_id, media_type, season, episode, count, average, rank) as (
    select 'trending', *, count from rated
    union all
    select 'community_favorite', *, average from rated
    union all
    select 'most_watched', tmdb_id, media_type, season, episode, count(distinct user_id), null, count(distinct user_id)
    from watches where is_recent group by tmdb_id, media_type, season, episode
    union all
    select 'most_talked', tmdb_id, media_type, 0, 0, count(*), null, count(*)
    from public.comments where created_at >= now() - interval '7 days' group by tmdb_id, media_type
    union all
    select 'rising', tmdb_id, media_type, 0, 0, count(*) filter (where is_recent), null,
      count(*) filter (where is_recent) - count(*) filter (where not is_recent)
    from watches group by tmdb_id, media_type
  ), ranked as (
    select *, row_number() over (partition by section order by rank desc, count desc, tmdb_id, season, episode) as place
    from measured where count >= p_min_count and rank > 0
  ), sections as (
    select section, jsonb_agg(
      jsonb_build_object(
        'tmdb_id', ranked.tmdb_id, 'media_type', ranked.media_type,
        'season_number', case when episode > 0 then season end, 'episode_number', nullif(episode, 0),
        'title', coalesce(known.title, nullif(film.title, ''), 'Untitled'),
        'poster_path', coalesce(known.poster_path, film.poster_path), 'count', count, 'avg_rating', average
      )
      order by place
    ) as items
    from ranked
    -- The most common name and poster, so that one member's odd row changes nothing for the others.
    cross join lateral (
      select mode() within group (order by title) as title, mode() within group (order by poster_path) as poster_path
      from (
        select title, poster_path from public.watchlist
        where tmdb_id = ranked.tmdb_id and media_type = ranked.media_type limit 25
      ) entries
    ) known
    left join public.movies film on ranked.media_type = 'movie' and film.tmdb_id = ranked.tmdb_id
    where place <= 8
    group by section
  )
  select coalesce(
    jsonb_agg(jsonb_build_object('id', section, 'label', label, 'emoji', emoji, 'items', items) order by position), '[]'
  )
  from sections join (values
    (1, 'trending', 'Trending', '🔥'),
    (2, 'most_watched', 'Most Watched', '👀'),
    (3, 'community_favorite', 'Community Favorite', '⭐'),
    (4, 'most_talked', 'Most Talked About', '💬'),
    (5, 'rising', 'Rising', '📈')
  ) headings (position, section, label, emoji) using (section)
$$;

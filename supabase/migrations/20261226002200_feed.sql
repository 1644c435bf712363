-- The feed: posts with likes and comments, how posts are made, who is told of them, and what members read.

create table public.feed_posts (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  activity_type text not null check (
    activity_type in (
      'watched', 'finished_show', 'caught_up_show', 'finished_season', 'commented', 'added_watchlist',
      'created_list'
    )
  ),
  tmdb_id integer,
  media_type text check (media_type in ('tv', 'movie')),
  season_number integer,
  episode_number integer,
  title text not null,
  subtitle text,
  poster_path text,
  rating integer check (rating between 1 and 10),
  thought text check (char_length(thought) <= 150),
  reactions text[],
  list_id uuid references public.lists (id) on delete cascade,
  list_poster_paths text[] check (cardinality(list_poster_paths) <= 6),
  is_visible boolean not null default true,
  created_at timestamptz not null default clock_timestamp()
    check (created_at between '0001-01-01' and '9999-12-31'),
  updated_at timestamptz not null default now() check (updated_at between '0001-01-01' and '9999-12-31'),
  -- The feedback behind it. A finished series is stored without its episode, so title and episode alone would
  -- not find the post again.
  activity_id uuid,
  -- The post of a list shows only while that is a public one of its author.
  is_withheld boolean not null default false,
  -- What the feeds read, by an index that holds nothing else: the app would drop posts without content, and a page
  -- of them would stall paging.
  is_shown boolean not null generated always as (
    is_visible and not is_withheld
    and (activity_type not in ('watched', 'added_watchlist') or num_nonnulls(rating, reactions, thought) > 0)
  ) stored,
  constraint feed_posts_limits check (
    greatest(char_length(title), char_length(subtitle), char_length(poster_path)) <= 2000
    and private.is_short_list(reactions) and private.is_short_list(list_poster_paths)
  )
);
create index on public.feed_posts (created_at desc) where is_shown;
create index on public.feed_posts (user_id, created_at desc) where is_shown;
create index on public.feed_posts (user_id, tmdb_id, media_type, season_number, episode_number);
create index on public.feed_posts (list_id);

alter table public.feed_posts enable row level security;
-- Posts of others come from the feed functions alone.
create policy "members read their own posts" on public.feed_posts for select to authenticated
  using (user_id = (select auth.uid()));
create policy "members write their own posts" on public.feed_posts for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members change their own posts" on public.feed_posts for update to authenticated
  using (user_id = (select auth.uid()));
revoke delete on public.feed_posts from authenticated;

-- A whole title has neither season nor episode, and nobody posts from the future to stay on top.
create function private.tidy_feed_post() returns trigger
language plpgsql set search_path = '' as $$
begin
  if new.season_number = 0 and new.episode_number = 0 then
    new.season_number := null;
    new.episode_number := null;
  end if;
  new.thought := nullif(btrim(new.thought), '');
  new.reactions := nullif(new.reactions, '{}');
  new.created_at := least(new.created_at, clock_timestamp());
  return new;
end $$;

create trigger tidy_feed_post before insert or update on public.feed_posts
  for each row execute function private.tidy_feed_post();
create trigger limit_daily_rows after insert on public.feed_posts referencing new table as added
  for each statement execute function private.limit_daily_rows(300);

-- Likes and comments ------------------------------------------------------------------------------

-- Members cannot read each other's posts, so the rules below ask here whether one may be answered.
create function private.is_visible_post(post_id uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.feed_posts where id = post_id and is_visible and not is_withheld)
$$;
grant execute on function private.is_visible_post to authenticated;

create table public.feed_likes (
  id uuid primary key default gen_random_uuid(),
  feed_post_id uuid not null references public.feed_posts (id) on delete cascade,
  user_id uuid not null references private.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  unique (feed_post_id, user_id)
);
create index on public.feed_likes (user_id);

alter table public.feed_likes enable row level security;
create policy "members read their own likes" on public.feed_likes for select to authenticated
  using (user_id = (select auth.uid()));
create policy "members like visible posts" on public.feed_likes for insert to authenticated
  with check (user_id = (select auth.uid()) and private.is_visible_post(feed_post_id));
create policy "members take likes back" on public.feed_likes for delete to authenticated
  using (user_id = (select auth.uid()));
revoke update on public.feed_likes from authenticated;

create table public.feed_comments (
  id uuid primary key default gen_random_uuid(),
  feed_post_id uuid not null references public.feed_posts (id) on delete cascade,
  user_id uuid not null references private.profiles (id) on delete cascade,
  body text not null check (char_length(body) between 1 and 500),
  created_at timestamptz not null default now() check (created_at between '0001-01-01' and '9999-12-31')
);
create index on public.feed_comments (feed_post_id, created_at desc);
create index on public.feed_comments (user_id);

alter table public.feed_comments enable row level security;
create policy "members read their own comments" on public.feed_comments for select to authenticated
  using (user_id = (select auth.uid()));
create policy "members comment on visible posts" on public.feed_comments for insert to authenticated
  with check (user_id = (select auth.uid()) and private.is_visible_post(feed_post_id));
revoke update, delete on public.feed_comments from authenticated;

create trigger cap_created_at before insert on public.feed_comments
  for each row execute function private.cap_created_at();
create trigger limit_daily_rows after insert on public.feed_comments referencing new table as added
  for each statement execute function private.limit_daily_rows(300);

create function private.is_visible_comment(comment_id uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.feed_comments comment
    join public.feed_posts post on post.id = comment.feed_post_id
    where comment.id = comment_id and post.is_visible and not post.is_withheld
  )
$$;
grant execute on function private.is_visible_comment to authenticated;

create table public.feed_comment_likes (
  comment_id uuid references public.feed_comments (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete cascade,
  primary key (comment_id, user_id)
);
create index on public.feed_comment_likes (user_id);

alter table public.feed_comment_likes enable row level security;
create policy "members read their own likes" on public.feed_comment_likes for select to authenticated
  using (user_id = (select auth.uid()));
create policy "members like comments of visible posts" on public.feed_comment_likes
  for insert to authenticated
  with check (user_id = (select auth.uid()) and private.is_visible_comment(comment_id));
create policy "members take likes back" on public.feed_comment_likes for delete to authenticated
  using (user_id = (select auth.uid()));
revoke update on public.feed_comment_likes from authenticated;

-- Posts from feedback -----------------------------------------------------------------------------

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

-- Feed cards hide no spoilers.
create function private.shown_thought(p_feedback public.episode_activity) returns text
language sql immutable set search_path = '' as $$
  select case when not p_feedback.contains_spoilers then left(btrim(p_feedback.comment, E' \t\r\n'), 150) end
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
    private.shown_thought(p_feedback), p_feedback.emotions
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
    if pg_trigger_depth() > 1 then
      -- It follows a film's review, which makes no news: a post that there is gets corrected.
      update public.feed_posts set rating = new.rating, thought = private.shown_thought(new), updated_at = now()
      where id in (select private.posts_of_feedback(new));
    elsif not private.is_import_write() then
      begin
        perform private.publish_feedback(new);
      exception when raise_exception then
        -- Beyond the day's posts, the feedback is stored without one.
      end;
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

-- Posts from lists --------------------------------------------------------------------------------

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
exception when raise_exception then
  -- Beyond the day's posts, the titles are stored without one.
  return null;
end $$;

create trigger publish_lists after insert on public.list_items referencing new table as added
  for each statement when (not private.is_import_write()) execute function private.publish_lists();

create function private.rename_list_post() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.feed_posts set title = new.name, updated_at = now()
  where list_id = new.id and user_id = new.user_id;
  return null;
end $$;

create trigger rename_list_post after update of name on public.lists
  for each row when (new.name <> old.name) execute function private.rename_list_post();

create function private.share_list_post() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.feed_posts set is_withheld = not new.is_public where list_id = new.id and user_id = new.user_id;
  return null;
end $$;

create trigger share_list_post after update of is_public on public.lists
  for each row when (new.is_public <> old.is_public) execute function private.share_list_post();

-- The API lets members post any list, and change every column.
create function private.withhold_list_post() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.is_withheld := not exists (
    select from public.lists where id = new.list_id and user_id = new.user_id and is_public
  );
  return new;
end $$;

create trigger withhold_list_post before insert or update of list_id, user_id, is_withheld on public.feed_posts
  for each row when (new.list_id is not null) execute function private.withhold_list_post();

-- Notices -----------------------------------------------------------------------------------------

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

-- Reading -----------------------------------------------------------------------------------------

create function private.feed_entry(p_post_id uuid) returns jsonb
language sql stable set search_path = '' set timezone = 'UTC' as $$
  select to_jsonb(post) - '{activity_id, is_shown, is_withheld}'::text[] || jsonb_build_object(
    'user', private.member_face(post.user_id),
    'like_count', (select count(*) from public.feed_likes where feed_post_id = post.id),
    'comment_count', (select count(*) from public.feed_comments where feed_post_id = post.id),
    'viewer_has_liked', exists (select from public.feed_likes where feed_post_id = post.id and user_id = auth.uid()),
    'source', 'feed_post'
  )
  from public.feed_posts post where id = p_post_id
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
      select id, user_id, created_at from public.feed_posts
      where is_shown and created_at < coalesce(p_before, 'infinity')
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
      select id, created_at from public.feed_posts
      where user_id = following_id and is_shown and created_at < coalesce(p_before, 'infinity')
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

-- Who follows whom, and the feed of posts with likes and comments.

create table public.follows (
  id uuid primary key default gen_random_uuid(),
  follower_id uuid not null references private.profiles (id) on delete cascade,
  following_id uuid not null references private.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  unique (follower_id, following_id),
  check (following_id <> follower_id)
);
alter table public.follows enable row level security;
create policy "members read follows that both sides show" on public.follows for select to authenticated
  using (
    follower_id = (select auth.uid())
    or following_id = (select auth.uid())
    or (
      exists (select from public.profiles where id = follower_id and show_following)
      and exists (select from public.profiles where id = following_id and show_followers)
    )
  );
create policy "members follow" on public.follows for insert to authenticated
  with check (follower_id = (select auth.uid()));
create policy "members stop following" on public.follows for delete to authenticated
  using (follower_id = (select auth.uid()));
create index on public.follows (following_id, created_at desc);
create index on public.follows (follower_id, created_at desc);
revoke update on public.follows from authenticated;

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
  created_at timestamptz not null default clock_timestamp(),
  updated_at timestamptz not null default now()
);
alter table public.feed_posts enable row level security;
/* Posts of others come from the feed functions alone. */
create policy "members read their own posts" on public.feed_posts for select to authenticated
  using (user_id = (select auth.uid()));
create policy "members write their own posts" on public.feed_posts for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members change their own posts" on public.feed_posts for update to authenticated
  using (user_id = (select auth.uid()));
create index on public.feed_posts (created_at desc) where is_visible;
create index on public.feed_posts (user_id, created_at desc);
create index on public.feed_posts (user_id, tmdb_id, media_type, season_number, episode_number);
create index on public.feed_posts (list_id);
revoke delete on public.feed_posts from authenticated;

/* A whole title has neither season nor episode, and nobody posts from the future to stay on top. */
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

/* Members cannot read each other's posts, so the rules below ask here whether one may be answered. */
create function private.is_visible_post(post_id uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from public.feed_posts where id = post_id and is_visible)
$$;

grant execute on function private.is_visible_post to authenticated;

create table public.feed_likes (
  id uuid primary key default gen_random_uuid(),
  feed_post_id uuid not null references public.feed_posts (id) on delete cascade,
  user_id uuid not null references private.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  unique (feed_post_id, user_id)
);
alter table public.feed_likes enable row level security;
create policy "members read their own likes" on public.feed_likes for select to authenticated
  using (user_id = (select auth.uid()));
create policy "members like visible posts" on public.feed_likes for insert to authenticated
  with check (user_id = (select auth.uid()) and private.is_visible_post(feed_post_id));
create policy "members take likes back" on public.feed_likes for delete to authenticated
  using (user_id = (select auth.uid()));

create table public.feed_comments (
  id uuid primary key default gen_random_uuid(),
  feed_post_id uuid not null references public.feed_posts (id) on delete cascade,
  user_id uuid not null references private.profiles (id) on delete cascade,
  body text not null check (char_length(body) between 1 and 500),
  created_at timestamptz not null default now()
);
alter table public.feed_comments enable row level security;
create policy "members read their own comments" on public.feed_comments for select to authenticated
  using (user_id = (select auth.uid()));
create policy "members comment on visible posts" on public.feed_comments for insert to authenticated
  with check (user_id = (select auth.uid()) and private.is_visible_post(feed_post_id));
create index on public.feed_comments (feed_post_id, created_at desc);

create function private.is_visible_comment(comment_id uuid) returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (
    select from public.feed_comments comment
    join public.feed_posts post on post.id = comment.feed_post_id
    where comment.id = comment_id and post.is_visible
  )
$$;

grant execute on function private.is_visible_comment to authenticated;

create table public.feed_comment_likes (
  comment_id uuid references public.feed_comments (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete cascade,
  primary key (comment_id, user_id)
);
alter table public.feed_comment_likes enable row level security;
create policy "members read their own likes" on public.feed_comment_likes for select to authenticated
  using (user_id = (select auth.uid()));
create policy "members like comments of visible posts" on public.feed_comment_likes
  for insert to authenticated
  with check (user_id = (select auth.uid()) and private.is_visible_comment(comment_id));
create policy "members take likes back" on public.feed_comment_likes for delete to authenticated
  using (user_id = (select auth.uid()));

revoke update on public.feed_likes, public.feed_comment_likes from authenticated;
revoke update, delete on public.feed_comments from authenticated;

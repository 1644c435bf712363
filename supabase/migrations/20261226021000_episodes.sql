-- Comments with replies and likes, scores with reviews.

create table public.comments (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  -- both null: the whole title; episode null: a whole season
  season integer,
  episode integer,
  parent_id uuid references public.comments (id) on delete cascade,
  body text not null,
  created_at timestamptz not null default now()
);
create index on public.comments (tmdb_id, media_type, season, episode, created_at desc);
create index on public.comments (parent_id, created_at);
create index on public.comments (user_id, created_at desc);

alter table public.comments enable row level security;
create policy "members read all comments" on public.comments for select to authenticated using (true);
create policy "members write their own comments" on public.comments for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members change their own comments" on public.comments for update to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create policy "members delete their own comments" on public.comments for delete to authenticated
  using (user_id = (select auth.uid()));

-- Importers send dated and undated comments in one list, where a missing date arrives as null.
create function private.date_comment() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.created_at := coalesce(new.created_at, now());
  return new;
end $$;

create trigger date_comment before insert on public.comments
  for each row execute function private.date_comment();

create table public.comment_likes (
  comment_id uuid not null references public.comments (id) on delete cascade,
  user_id uuid not null references private.profiles (id) on delete cascade,
  primary key (comment_id, user_id)
);

alter table public.comment_likes enable row level security;
create policy "members read all likes" on public.comment_likes for select to authenticated using (true);
create policy "members like for themselves" on public.comment_likes for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members take back their own likes" on public.comment_likes for delete to authenticated
  using (user_id = (select auth.uid()));
revoke update on public.comment_likes from authenticated;

create table public.reviews (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  title text,
  poster_path text,
  -- empty: a score without a written review
  body text not null default '',
  score integer check (score between 1 and 10),
  share_to_feed boolean,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (user_id, tmdb_id, media_type)
);
create index on public.reviews (tmdb_id, media_type, created_at desc);

alter table public.reviews enable row level security;
create policy "members read all reviews" on public.reviews for select to authenticated using (true);
create policy "members write their own reviews" on public.reviews for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members change their own reviews" on public.reviews for update to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
create policy "members delete their own reviews" on public.reviews for delete to authenticated
  using (user_id = (select auth.uid()));

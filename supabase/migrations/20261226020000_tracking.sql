-- What members watch: the library, the watch log, feedback on episodes, the journal and the play timer.

-- Library ----------------------------------------------------------------------------------------

create table public.watchlist (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  title text,
  poster_path text,
  -- null: a favourite that is not tracked
  status text check (status in ('planned', 'watching', 'completed', 'on_hold', 'dropped', 'rewatching')),
  total_episodes integer default 0,
  watched_count integer not null default 0,
  watched_episodes text[] not null default '{}',
  rewatch_episodes text[] not null default '{}',
  rewatch_count integer not null default 0,
  last_progress_at timestamptz,
  created_at timestamptz not null default now(),
  is_favorite boolean not null default false,
  favorited_at timestamptz,
  completed_at timestamptz,
  last_watched_season integer,
  last_watched_episode integer,
  last_watched_episode_name text,
  up_next_season integer,
  up_next_episode integer,
  up_next_episode_name text,
  up_next_remaining integer,
  aired_episodes integer,
  behind_count integer,
  next_air_date date,
  next_air_stamp timestamptz,
  next_season integer,
  next_episode integer,
  next_episode_name text,
  next_checked_at timestamptz,
  last_aired_season integer,
  last_aired_episode integer,
  last_aired_episode_name text,
  last_aired_at timestamptz,
  show_status text,
  show_type text,
  network text,
  season_count integer,
  first_air_year integer,
  last_air_year integer,
  first_air_date date,
  release_date date,
  original_title text,
  original_language text,
  genres text,
  runtime integer,
  episode_runtime numeric,
  revision integer not null default 0,
  unique (user_id, tmdb_id, media_type)
);
create index on public.watchlist (user_id, media_type, created_at desc, id desc);
create index on public.watchlist (tmdb_id, media_type);

alter table public.watchlist enable row level security;
create policy "members keep their own library" on public.watchlist to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

create function private.complete_watchlist_row() returns trigger
language plpgsql set search_path = '' as $$
begin
  -- Quick ticks and importers write only the count of a film.
  if new.media_type = 'movie' then
    new.total_episodes := greatest(new.total_episodes, 1);
    new.watched_episodes := case when new.watched_count > 0 then '{watched}' else '{}' end;
  end if;

  new.favorited_at := case when new.is_favorite then coalesce(new.favorited_at, now()) end;

  -- A running series is only caught up, not finished.
  if new.status = 'completed' then
    if new.media_type = 'movie' or new.show_status in ('Ended', 'Canceled') then
      new.completed_at := coalesce(new.completed_at, new.last_progress_at);
    end if;
  elsif new.status is distinct from 'rewatching' then
    new.completed_at := null;
  end if;

  -- Progress is written only over the revision that was read, so no tick of another device is lost.
  if tg_op = 'INSERT' then
    new.revision := 0;
  else
    new.revision := old.revision + (
      (new.status, new.watched_episodes, new.watched_count, new.rewatch_episodes, new.rewatch_count)
      is distinct from
      (old.status, old.watched_episodes, old.watched_count, old.rewatch_episodes, old.rewatch_count)
    )::integer;
  end if;
  return new;
end $$;

create trigger complete_watchlist_row before insert or update on public.watchlist
  for each row execute function private.complete_watchlist_row();

-- Watch log --------------------------------------------------------------------------------------

create table public.watch_log (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  watchlist_id uuid references public.watchlist (id) on delete set null,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  title text,
  poster_path text,
  season integer,
  episode integer,
  episode_name text,
  is_rewatch boolean not null default false,
  minutes integer,
  -- null: the member does not remember, or no date is known
  watched_at timestamptz
);
create index on public.watch_log (user_id, watched_at desc nulls last, id desc);
create index on public.watch_log (watchlist_id, season, episode);
create index on public.watch_log (user_id, tmdb_id, media_type);
create index on public.watch_log (watched_at);

alter table public.watch_log enable row level security;
create policy "members keep their own watch log" on public.watch_log to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke update on public.watch_log from authenticated;

-- Links earlier watch log entries to a title that is added to the library again.
create function private.adopt_watch_log() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.watch_log log set watchlist_id = added.id
  from added
  where log.watchlist_id is null
    and (log.user_id, log.tmdb_id, log.media_type) = (added.user_id, added.tmdb_id, added.media_type);
  return null;
end $$;

create trigger adopt_watch_log after insert on public.watchlist referencing new table as added
  for each statement execute function private.adopt_watch_log();

-- Feedback on episodes and whole titles ----------------------------------------------------------

create table public.episode_activity (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null default 'tv' check (media_type in ('tv', 'movie')),
  -- season 0 with episode 0: the whole title
  season_number integer not null default 0,
  episode_number integer not null default 0,
  watched_at timestamptz,
  rating integer check (rating between 1 and 10),
  favorite_character_id integer,
  favorite_character_name text,
  emotions text[],
  comment text,
  contains_spoilers boolean not null default false,
  share_to_feed boolean not null default true,
  -- No foreign key: a comment that was taken down must not be published again by the next edit.
  public_comment_id uuid,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (user_id, tmdb_id, season_number, episode_number)
);
create index on public.episode_activity (tmdb_id, media_type, season_number, episode_number);
create index on public.episode_activity (updated_at);

alter table public.episode_activity enable row level security;
create policy "members keep their own feedback" on public.episode_activity to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- The time of the vote; marking as watched does not change it.
create function private.stamp_episode_feedback() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.updated_at := now();
  return new;
end $$;

create trigger stamp_episode_feedback before update on public.episode_activity
  for each row when (
    (new.rating, new.emotions, new.comment, new.contains_spoilers, new.favorite_character_id, new.favorite_character_name)
    is distinct from
    (old.rating, old.emotions, old.comment, old.contains_spoilers, old.favorite_character_id, old.favorite_character_name)
  ) execute function private.stamp_episode_feedback();

-- Journal ----------------------------------------------------------------------------------------

create table public.user_activity (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  type text not null,
  tmdb_id integer not null check (tmdb_id > 0),
  media_type text not null default 'tv' check (media_type in ('tv', 'movie')),
  title text not null default 'Untitled',
  poster_path text,
  -- No foreign key: some steps are written while their library row is being deleted.
  watchlist_id uuid,
  meta jsonb not null default '{}',
  created_at timestamptz not null default now()
);
create index on public.user_activity (user_id, created_at desc);

alter table public.user_activity enable row level security;
create policy "members keep their own journal" on public.user_activity to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke update, delete on public.user_activity from authenticated;

-- Play timer -------------------------------------------------------------------------------------

create table public.playback_sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  watchlist_id uuid references public.watchlist (id) on delete set null,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  season integer,
  episode integer,
  runtime_seconds integer not null check (runtime_seconds >= 60),
  started_at timestamptz not null default now(),
  paused_seconds integer not null default 0,
  paused_at timestamptz,
  pause_count integer not null default 0,
  state text not null default 'playing' check (state in ('playing', 'paused', 'abandoned', 'done')),
  ended_reason text check (ended_reason in ('stopped', 'aged_out', 'superseded', 'completed')),
  elapsed_at_end_seconds integer,
  completed_at timestamptz,
  updated_at timestamptz not null default now()
);
-- One live session per library row: the second device resumes the first one's.
create unique index playback_sessions_live_key on public.playback_sessions (user_id, watchlist_id)
  where state in ('playing', 'paused');
create index on public.playback_sessions (watchlist_id);

alter table public.playback_sessions enable row level security;
create policy "members keep their own play timer" on public.playback_sessions to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke delete on public.playback_sessions from authenticated;

-- Devices keep the newer copy of a session, so the server sets the time, strictly increasing.
create function private.stamp_playback_session() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.updated_at := greatest(clock_timestamp(), old.updated_at + interval '1 microsecond');
  return new;
end $$;

create trigger stamp_playback_session before update on public.playback_sessions
  for each row execute function private.stamp_playback_session();

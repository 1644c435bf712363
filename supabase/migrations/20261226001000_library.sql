-- What members track and have watched: the library and the watch log.

create table public.watchlist (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  -- in the order of `compareTitles` in the app
  title text collate "fa-x-icu",
  poster_path text,
  -- null: a favourite that is not tracked
  status text check (status in ('planned', 'watching', 'completed', 'on_hold', 'dropped', 'rewatching')),
  total_episodes integer default 0,
  watched_count integer not null default 0,
  watched_episodes text[] not null default '{}',
  rewatch_episodes text[] not null default '{}',
  rewatch_count integer not null default 0,
  -- the keys that the running rewatch pass has added to watched_episodes
  first_watched_in_pass text[] not null default '{}',
  last_progress_at timestamptz,
  created_at timestamptz not null default now(),
  -- came with an import: adding it is no step of the member's own, so no journal tells of it
  is_imported boolean not null default false,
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
  -- with logged_at in the watch log: which watches belong to the current progress, and to the current pass
  progress_started_at timestamptz not null default clock_timestamp(),
  rewatch_started_at timestamptz,
  changed_at timestamptz not null default now(),
  -- what a write of ticks means for the watch log, the play timer and groups; log_ticks empties it, so no row
  -- keeps it
  watch_log_changes jsonb,
  unique (user_id, tmdb_id, media_type),
  constraint watchlist_limits check (
    greatest(
      char_length(title), char_length(poster_path), char_length(genres), char_length(network),
      char_length(show_status), char_length(show_type), char_length(original_title), char_length(original_language),
      char_length(last_watched_episode_name), char_length(up_next_episode_name), char_length(next_episode_name),
      char_length(last_aired_episode_name)
    ) <= 2000
    -- Some series have 15,000 episodes.
    and char_length(concat(watched_episodes, rewatch_episodes, first_watched_in_pass)) <= 1000000
    and release_date between '0001-01-01' and '9999-12-31'
    and episode_runtime between 0 and 100000
  )
);
create index on public.watchlist (user_id, media_type, created_at desc, id desc);
create index on public.watchlist (user_id, changed_at);
create index on public.watchlist (tmdb_id, media_type);
create index on public.watchlist (created_at) where status = 'planned';
create index on public.watchlist (completed_at) where status = 'completed';
-- With both ids in the index, a title's latest trackers are found without reading the rows of all.
create index watchlist_latest_trackers_idx on public.watchlist (tmdb_id, media_type, created_at desc)
include (user_id, id) where status is not null;

alter table public.watchlist enable row level security;
create policy "members keep their own library" on public.watchlist to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

create trigger cap_created_at before insert or update of created_at on public.watchlist
  for each row execute function private.cap_created_at();
create trigger limit_daily_rows after insert on public.watchlist referencing new table as added
  for each statement execute function private.limit_daily_rows(20000);

-- Each episode once, as "S1E3".
create function private.plain_keys(p_keys text[]) returns text[]
language sql immutable set search_path = '' as $$
  select array(
    select regexp_replace(key, '^S0*(\d+)E0*(\d+)$', 'S\1E\2', 'i')
    from unnest(p_keys) with ordinality as entry (key, place)
    group by 1 order by min(place)
  )
$$;
grant execute on function private.plain_keys to authenticated, service_role;

create function private.complete_watchlist_row() returns trigger
language plpgsql set search_path = '' as $$
begin
  -- Quick ticks and importers write only the count of a film.
  if new.media_type = 'movie' then
    new.total_episodes := greatest(new.total_episodes, 1);
    new.watched_episodes := case when new.watched_count > 0 then '{watched}' else '{}' end;
  -- Older data has keys such as "S01E03". Whatever reads a row knows only the plain ones.
  elsif array_to_string(new.watched_episodes || new.rewatch_episodes, ' ') ~ '[SE]0\d|[se]\d' then
    new.watched_episodes := private.plain_keys(new.watched_episodes);
    new.rewatch_episodes := private.plain_keys(new.rewatch_episodes);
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

  if new.status is distinct from 'rewatching' then
    new.first_watched_in_pass := '{}';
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

-- The caller's films still to see, as the Movies tab lists them. The app counts a film without a
-- runtime as 114 minutes too, when it adjusts these figures between loads.
create function public.movies_hero_stats() returns table (movie_count integer, total_minutes integer)
language sql stable set search_path = '' as $$
  select count(*)::integer, coalesce(sum(coalesce(nullif(runtime, 0), 114)), 0)::integer
  from public.watchlist
  where user_id = (select auth.uid()) and media_type = 'movie' and status <> 'completed'
$$;

-- Changes -----------------------------------------------------------------------------------------

create function private.stamp_library_change() returns trigger
language plpgsql set search_path = '' as $$
begin
  if tg_op = 'UPDATE' then
    new.changed_at := old.changed_at;
    -- A write that changes nothing is no news to anybody.
    if new is not distinct from old then
      return new;
    end if;
  end if;
  new.changed_at := clock_timestamp();
  return new;
end $$;

-- Triggers run in the order of their names: this one sees what the others have made of the row.
create trigger touch_library_row before insert or update on public.watchlist
  for each row execute function private.stamp_library_change();

-- A device that has read the whole library once then asks only for what has changed since, also on other
-- devices. Deleted rows show in the totals.
--
-- One row for series and one for films. `read_at` is passed back as `p_since` the next time. A row is
-- stamped before its transaction ends, so each call looks back by more than a member's statement may take.
-- After 500 changes it is quicker to read everything.
create function public.get_library_changes(p_since timestamptz default null)
returns table (media_type text, read_at timestamptz, total integer, changed_ids uuid[])
language sql stable set search_path = '' as $$
  select type, now(),
    (
      select count(*)::integer from public.watchlist entry
      where entry.user_id = (select auth.uid()) and entry.media_type = type
    ),
    array(
      select id from public.watchlist entry
      where entry.user_id = (select auth.uid()) and entry.media_type = type
        and entry.changed_at > p_since - interval '2 minutes'
      limit 500
    )
  from unnest(array['tv', 'movie']) type
$$;

-- Watch log ---------------------------------------------------------------------------------------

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
  watched_at timestamptz check (watched_at between '0001-01-01' and '9999-12-31'),
  logged_at timestamptz not null default clock_timestamp() check (logged_at between '0001-01-01' and '9999-12-31'),
  constraint watch_log_size check (
    greatest(char_length(title), char_length(poster_path), char_length(episode_name)) <= 2000
  )
);
create index on public.watch_log (
  user_id, watched_at desc nulls last, tmdb_id desc nulls last, season desc nulls last,
  episode desc nulls last, id desc
);
create index on public.watch_log (watchlist_id, season, episode);
create index on public.watch_log (user_id, tmdb_id, media_type);
create index on public.watch_log (watched_at) include (user_id);

alter table public.watch_log enable row level security;
create policy "members keep their own watch log" on public.watch_log to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke update on public.watch_log from authenticated;

create trigger cap_watched_at before insert on public.watch_log
  for each row when (new.watched_at > now() + interval '1 day') execute function private.stamp_time('watched_at');
create trigger limit_daily_rows after insert on public.watch_log referencing new table as added
  for each statement execute function private.limit_daily_rows(200000);

-- A write of ticks brings its changes of the watch log along, so that both are stored or neither. An untick
-- removes what was logged since the title was added or reset, or in a rewatch pass since that began.
create function private.log_ticks() returns trigger
language plpgsql set search_path = '' as $$
begin
  -- By the title and not by watchlist_id, or PostgreSQL reads the index entries of all the member's watches too.
  delete from public.watch_log entry
  using jsonb_to_recordset(new.watch_log_changes -> 'removed')
    as gone (season integer, episode integer, is_rewatch boolean)
  where (entry.user_id, entry.tmdb_id, entry.media_type) = (new.user_id, new.tmdb_id, new.media_type)
    and entry.is_rewatch = gone.is_rewatch
    and coalesce(entry.season, -1) = coalesce(gone.season, -1)
    and coalesce(entry.episode, -1) = coalesce(gone.episode, -1)
    and entry.logged_at >=
      coalesce(case when gone.is_rewatch then old.rewatch_started_at end, old.progress_started_at);

  insert into public.watch_log (
    user_id, watchlist_id, tmdb_id, media_type, title, poster_path,
    season, episode, episode_name, is_rewatch, minutes, watched_at
  )
  select
    new.user_id, new.id, new.tmdb_id, new.media_type, new.title, new.poster_path,
    season, episode, episode_name, is_rewatch,
    coalesce(nullif(watch.runtime, 0), nullif(new.runtime, 0), nullif(round(new.episode_runtime), 0)), watched_at
  from jsonb_to_recordset(new.watch_log_changes -> 'added') as watch (
    season integer, episode integer, episode_name text, is_rewatch boolean, runtime integer, watched_at timestamptz
  );

  if tg_op = 'INSERT' then
    update public.watchlist set watch_log_changes = null where id = new.id;
  end if;
  new.watch_log_changes := null;
  return new;
end $$;

create trigger log_ticks before update on public.watchlist
  for each row when (new.watch_log_changes is not null) execute function private.log_ticks();
-- The log refers to the row, so a new one must be there first.
create trigger log_first_ticks after insert on public.watchlist
  for each row when (new.watch_log_changes is not null) execute function private.log_ticks();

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

-- A Trakt export has no posters. When the library row gets one, so do its log entries and its review.
-- An entry that is locked is being deleted by a reset.
create function private.share_late_poster() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.watch_log set poster_path = new.poster_path
  where id in (
    select id from public.watch_log
    where (user_id, tmdb_id, media_type) = (new.user_id, new.tmdb_id, new.media_type) and poster_path is null
    for update skip locked
  );
  update public.reviews set poster_path = new.poster_path
  where (user_id, tmdb_id, media_type) = (new.user_id, new.tmdb_id, new.media_type) and poster_path is null;
  return null;
end $$;

create trigger share_late_poster after update of poster_path on public.watchlist
  for each row when (old.poster_path is null and new.poster_path is not null)
  execute function private.share_late_poster();

-- A title keeps the watches of earlier times: a favourite can be reset and tracked again, and a film that
-- was seen can be planned and seen once more.
create function private.stamp_progress_start() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.progress_started_at := now();
  return new;
end $$;

create trigger stamp_progress_start before update on public.watchlist
  for each row when (
    new.status is null and old.status is not null
    or new.media_type = 'movie' and new.status = 'completed'
      and coalesce(old.status, '') not in ('completed', 'rewatching')
  ) execute function private.stamp_progress_start();

-- Rewatches ---------------------------------------------------------------------------------------

-- The start of a pass tells whether a watch was logged in it. Counting entries cannot: imports bring
-- rewatches without entries, and an abandoned pass leaves entries without a rewatch. Nor can watched_at,
-- which the member chooses.
create function private.stamp_rewatch_start() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.rewatch_started_at := now();
  return new;
end $$;

-- A film can be rewatched in one step, without ever having the status.
create trigger stamp_rewatch_start before update on public.watchlist
  for each row when (
    old.status is distinct from 'rewatching'
    and (new.status = 'rewatching' or new.rewatch_count > old.rewatch_count)
  ) execute function private.stamp_rewatch_start();

-- A row can be inserted in the middle of a pass, and its imported entries are logged after it.
-- For such a row the pass starts with its first tick, so that those entries count as earlier ones.
create trigger stamp_inserted_rewatch_start before update on public.watchlist
  for each row when (
    old.status = 'rewatching'
    and old.rewatch_started_at is null
    and (
      new.rewatch_episodes is distinct from old.rewatch_episodes
      or new.rewatch_count > old.rewatch_count
    )
  ) execute function private.stamp_rewatch_start();

-- Names -------------------------------------------------------------------------------------------

-- The name of a title for rows that do not store one.
create function private.title_name(p_user_id uuid, p_tmdb_id integer, p_media_type text) returns text
language sql stable set search_path = '' as $$
  select coalesce(
    (select title from public.watchlist where (user_id, tmdb_id, media_type) = (p_user_id, p_tmdb_id, p_media_type)),
    (select title from public.ratings_cache where (tmdb_id, media_type) = (p_tmdb_id, p_media_type)),
    (select nullif(title, '') from public.movies where tmdb_id = p_tmdb_id and p_media_type = 'movie')
  )
$$;

-- The play timer: what members are watching at the moment, and the prompt for feedback when it ends.

create table public.playback_sessions (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  watchlist_id uuid references public.watchlist (id) on delete set null,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  season integer,
  episode integer,
  runtime_seconds integer not null check (runtime_seconds between 60 and 10000000),
  started_at timestamptz not null default now() check (started_at between '0001-01-01' and '9999-12-31'),
  paused_seconds integer not null default 0 check (paused_seconds between 0 and 10000000),
  paused_at timestamptz check (paused_at between '0001-01-01' and '9999-12-31'),
  pause_count integer not null default 0,
  state text not null default 'playing' check (state in ('playing', 'paused', 'abandoned', 'done')),
  ended_reason text check (ended_reason in ('stopped', 'aged_out', 'superseded', 'completed')),
  elapsed_at_end_seconds integer,
  completed_at timestamptz check (completed_at between '0001-01-01' and '9999-12-31'),
  updated_at timestamptz not null default now() check (updated_at between '0001-01-01' and '9999-12-31'),
  ended_at timestamptz generated always as (case when state in ('abandoned', 'done') then updated_at end) stored
);
-- One live session per library row: the second device resumes the first one's.
create unique index playback_sessions_live_key on public.playback_sessions (user_id, watchlist_id)
  where state in ('playing', 'paused');
create index on public.playback_sessions (watchlist_id);
create index on public.playback_sessions (user_id);
create index on public.playback_sessions (ended_at);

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

-- A viewing may be resumed after months. Its start then moves by the pause, which has a limit.
create function private.absorb_long_pause() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.started_at := new.started_at + new.paused_seconds * interval '1 second';
  new.paused_seconds := 0;
  return new;
end $$;

-- By its name it runs before the next one, which also caps the time that it sets.
create trigger absorb_long_pause before update on public.playback_sessions
  for each row when (new.paused_seconds > 10000000) execute function private.absorb_long_pause();
create trigger cap_started_at before insert or update on public.playback_sessions
  for each row when (new.started_at > now() + interval '1 day') execute function private.stamp_time('started_at');
create trigger limit_daily_rows after insert on public.playback_sessions referencing new table as added
  for each statement execute function private.limit_daily_rows(1000);
-- What was watched is in the watch log.
create trigger remove_old_rows after insert on public.playback_sessions
  for each statement execute function private.remove_old_rows('ended_at', '30 days');

-- The tick of what was played also ends its session: both are stored or neither. By its name, the trigger runs
-- before `log_ticks`, which empties the column.
create function private.end_viewing() returns trigger
language plpgsql set search_path = '' as $$
begin
  update public.playback_sessions set
    state = 'done', ended_reason = 'completed', elapsed_at_end_seconds = runtime_seconds, completed_at = now()
  where id = (new.watch_log_changes ->> 'viewing')::uuid and state in ('playing', 'paused');
  if not found then
    raise exception 'This viewing has ended.';
  end if;
  return new;
end $$;

create trigger end_viewing before update on public.watchlist
  for each row when (new.watch_log_changes ? 'viewing') execute function private.end_viewing();

-- Watching now ------------------------------------------------------------------------------------

-- Many sessions are left playing or paused for good, so the live ones are found by the time at which
-- they run out, by the app's own clock. That time is in UTC: only then is it immutable and can be indexed.
create function private.playback_end(p_started_at timestamptz, p_runtime_seconds integer, p_paused_seconds integer)
returns timestamp
language sql immutable as $$
  select p_started_at at time zone 'UTC' + (p_runtime_seconds::bigint + p_paused_seconds) * interval '1 second'
$$;
grant execute on function private.playback_end to authenticated, service_role;

-- It covers ended sessions too: the planner has no statistics for the expression of a partial index.
create index playback_sessions_end_idx on public.playback_sessions
  (private.playback_end(started_at, runtime_seconds, paused_seconds));

-- Only what began within the last day: the newest start comes first, and members can send a start in the future or a
-- runtime of months.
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
where session.state in ('playing', 'paused')
  and private.playback_end(session.started_at, session.runtime_seconds, session.paused_seconds)
    > now() at time zone 'UTC'
  and session.started_at + session.paused_seconds * interval '1 second' between now() - interval '1 day' and now()
  and (select share_watching_now from private.profiles where id = session.user_id);

-- The name and poster of the catalogue, where it has them, replace the member's own: the app gathers the viewers
-- of a title under one name.
create function public.get_watching_now(p_limit integer default 24) returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  select coalesce(jsonb_agg(
    to_jsonb(newest) || jsonb_build_object('user', private.member_face(user_id) - 'id') || coalesce((
      select jsonb_strip_nulls(jsonb_build_object('title', title, 'poster_path', poster_path))
      from private.stored_titles where (tmdb_id, media_type) = (newest.tmdb_id, newest.media_type)
    ), '{}')
    order by started_at desc
  ), '[]')
  from (
    select * from (
      select distinct on (user_id) * from private.shared_viewings
      where user_id <> auth.uid() order by user_id, started_at desc
    ) viewings
    order by started_at desc limit private.page_size(p_limit)
  ) newest
$$;

-- Feedback ----------------------------------------------------------------------------------------

-- Prompts for feedback when a play timer ends.
create function public.notify_watch_feedback(p_session_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  watched record;
begin
  select
    session.user_id, session.tmdb_id, session.media_type, session.season, session.episode,
    entry.title, entry.poster_path,
    case
      when (entry.last_watched_season, entry.last_watched_episode) = (session.season, session.episode)
      then entry.last_watched_episode_name
    end as episode_name,
    'S' || lpad(session.season::text, greatest(2, length(session.season::text)), '0')
      || 'E' || lpad(session.episode::text, greatest(2, length(session.episode::text)), '0') as episode_code
  into watched
  from public.playback_sessions session
  join public.watchlist entry on entry.id = session.watchlist_id and entry.user_id = session.user_id
  where session.id = p_session_id and session.user_id = auth.uid() and session.state = 'done';

  if found then
    perform private.notify(
      p_user_id => watched.user_id,
      p_type => 'watch_feedback',
      p_title => watched.title,
      p_body => concat_ws(' · ', watched.episode_code, 'What did you think?'),
      p_target_screen => 'quick_feedback',
      p_payload => to_jsonb(watched) - 'user_id',
      p_media_type => watched.media_type,
      p_tmdb_id => watched.tmdb_id,
      p_poster_path => watched.poster_path,
      p_dedupe_key => 'watch_feedback:' || p_session_id
    );
  end if;
end $$;

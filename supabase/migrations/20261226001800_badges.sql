-- Badges: those a member has, the figures by which the app awards them, and the notice of a new one.

create table public.user_badges (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  badge_id text not null check (
    badge_id in (
      'taste_architect', 'first_step', 'episode_hunter', 'season_finisher', 'series_conqueror', 'pilot_addict',
      'never_late', 'critic', 'collector', 'archivist', 'streak_7', 'streak_30', 'streak_100', 'streak_365',
      'second_take', 'forever_favorite', 'repeat_offender', 'comfort_watch'
    )
  ),
  source text not null default 'organic' check (source in ('organic', 'import')),
  earned_at timestamptz not null default now(),
  -- whether the member has been notified
  is_announced boolean not null default false,
  unique (user_id, badge_id)
);

alter table public.user_badges enable row level security;
create policy "members keep their own badges" on public.user_badges to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke all on public.user_badges from authenticated;
grant select, insert (user_id, badge_id, source) on public.user_badges to authenticated;

create function public.notify_my_badge_unlocks(p_badges jsonb, p_source text default 'organic') returns void
language plpgsql security definer set search_path = '' as $$
declare
  unlocked jsonb;
begin
  with sent as (
    select distinct on (badge ->> 'id') badge, position
    from jsonb_path_query(p_badges, '$[*]') with ordinality as badges (badge, position)
  ), announced as (
    update public.user_badges set is_announced = true
    from sent
    where user_id = auth.uid() and badge_id = badge ->> 'id' and not is_announced
    returning badge, position
  )
  select jsonb_agg(badge order by position) into unlocked from announced;

  if p_source = 'import' and jsonb_array_length(unlocked) > 1 then
    perform private.notify(
      auth.uid(), 'badge_unlocked', jsonb_array_length(unlocked) || ' badges unlocked',
      left(string_agg(badge ->> 'title', ', '), 500), 'badges'
    )
    from jsonb_array_elements(unlocked) as badge;
  else
    perform private.notify(
      auth.uid(), 'badge_unlocked', concat_ws(': ', 'Badge unlocked', left(badge ->> 'title', 100)),
      left(badge ->> 'description', 500), 'badges'
    )
    from jsonb_array_elements(unlocked) as badge;
  end if;
end $$;

-- Figures -----------------------------------------------------------------------------------------

-- The keys of a series, as far as badges need them: an import may know only how many episodes were watched. These
-- are taken for the first ones.
create function private.badge_keys(p_keys text[], p_count integer) returns text[]
language sql immutable as $$
  -- No search path of its own, so that PostgreSQL can inline it; it names no object.
  select case p_keys when '{}' then ('{S1E1,S1E2,S1E3}'::text[])[:p_count] else p_keys end
$$;

-- Counts over the library, and the days with a watch since the given one.
create function private.my_library_counters(p_days_since date default null) returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  select jsonb_build_object(
    'titles_tracked', count(status),
    'movies_tracked', count(status) filter (where media_type = 'movie'),
    'shows_tracked', count(status) filter (where media_type = 'tv'),
    'episodes_watched', coalesce(sum(watched_count) filter (where media_type = 'tv'), 0),
    'shows_completed', count(*) filter (
      where media_type = 'tv' and show_status in ('Ended', 'Canceled')
        and total_episodes > 0 and watched_count >= total_episodes
    ),
    'ratings_count', private.vote_count(auth.uid()),
    'lists_count', (select count(*) from public.lists where user_id = auth.uid()),
    'watchlist_titles', count(status),
    'tv_titles_rewatched', count(*) filter (where rewatch_count > 0 and media_type = 'tv'),
    'movie_titles_rewatched', count(*) filter (where rewatch_count > 0 and media_type = 'movie'),
    'titles_rewatched', count(*) filter (where rewatch_count > 0),
    'rewatch_cycles_total', coalesce(sum(rewatch_count), 0),
    'watch_days', (
      select coalesce(jsonb_agg(day order by day), '[]')
      from (
        select distinct watched_at::date as day from public.watch_log
        where user_id = auth.uid() and watched_at >= coalesce(p_days_since::timestamptz, '-infinity')
      ) days
    )
  )
  from public.watchlist where user_id = auth.uid()
$$;

create function public.get_my_badge_metrics() returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.my_library_counters() || jsonb_build_object(
    'tv_progress', coalesce(jsonb_agg(jsonb_build_object(
      'watched_episodes', private.badge_keys(watched_episodes, watched_count)
    )), '[]')
  )
  from public.watchlist where user_id = auth.uid() and media_type = 'tv'
$$;

-- Badges are evaluated after every tick. Most evaluations need neither the episodes of every series nor the
-- days: here the database finds pilots, seasons and the streak itself, by the rules that the app applies to
-- the full metrics.
create function public.get_my_badge_counters() returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  -- Today, and back from it while each day has a watch. A today without one does not end the streak.
  with recursive streak (day) as (
    select current_date
    union all
    select day - 1 from streak where exists (
      select from public.watch_log where user_id = auth.uid() and watched_at >= day - 1 and watched_at < day
    )
  )
  select (private.my_library_counters(p_days_since => 'infinity') - 'watch_days') || jsonb_build_object(
    'streak_days', (select count(*) - 1 from streak) + exists (
      select from public.watch_log
      where user_id = auth.uid() and watched_at >= current_date and watched_at < current_date + 1
    )::integer,
    'pilots_watched', (
      select count(*) from public.watchlist
      where user_id = auth.uid() and media_type = 'tv'
        and 'S1E1' = any (private.badge_keys(watched_episodes, watched_count))
    ),
    -- Not a count, so that the search ends at the first series that has one.
    'has_completed_season', exists (
      select from public.watchlist
      where user_id = auth.uid() and media_type = 'tv' and exists (
        select
        from
          unnest(private.badge_keys(watched_episodes, watched_count)) as key,
          regexp_match(key, '^S(\d{1,9})E([1-9]\d{0,8})$') as parts
        where parts is not null
        group by parts[1]
        having count(distinct parts[2]) >= 3 and count(distinct parts[2]) = max(parts[2]::integer)
      )
    )
  )
$$;

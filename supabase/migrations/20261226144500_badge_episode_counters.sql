-- The evaluation after a tick needs no lists of episodes or days: the database finds pilots, seasons
-- and the streak itself, by the rules that the app applies to the full metrics.

alter function public.get_my_badge_counters(date) set schema private;
alter function private.get_my_badge_counters(date) rename to my_library_counters;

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
        and exists (select from unnest(watched_episodes) as key where key ~* '^S0*1E0*1$')
    ),
    -- Not a count, so that the search ends at the first series that has one.
    'has_completed_season', exists (
      select from public.watchlist
      where user_id = auth.uid() and media_type = 'tv' and exists (
        select from unnest(watched_episodes) as key, regexp_match(key, '^S0*(\d{1,9})E0*([1-9]\d{0,8})$', 'i') as parts
        where parts is not null
        group by parts[1]
        having count(distinct parts[2]) >= 3 and count(distinct parts[2]) = max(parts[2]::integer)
      )
    )
  )
$$;

create or replace function public.get_my_badge_metrics() returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.my_library_counters() || jsonb_build_object(
    'tv_progress', coalesce(jsonb_agg(jsonb_build_object('watched_episodes', watched_episodes)), '[]')
  )
  from public.watchlist where user_id = auth.uid() and media_type = 'tv'
$$;

-- The evaluation after a tick needs no episode lists: the database counts the pilots and looks for
-- a completed season itself, by the rules that the app applies to the full metrics.

alter function public.get_my_badge_counters(date) set schema private;
alter function private.get_my_badge_counters(date) rename to my_library_counters;

create function public.get_my_badge_counters(p_days_since date default null) returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.my_library_counters(p_days_since) || jsonb_build_object(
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

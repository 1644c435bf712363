-- Badges are evaluated after every tick. Most evaluations need neither the watched episodes of every
-- series nor more days than the longest streak, so they call the smaller function.

create function public.get_my_badge_counters(p_days_since date default null) returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  select jsonb_build_object(
    'titles_tracked', count(status),
    'movies_tracked', count(status) filter (where media_type = 'movie'),
    'shows_tracked', count(status) filter (where media_type = 'tv'),
    'episodes_watched', coalesce(sum(cardinality(watched_episodes)) filter (where media_type = 'tv'), 0),
    'shows_completed', count(*) filter (
      where media_type = 'tv' and total_episodes > 0 and watched_count >= total_episodes
    ),
    'ratings_count', private.vote_count(auth.uid()),
    'lists_count', (select count(*) from public.lists where user_id = auth.uid()),
    'watchlist_titles', count(*),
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

create or replace function public.get_my_badge_metrics() returns jsonb
language sql stable security definer set search_path = '' as $$
  select public.get_my_badge_counters() || jsonb_build_object(
    'tv_progress', coalesce(jsonb_agg(jsonb_build_object('watched_episodes', watched_episodes)), '[]')
  )
  from public.watchlist where user_id = auth.uid() and media_type = 'tv'
$$;

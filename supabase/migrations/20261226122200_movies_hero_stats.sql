-- The caller's films still to see, as the Movies tab lists them. The app counts a film without a
-- runtime as 114 minutes too, when it adjusts these figures between loads.
create function public.movies_hero_stats() returns table (movie_count integer, total_minutes integer)
language sql stable set search_path = '' as $$
  select count(*)::integer, coalesce(sum(coalesce(nullif(runtime, 0), 114)), 0)::integer
  from public.watchlist
  where user_id = (select auth.uid()) and media_type = 'movie' and status <> 'completed'
$$;

revoke execute on function public.movies_hero_stats() from public, anon;
grant execute on function public.movies_hero_stats() to authenticated;

-- A member's figures: counts and watch time for the profile, recaps.

-- Minutes of one watch, with the usual length where no runtime is known.
create function private.watch_minutes(p_media_type text, p_minutes numeric) returns numeric
language sql immutable as $$
  -- No search path of its own, so that PostgreSQL can inline it; it names no object.
  select coalesce(p_minutes, case p_media_type when 'movie' then 114 else 42 end)
$$;

-- The dated watches of a period, each with its minutes. When a series was reset or removed and ticked again, the log
-- has its first watches twice. Then one of the two has no minutes, and counts for nothing but its day.
create function private.watches_between(p_user_id uuid, p_from timestamptz, p_until timestamptz)
returns table (media_type text, tmdb_id integer, title text, poster_path text, watched_at timestamptz, minutes numeric)
language sql stable set search_path = '' as $$
  select
    log.media_type, log.tmdb_id, log.title, log.poster_path, log.watched_at,
    case row_number() over (
      partition by media_type, tmdb_id, season, episode, case when is_rewatch or episode is null then id end
      order by log.minutes desc nulls last
    ) when 1 then private.watch_minutes(log.media_type, coalesce(log.minutes, (
      select case log.media_type when 'movie' then entry.runtime else entry.episode_runtime end
      from public.watchlist entry where entry.id = log.watchlist_id and entry.user_id = p_user_id
    ))) end
  from public.watch_log log
  where log.user_id = p_user_id and log.watched_at >= p_from and log.watched_at < p_until
$$;

-- Profile -----------------------------------------------------------------------------------------

-- What Home and the profile count of a member's own rows, under the caller's row rules.
create function public.get_my_counts() returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'following', (select count(*) from public.follows where follower_id = (select auth.uid())),
    'followers', (select count(*) from public.follows where following_id = (select auth.uid())),
    'comments', (select count(*) from public.comments where user_id = (select auth.uid())),
    'reviews', (select count(*) from public.reviews where user_id = (select auth.uid())),
    'lists', (select count(*) from public.lists where user_id = (select auth.uid())),
    'playlists', (select count(*) from public.video_playlists where user_id = (select auth.uid()))
  ) || (
    select jsonb_build_object(
      'actors', count(*) filter (where entity_type = 'person' and role = 'actor'),
      'directors', count(*) filter (where entity_type = 'person' and role = 'director'),
      'studios', count(*) filter (where entity_type = 'studio'),
      'networks', count(*) filter (where entity_type = 'network')
    )
    from public.followed_entities where user_id = (select auth.uid()) and is_following
  )
$$;

create function public.get_my_profile_counts() returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    -- The films still to see, as `movies_hero_stats` counts them.
    'watchlist_movies', count(*) filter (where media_type = 'movie' and status <> 'completed'),
    'watchlist_shows', count(status) filter (where media_type = 'tv'),
    'ratings', private.vote_count(auth.uid()),
    'favorite_movies', count(*) filter (where is_favorite and media_type = 'movie'),
    'favorite_shows', count(*) filter (where is_favorite and media_type = 'tv')
  )
  from public.watchlist where user_id = auth.uid()
$$;

create function private.watched_counts(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'total_episodes_watched', coalesce(sum(watched_count) filter (where media_type = 'tv'), 0),
    'movies_watched', count(*) filter (where media_type = 'movie')
  )
  from public.watchlist where user_id = p_user_id and watched_count > 0
$$;

-- The time of all logged watches, and of what the library has as watched without a watch in the log.
create function private.watch_totals(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  with watches as (
    select media_type, tmdb_id, is_rewatch, max(minutes) as minutes
    from public.watch_log where user_id = p_user_id
    group by media_type, tmdb_id, season, episode, is_rewatch, case when is_rewatch or episode is null then id end
  ), logged as (
    select
      media_type, tmdb_id, sum(minutes) as minutes,
      count(*) filter (where minutes is null) as untimed, count(*) filter (where not is_rewatch) as first_watches
    from watches group by media_type, tmdb_id
  ), library as (
    select
      media_type, tmdb_id, watched_count, case media_type when 'movie' then runtime else episode_runtime end as runtime
    from public.watchlist where user_id = p_user_id
  ), titles as (
    select
      media_type,
      coalesce(minutes, 0) + private.watch_minutes(media_type, runtime)
        * (coalesce(untimed, 0) + greatest(watched_count - coalesce(first_watches, 0), 0)) as minutes
    from library full join logged using (media_type, tmdb_id)
  )
  select private.watched_counts(p_user_id) || jsonb_build_object(
    'tv_minutes', coalesce(round(sum(minutes) filter (where media_type = 'tv')), 0),
    'movie_minutes', coalesce(round(sum(minutes) filter (where media_type = 'movie')), 0)
  )
  from titles
$$;

create function public.get_my_watch_stats() returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  select private.watch_totals(auth.uid()) || jsonb_build_object(
    'month_watch_minutes', (
      select coalesce(round(sum(minutes)), 0)
      from private.watches_between(
        auth.uid(), date_trunc('month', now()), date_trunc('month', now()) + interval '1 month'
      )
    ),
    'completed_goal_weeks', (
      select count(*)
      from public.goal_state, jsonb_path_query(history, '$[*] ? (@.completed == true)')
      where user_id = auth.uid()
    )
  )
$$;

create function public.get_profile_top_networks(p_user_id uuid) returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_agg(top order by movie_count + show_count desc, episode_count desc, name), '[]')
  from (
    select * from (
      select
        source.name,
        max(source.logo_path) as logo_path,
        max(source.kind) as kind,
        count(*) filter (where entry.media_type = 'movie') as movie_count,
        count(*) filter (where entry.media_type = 'tv') as show_count,
        coalesce(sum(entry.watched_count) filter (where entry.media_type = 'tv'), 0) as episode_count
      from public.watchlist entry
      cross join lateral (
        -- A service can be both the network of a title and its streaming service: the title counts once.
        select coalesce(known.name, entry.network) as name, known.logo_path, coalesce(known.kind, 'network') as kind
        from (select) one
        left join (
          select name, max(logo_path) as logo_path, max(kind) as kind from public.title_sources
          where media_type = entry.media_type and tmdb_id = entry.tmdb_id
          group by name
        ) known on true
        where known.name is not null or (entry.media_type = 'tv' and entry.network <> '')
      ) source
      where entry.user_id = p_user_id and entry.watched_count > 0
        and (p_user_id = auth.uid() or (select show_watch_time from private.profiles where id = p_user_id))
      group by source.name
    ) totals
    order by movie_count + show_count desc, episode_count desc, name
    limit 5
  ) top
$$;

-- Recaps ------------------------------------------------------------------------------------------

create function private.recap_access(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'activity_started_at', started,
    'monthly_unlocked', coalesce(started + interval '1 month' <= now(), false),
    'yearly_unlocked', coalesce(started + interval '1 year' <= now(), false),
    'monthly_unlocks_at', started + interval '1 month',
    'yearly_unlocks_at', started + interval '1 year'
  )
  from (select min(watched_at) as started from public.watch_log where user_id = p_user_id) history
$$;

create function public.list_my_recaps() returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  with months as (
    select distinct date_trunc('month', watched_at) as start from public.watch_log
    where user_id = auth.uid() and watched_at < date_trunc('month', now())
  ), years as (
    select distinct to_char(start, 'YYYY') as year from months where start < date_trunc('year', now())
  )
  select private.recap_access(auth.uid()) || jsonb_build_object(
    'months', (
      select coalesce(jsonb_agg(
        jsonb_build_object('period', to_char(start, 'YYYY-MM'), 'label', to_char(start, 'FMMonth YYYY')) order by start
      ), '[]')
      from months
    ),
    'years', (
      select coalesce(jsonb_agg(jsonb_build_object('period', year, 'label', year) order by year), '[]') from years
    )
  )
$$;

create function public.get_my_recap(p_kind text, p_period text) returns jsonb
language plpgsql stable security definer set search_path = '' set timezone = 'UTC' as $$
declare
  access jsonb := private.recap_access(auth.uid()) - 'monthly_unlocks_at' - 'yearly_unlocks_at';
  is_month boolean := p_kind = 'month';
  period_start timestamptz;
  period_end timestamptz;
  locked_reason text;
begin
  if is_month and p_period ~ '^[12][0-9]{3}-(0[1-9]|1[0-2])$' then
    period_start := (p_period || '-01')::date;
    period_end := period_start + interval '1 month';
  elsif p_kind = 'year' and p_period ~ '^[12][0-9]{3}$' then
    period_start := (p_period || '-01-01')::date;
    period_end := period_start + interval '1 year';
  end if;

  locked_reason := case
    when period_start is null then 'There is no such period.'
    when not (access -> (p_kind || 'ly_unlocked'))::boolean
      then format('Unlocks after one %s of watching on Vondrel.', p_kind)
    when period_end > now() then format('This %s is not over yet.', p_kind)
  end;

  return access || (
    with watches as (
      select * from private.watches_between(auth.uid(), period_start, period_end) where locked_reason is null
    ), titles as (
      select
        media_type, tmdb_id, coalesce(max(title), 'Untitled') as title, max(poster_path) as poster_path,
        count(minutes) as watch_count, round(sum(minutes)) as minutes
      from watches group by media_type, tmdb_id
    )
    select jsonb_build_object(
      'kind', p_kind,
      'period', p_period,
      'label', coalesce(case when is_month then to_char(period_start, 'FMMonth YYYY') end, p_period),
      'available', locked_reason is null,
      'locked_reason', locked_reason,
      'movies_watched', count(minutes) filter (where media_type = 'movie'),
      'episodes_watched', count(minutes) filter (where media_type = 'tv'),
      'total_minutes', coalesce(round(sum(minutes)), 0),
      'active_days', count(distinct watched_at::date),
      'titles_count', (select count(*) from titles),
      'first_watched_at', min(watched_at),
      'last_watched_at', max(watched_at),
      'top_titles', (
        select coalesce(jsonb_agg(top order by watch_count desc, minutes desc, tmdb_id), '[]')
        from (select * from titles order by watch_count desc, minutes desc, tmdb_id limit 10) top
      )
    )
    from watches
  );
end $$;

-- A film's rating is stored with its feedback and copied to its review: it is one vote.
create or replace function public.get_platform_stats() returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  week_ago timestamptz := now() - interval '7 days';
  month_ago timestamptz := now() - interval '30 days';
  two_months_ago timestamptz := now() - interval '60 days';
begin
  if not private.is_admin() then
    raise exception 'Admin access required.';
  end if;

  return (
    with active as (
      select user_id from public.page_views where created_at > month_ago
      union select user_id from public.watch_log where watched_at > month_ago
      union select user_id from public.watchlist where created_at > month_ago
    ), members as (
      select
        count(*) as members,
        count(*) filter (where created_at > month_ago) as new_members_30d,
        count(*) filter (where created_at > month_ago) as members_growth_30d,
        count(user_id) as active_members_30d,
        count(user_id) filter (where created_at <= month_ago) as returning_members_30d,
        round(100.0 * count(user_id) / nullif(count(*), 0), 1) as active_members_pct,
        private.growth_pct(
          count(*) filter (where created_at > month_ago),
          count(*) filter (where created_at > two_months_ago and created_at <= month_ago)
        ) as new_members_growth_pct
      from private.profiles left join active on user_id = id
    ), libraries as (
      select
        count(*) as watchlist_additions,
        count(*) filter (where media_type = 'tv') as series_tracked,
        count(*) filter (where media_type = 'movie') as movies_tracked,
        count(*) filter (where created_at > month_ago) as watchlist_additions_growth_30d,
        count(*) filter (where created_at > month_ago and media_type = 'tv') as series_tracked_growth_30d,
        count(*) filter (where created_at > month_ago and media_type = 'movie') as movies_tracked_growth_30d
      from public.watchlist
    ), opinions as (
      select
        count(*) filter (where kind = 'vote') as votes,
        count(*) filter (where kind = 'comment') as comments,
        count(*) filter (where kind = 'review') as reviews,
        count(*) filter (where kind = 'vote' and created_at > month_ago) as votes_30d,
        count(*) filter (where kind = 'comment' and created_at > month_ago) as comments_30d,
        count(*) filter (where kind = 'review' and created_at > month_ago) as reviews_30d
      from (
        select 'vote' as kind, created_at from public.reviews where score is not null
        union all select 'vote', created_at from public.episode_activity
          where rating is not null and media_type = 'tv'
        union all select 'comment', created_at from public.comments
        union all select 'review', created_at from public.reviews where body <> ''
      ) opinion
    ), traffic as (
      select
        count(*) filter (where created_at >= date_trunc('day', now(), 'UTC')) as today,
        count(*) filter (where created_at > week_ago) as week,
        count(*) filter (where created_at > week_ago - interval '7 days' and created_at <= week_ago) as week_before,
        count(*) filter (where created_at > month_ago) as month,
        count(*) filter (where created_at <= month_ago) as month_before,
        count(distinct visitor_key) filter (where created_at > month_ago) as visitors,
        count(distinct visitor_key) filter (where created_at <= month_ago) as visitors_before,
        count(distinct session_key) filter (where created_at > month_ago) as sessions,
        count(distinct session_key) filter (where created_at <= month_ago) as sessions_before
      from public.page_views where created_at > two_months_ago
    )
    -- A percentage that cannot be computed is left out: the app shows null as 0.
    select jsonb_strip_nulls(to_jsonb(members.*) || to_jsonb(libraries) || to_jsonb(opinions) || jsonb_build_object(
      'votes_growth_30d', votes_30d,
      'comments_growth_30d', comments_30d,
      'reviews_growth_30d', reviews_30d,
      'lists_created', (select count(*) from public.lists),
      'lists_created_growth_30d', (select count(*) from public.lists where created_at > month_ago),
      'lists_followed', (select count(*) from public.list_follows),
      'users_followed', (select count(*) from public.follows),
      'watchlist_actions_30d', (select count(*) from public.user_activity where created_at > month_ago),
      'page_views_today', today,
      'page_views_week', week,
      'page_views_month', month,
      'unique_visitors_30d', visitors,
      'sessions_30d', sessions,
      'avg_pages_per_session', coalesce(round(month::numeric / nullif(sessions, 0), 2), 0),
      'page_views_week_growth_pct', private.growth_pct(week, week_before),
      'page_views_month_growth_pct', private.growth_pct(month, month_before),
      'unique_visitors_growth_pct', private.growth_pct(visitors, visitors_before),
      'sessions_growth_pct', private.growth_pct(sessions, sessions_before),
      'avg_pages_per_session_growth_pct', private.growth_pct(
        month::numeric / nullif(sessions, 0), month_before::numeric / nullif(sessions_before, 0)
      )
    )) || jsonb_build_object('top_content', jsonb_build_object(
      'movies', private.most_viewed('movie'), 'tv', private.most_viewed('tv'), 'lists', private.most_viewed('list')
    ))
    from members, libraries, opinions, traffic
  );
end $$;

-- What the community watched, rated and discussed in the last week.

create function private.community_insights(p_min_count integer) returns jsonb
language sql stable set search_path = '' as $$
  with rated as (
    select tmdb_id, media_type, season_number, episode_number, count(*) as count, round(avg(rating), 1) as average
    from (
      select distinct on (user_id, tmdb_id, media_type, season_number, episode_number) *
      from private.shared_ratings where rated_at between now() - interval '7 days' and now()
      order by user_id, tmdb_id, media_type, season_number, episode_number, rated_at desc
    ) ratings
    group by tmdb_id, media_type, season_number, episode_number
  ), watches as (
    select user_id, tmdb_id, media_type, season, episode, watched_at >= now() - interval '7 days' as is_recent
    from public.watch_log where watched_at between now() - interval '14 days' and now()
  ), measured (section, tmdb_id, media_type, season, episode, count, average, rank) as (
    select 'trending', *, count from rated
    union all
    select 'community_favorite', *, average from rated
    union all
    select 'most_watched', tmdb_id, media_type, season, episode, count(distinct user_id), null, count(distinct user_id)
    from watches where is_recent group by tmdb_id, media_type, season, episode
    union all
    select 'most_talked', tmdb_id, media_type, 0, 0, count(distinct user_id), null, count(distinct user_id)
    from public.comments where created_at >= now() - interval '7 days' group by tmdb_id, media_type
    union all
    select 'rising', tmdb_id, media_type, 0, 0, count(distinct user_id) filter (where is_recent), null,
      count(distinct user_id) filter (where is_recent) - count(distinct user_id) filter (where not is_recent)
    from watches group by tmdb_id, media_type
  ), ranked as (
    select *, row_number() over (partition by section order by rank desc, count desc, tmdb_id, season, episode) as place
    -- Looked up title by title ("offset 0" keeps it so), not by reading the whole catalogue.
    from measured cross join lateral (
      select title, poster_path from private.stored_titles
      where tmdb_id = measured.tmdb_id and media_type = measured.media_type and title is not null offset 0
    ) stored
    where count >= p_min_count and rank > 0
  ), sections as (
    select section, jsonb_agg(
      jsonb_build_object(
        'tmdb_id', tmdb_id, 'media_type', media_type,
        'season_number', case when episode > 0 then season end, 'episode_number', nullif(episode, 0),
        'title', title, 'poster_path', poster_path, 'count', count, 'avg_rating', average
      )
      order by place
    ) as items
    from ranked
    where place <= 8
    group by section
  )
  select coalesce(
    jsonb_agg(jsonb_build_object('id', section, 'label', label, 'emoji', emoji, 'items', items) order by position), '[]'
  )
  from sections join (values
    (1, 'trending', 'Trending', '🔥'),
    (2, 'most_watched', 'Most Watched', '👀'),
    (3, 'community_favorite', 'Community Favorite', '⭐'),
    (4, 'most_talked', 'Most Talked About', '💬'),
    (5, 'rising', 'Rising', '📈')
  ) headings (position, section, label, emoji) using (section)
$$;

-- The insights read two weeks of everybody's watches, so all callers share one answer for 10 minutes.
create table private.insights_snapshot (
  is_only boolean primary key default true check (is_only),
  built_at timestamptz not null default '-infinity',
  sections jsonb not null default '[]'
);
alter table private.insights_snapshot enable row level security;
insert into private.insights_snapshot default values;

-- A caller may ask for higher counts than those of the stored entries.
create function public.get_community_insights(p_min_count integer default 10) returns jsonb
language plpgsql volatile security definer set search_path = '' as $$
declare
  max_age constant interval := '10 minutes';
  snapshot private.insights_snapshot;
begin
  select * into snapshot from private.insights_snapshot;
  if not isfinite(snapshot.built_at) then
    -- The first caller ever builds them. The others wait here, and then find them.
    select * into snapshot from private.insights_snapshot for update;
  end if;
  if snapshot.built_at < now() - max_age then
    -- One caller builds them anew, while the others take the old ones.
    perform from private.insights_snapshot where built_at = snapshot.built_at for update skip locked;
    if found then
      update private.insights_snapshot set built_at = now(), sections = private.community_insights(5)
      where is_only returning * into snapshot;
    end if;
  end if;
  return (
    select coalesce(jsonb_agg(section || jsonb_build_object('items', items) order by place), '[]')
    from jsonb_array_elements(snapshot.sections) with ordinality as sections (section, place),
      jsonb_path_query_array(
        section, '$.items[*] ? (@.count >= $min)', jsonb_build_object('min', coalesce(p_min_count, 0))
      ) as items
    where items <> '[]'
  );
end $$;

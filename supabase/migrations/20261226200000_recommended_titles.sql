-- What recommendations and insights may show of a title: the name and poster that the catalogue proxy
-- has stored, or else what most members have, once three track it. So no member can put a title of
-- their own making in front of the others, nor rename a real one.

alter table public.ratings_cache add column poster_path text;

create view private.stored_titles as
select 'movie' as media_type, tmdb_id, title, poster_path from public.movies
where title <> '' and poster_path <> ''
union all
select media_type, tmdb_id, title, poster_path from public.ratings_cache
where media_type = 'tv' and title <> '' and poster_path <> '';

-- The 300 most tracked titles outside the member's library, without those that a deal-breaker rules out.
create or replace function private.recommendation_pool(p_user_id uuid)
returns table (
  tmdb_id integer, media_type text, title text, poster_path text, year integer, genres text[], runtime integer,
  trackers bigint, starters bigint, completions bigint, crowd_score numeric, crowd_votes bigint
)
language sql stable set search_path = '' as $$
  select
    popular.tmdb_id, popular.media_type, coalesce(popular.title, crowd.title),
    coalesce(popular.poster_path, crowd.poster_path), crowd.year, known.genres,
    coalesce(film.runtime, crowd.runtime, 0), popular.trackers, crowd.starters, crowd.completions,
    scores.average, scores.votes
  from (
    select tmdb_id, media_type, trackers, stored.title, stored.poster_path
    from (
      select tmdb_id, media_type, count(*) as trackers from public.watchlist
      where status is not null group by tmdb_id, media_type
    ) tracked
    left join private.stored_titles stored using (tmdb_id, media_type)
    where (trackers >= 3 or stored.title is not null) and not exists (
      select from public.watchlist own
      where (own.user_id, own.tmdb_id, own.media_type) = (p_user_id, tracked.tmdb_id, tracked.media_type)
    )
    order by trackers desc, tmdb_id, media_type
    limit 300
  ) popular
  -- The most common value of each fact, so that one member's odd row changes nothing for the others.
  cross join lateral (
    select
      mode() within group (order by title) as title,
      mode() within group (order by poster_path) as poster_path,
      mode() within group (order by coalesce(
        first_air_year, case when isfinite(release_date) then extract(year from release_date)::integer end
      )) as year,
      mode() within group (order by genres) as genres,
      mode() within group (
        order by coalesce(runtime, least(greatest(episode_runtime, 0), 1440)::integer)
      ) as runtime,
      mode() within group (order by show_status) as show_status,
      mode() within group (order by original_language) as language,
      mode() within group (order by total_episodes) as episodes,
      count(*) filter (where watched_count > 0 or status = 'completed') as starters,
      count(*) filter (where status in ('completed', 'rewatching') and watched_count > 0) as completions
    from public.watchlist
    where tmdb_id = popular.tmdb_id and media_type = popular.media_type and status is not null
  ) crowd
  cross join lateral (
    select round(avg(score), 1) as average, count(score) as votes from public.reviews
    where tmdb_id = popular.tmdb_id and media_type = popular.media_type
  ) scores
  cross join lateral (
    select coalesce(array_agg(genre order by genre), '{}') as genres
    from private.title_genres(popular.tmdb_id, popular.media_type, crowd.genres)
  ) known
  left join public.movies film on popular.media_type = 'movie' and film.tmdb_id = popular.tmdb_id
  left join public.title_age_ratings rated on (rated.media_type, rated.tmdb_id) = (popular.media_type, popular.tmdb_id)
  where coalesce(popular.title, crowd.title) <> ''
    and not (select taste_dealbreakers from private.profiles where id = p_user_id) && array_remove(array[
    case when 'Music' = any (known.genres) then 'musicals' end,
    case when 'Animation' = any (known.genres) then 'animation' end,
    case when 'Reality' = any (known.genres) then 'reality' end,
    case when 'Documentary' = any (known.genres) then 'documentary' end,
    case when crowd.show_status = 'Canceled' then 'unfinished' end,
    case when crowd.episodes > 100 then 'very_long' end,
    case when crowd.language not in ('en', 'fa') then 'subtitles' end,
    case when coalesce(film.age_rating, rated.age_rating) ~ '^(NC-17|TV-MA|X|\D{0,2}(18|19|20|21)\+?)$'
      then 'adult_rated' end
  ], null)
$$;

create function private.shown_title(p_tmdb_id integer, p_media_type text) returns table (title text, poster_path text)
language sql stable set search_path = '' as $$
  select coalesce(stored.title, crowd.title), coalesce(stored.poster_path, crowd.poster_path)
  from (
    select mode() within group (order by title) as title, mode() within group (order by poster_path) as poster_path
    from (
      select title, poster_path from public.watchlist
      where tmdb_id = p_tmdb_id and media_type = p_media_type and status is not null limit 25
    ) entries
    having count(*) >= 3
  ) crowd
  full join (
    select * from private.stored_titles where tmdb_id = p_tmdb_id and media_type = p_media_type
  ) stored on true
  where coalesce(stored.title, crowd.title) <> ''
$$;

create or replace function public.get_community_insights(p_min_count integer default 10) returns jsonb
language sql stable security definer set search_path = '' as $$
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
    select 'most_talked', tmdb_id, media_type, 0, 0, count(*), null, count(*)
    from public.comments where created_at >= now() - interval '7 days' group by tmdb_id, media_type
    union all
    select 'rising', tmdb_id, media_type, 0, 0, count(*) filter (where is_recent), null,
      count(*) filter (where is_recent) - count(*) filter (where not is_recent)
    from watches group by tmdb_id, media_type
  ), ranked as (
    select *, row_number() over (partition by section order by rank desc, count desc, tmdb_id, season, episode) as place
    from measured, private.shown_title(tmdb_id, media_type) where count >= p_min_count and rank > 0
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

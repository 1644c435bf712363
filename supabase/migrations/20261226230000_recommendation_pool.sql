-- Recommendations read the counters, and of each title only the rows of its 25 latest trackers, so they
-- take no longer when more members track it.

-- With the id in the index, those 25 are found without reading the rows of all trackers.
create index watchlist_latest_trackers_idx on public.watchlist (tmdb_id, media_type, created_at desc)
include (user_id, id) where status is not null;
drop index public.watchlist_tmdb_id_media_type_created_at_user_id_idx;

-- The 300 most tracked titles outside the member's library, without those that a deal-breaker rules out.
create or replace function private.recommendation_pool(p_user_id uuid)
returns table (
  tmdb_id integer, media_type text, title text, poster_path text, year integer, genres text[], runtime integer,
  trackers bigint, starters bigint, completions bigint, crowd_score numeric, crowd_votes bigint
)
language sql stable set search_path = '' as $$
  select
    popular.tmdb_id, popular.media_type, coalesce(stored.title, crowd.title),
    coalesce(stored.poster_path, crowd.poster_path), crowd.year, known.genres,
    coalesce(film.runtime, crowd.runtime, 0), popular.trackers, popular.starters, popular.completions,
    round(popular.points::numeric / nullif(popular.votes, 0), 1), popular.votes
  from (
    -- Single lookups keep this a walk along the index, which ends at the 300th title.
    select * from private.title_counters counter
    where trackers > 0
      and (trackers >= 3 or (
        select true from private.stored_titles
        where tmdb_id = counter.tmdb_id and media_type = counter.media_type
      ))
      and (
        select true from public.watchlist
        where (user_id, tmdb_id, media_type) = (p_user_id, counter.tmdb_id, counter.media_type)
      ) is not true
    order by trackers desc, tmdb_id, media_type
    limit 300
  ) popular
  left join private.stored_titles stored using (tmdb_id, media_type)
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
      mode() within group (order by total_episodes) as episodes
    from (
      select id from public.watchlist
      where tmdb_id = popular.tmdb_id and media_type = popular.media_type and status is not null
      order by created_at desc limit 25
    ) latest
    join public.watchlist entry using (id)
  ) crowd
  cross join lateral (
    select coalesce(array_agg(genre order by genre), '{}') as genres
    from private.title_genres(popular.tmdb_id, popular.media_type, crowd.genres)
  ) known
  left join public.movies film on popular.media_type = 'movie' and film.tmdb_id = popular.tmdb_id
  left join public.title_age_ratings rated on (rated.media_type, rated.tmdb_id) = (popular.media_type, popular.tmdb_id)
  where coalesce(stored.title, crowd.title) <> ''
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

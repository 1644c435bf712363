-- Age ratings as the TMDB proxy sees them, so that the deal-breaker "18+ content" covers series too.
create table public.title_age_ratings (
  media_type text check (media_type in ('tv', 'movie')),
  tmdb_id integer,
  age_rating text not null,
  primary key (media_type, tmdb_id)
);
alter table public.title_age_ratings enable row level security;
revoke all on public.title_age_ratings from authenticated;

-- The 300 most tracked titles outside the member's library, without those that a deal-breaker rules out.
create or replace function private.recommendation_pool(p_user_id uuid)
returns table (
  tmdb_id integer, media_type text, title text, poster_path text, year integer, genres text[], runtime integer,
  trackers bigint, starters bigint, completions bigint, crowd_score numeric, crowd_votes bigint
)
language sql stable set search_path = '' as $$
  select
    popular.tmdb_id, popular.media_type, crowd.title, crowd.poster_path, crowd.year, known.genres,
    coalesce(film.runtime, crowd.runtime, 0), popular.trackers, crowd.starters, crowd.completions,
    scores.average, scores.votes
  from (
    select *
    from (
      select tmdb_id, media_type, count(*) as trackers from public.watchlist
      where status is not null group by tmdb_id, media_type
    ) tracked
    where not exists (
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
      mode() within group (order by coalesce(first_air_year, extract(year from release_date)::integer)) as year,
      mode() within group (order by genres) as genres,
      mode() within group (order by coalesce(runtime, least(episode_runtime, 1440)::integer)) as runtime,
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
  where crowd.title <> '' and not (select taste_dealbreakers from private.profiles where id = p_user_id) && array_remove(array[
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

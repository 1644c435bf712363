-- Recommendations: popular titles that a member doesn't have, ranked by taste and mood.

-- The 300 most tracked titles outside the member's library, without those that a deal-breaker rules out. It reads
-- the counters, and of each title only the rows of its 25 latest trackers, so it takes no longer when more members
-- track it.
create function private.recommendation_pool(p_user_id uuid)
returns table (
  tmdb_id integer, media_type text, title text, poster_path text, year integer, genres text[], runtime integer,
  trackers bigint, starters bigint, completions bigint, crowd_score numeric, crowd_votes bigint
)
language sql stable set search_path = '' as $$
  select
    popular.tmdb_id, popular.media_type, popular.title, popular.poster_path, crowd.year, known.genres,
    coalesce(film.runtime, crowd.runtime, 0), popular.trackers, popular.starters, popular.completions,
    round(popular.points::numeric / nullif(popular.votes, 0), 1), popular.votes
  from (
    -- Single lookups ("offset 0" keeps them so) make this a walk along the index, which ends at the 300th title.
    select * from private.title_counters counter
    cross join lateral (
      select title, poster_path from private.stored_titles
      where tmdb_id = counter.tmdb_id and media_type = counter.media_type and title is not null offset 0
    ) stored
    where trackers > 0
      and (
        select true from public.watchlist
        where (user_id, tmdb_id, media_type) = (p_user_id, counter.tmdb_id, counter.media_type)
      ) is not true
    order by trackers desc, tmdb_id, media_type
    limit 300
  ) popular
  -- The most common value of each fact, so that one member's odd row changes nothing for the others.
  cross join lateral (
    select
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
  where not (select taste_dealbreakers from private.profiles where id = p_user_id) && array_remove(array[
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

create function public.get_my_recommendations(p_mood text default null, p_limit integer default 12) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  member uuid := auth.uid();
  picked text[] := array(
    select genre
    from jsonb_array_elements_text(private.taste_answers(member, 'genres')) with ordinality as answers (alias, position)
    join private.genre_aliases using (alias)
    order by position
  );
  usual text[];
  scored integer;
  usual_score numeric;
  uses_signals boolean;
begin
  select count(*), avg(score) into scored, usual_score from private.title_scores(member);
  uses_signals := picked <> '{}' or scored >= 5;
  if p_mood = 'surprise' then
    usual := array(select name from private.watched_genres(member) order by "all" desc, name limit 3);
    usual := case when usual = '{}' then picked[:3] else usual end;
  end if;

  return (
    with candidates as (
      select
        pool.*,
        (select count(*) from unnest(genres) as genre where genre = any (picked)) as genre_hits,
        (
          select min(credit.name)
          from public.title_people credit
          join public.followed_entities followed
            on (followed.user_id, followed.entity_type, followed.tmdb_id) = (member, 'person', credit.person_id)
          where (credit.media_type, credit.tmdb_id) = (pool.media_type, pool.tmdb_id)
            and (followed.is_following or followed.is_favorite)
        ) as person_name,
        case p_mood
          when 'calm' then (genres && '{Comedy,Family}')::integer
            + (runtime between 1 and case media_type when 'movie' then 100 else 30 end)::integer * 0.5
          when 'funny' then (genres && '{Comedy}')::integer
          when 'gripping' then (genres && '{Thriller,Crime,Mystery}')::integer
          when 'thoughtful' then (genres && '{Drama,History,Documentary}')::integer
          when 'surprise' then (genres <> '{}' and not genres && usual)::integer
          else 0
        end as mood_fit
      from private.recommendation_pool(member) pool
    ), ranked as (
      select *, row_number() over (
        order by
          mood_fit desc,
          case when uses_signals then
            2 * genre_hits + 3 * (person_name is not null)::integer
              -- Few votes move a title less than many.
              + coalesce(crowd_score - coalesce(usual_score, 7), 0) * crowd_votes / (crowd_votes + 2)
              + ln(1 + completions::numeric)
          end desc,
          completions desc, trackers desc, tmdb_id, media_type
      ) as position
      from candidates
    )
    select jsonb_build_object(
      'mode', case when uses_signals then 'signals' else 'crowd' end,
      'mood', p_mood,
      'maturity', private.taste_maturity(member) -> 'score',
      'pool_size', count(*),
      'items', coalesce(
        jsonb_agg(
          to_jsonb(ranked) - 'mood_fit' - 'position' || jsonb_build_object(
            'genres', nullif(array_to_string(genres, ', '), ''),
            'finish_pct', round(100.0 * completions / nullif(starters, 0))
          )
          order by position
        ) filter (where position <= p_limit),
        '[]'
      )
    )
    from ranked
  );
end $$;

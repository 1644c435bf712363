-- Taste: AI access, the mood of the day, the genre profile, maturity and recommendations.

-- Access and mood --------------------------------------------------------------------------------

create function private.ai_access(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'has_access', coalesce(settings.enabled and coalesce(member.has_access, settings.open_to_all), false),
    'taste_public', coalesce(member.taste_public, settings.taste_public, false),
    'limits', coalesce(settings.limits, '{}'),
    'used_today', used.by_feature,
    'used_total', used.total
  )
  from (
    select coalesce(jsonb_object_agg(feature, uses), '{}') as by_feature, coalesce(sum(uses), 0) as total
    from (
      select feature, count(*) as uses from public.ai_uses
      where user_id = p_user_id and created_at >= date_trunc('day', now(), 'UTC')
      group by feature
    ) today
  ) used
  left join public.ai_settings settings on true
  left join public.ai_members member on member.user_id = p_user_id
$$;

create function public.ai_access_state() returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.ai_access(auth.uid())
$$;

-- The calls name no time zone, so the member's device supplies it.
create function private.local_date(p_user_id uuid) returns date
language plpgsql stable set search_path = '' as $$
begin
  return (now() at time zone coalesce(
    (
      select device_timezone from public.push_tokens
      where user_id = p_user_id and device_timezone <> '' order by is_active desc, token limit 1
    ),
    'Asia/Tehran'
  ))::date;
exception when invalid_parameter_value then
  return (now() at time zone 'Asia/Tehran')::date;
end $$;

create function public.get_my_mood() returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'local_date', today,
    'today', (select mood from public.moods where user_id = auth.uid() and local_date = today),
    'previous', previous.mood,
    'previous_date', previous.local_date
  )
  from private.local_date(auth.uid()) as today
  left join lateral (
    select mood, local_date from public.moods
    where user_id = auth.uid() and local_date < today order by local_date desc limit 1
  ) previous on true
$$;

create function public.set_my_mood(p_mood text) returns void
language plpgsql security definer set search_path = '' as $$
begin
  insert into public.moods (user_id, local_date, mood) values (auth.uid(), private.local_date(auth.uid()), p_mood)
  on conflict (user_id, local_date) do update set mood = excluded.mood;
exception when check_violation or not_null_violation then
  raise exception 'That mood is not one we know.';
end $$;

-- Genres -----------------------------------------------------------------------------------------

-- Every way in which a genre is stored: TMDB's ids, its English and Persian names, the wizard's ids.
create table private.genre_aliases (alias text primary key, genre text not null);
alter table private.genre_aliases enable row level security;

insert into private.genre_aliases (alias, genre)
select distinct alias, genre
from (values
  ('Action', '{28,10759,Action & Adventure,اکشن,اکشن و ماجراجویی}'::text[]),
  ('Adventure', '{12,ماجراجویی,ماجرایی}'),
  ('Animation', '{16,anime,پویانمایی,انیمیشن}'),
  ('Comedy', '{35,کمدی}'),
  ('Crime', '{80,جنایی}'),
  ('Documentary', '{99,مستند}'),
  ('Drama', '{18,10766,Soap,درام}'),
  ('Family', '{10751,خانوادگی}'),
  ('Fantasy', '{14,فانتزی}'),
  ('Kids', '{10762,کودک,کودکان}'),
  ('History', '{36,تاریخی}'),
  ('Horror', '{27,ترسناک}'),
  ('Music', '{10402,موسیقی}'),
  ('Mystery', '{9648,رازآلود,معمایی}'),
  ('Romance', '{10749,عاشقانه}'),
  ('Sci-Fi', '{878,10765,scifi,Science Fiction,Sci-Fi & Fantasy,علمی تخیلی,علمی-تخیلی,علمی تخیلی و فانتزی}'),
  ('Thriller', '{53,هیجان انگیز,هیجان‌انگیز}'),
  ('War', '{10752,10768,War & Politics,جنگی,جنگ و سیاست}'),
  ('Western', '{37,وسترن}'),
  ('Reality', '{10764,واقع‌نما}')
) genres (genre, aliases), unnest(aliases || genre || lower(genre)) as alias;

-- The genres of a title by the catalogue's ids; the names in a library row only fill the gap.
-- It sets no search path, so that PostgreSQL can inline it into a query over a whole library.
create function private.title_genres(p_tmdb_id integer, p_media_type text, p_names text)
returns table (genre text)
language sql stable as $$
  select distinct genre from private.genre_aliases
  where alias = any (coalesce(
    (select nullif(genre_ids, '{}') from public.movies where p_media_type = 'movie' and tmdb_id = p_tmdb_id)::text[],
    (
      select nullif(genre_ids, '{}') from public.ratings_cache
      where media_type = p_media_type and tmdb_id = p_tmdb_id
    )::text[],
    pg_catalog.string_to_array(p_names, ', ')
  ))
$$;

-- Watched titles per genre.
create function private.watched_genres(p_user_id uuid)
returns table (name text, "all" bigint, movie bigint, tv bigint)
language sql stable set search_path = '' as $$
  select genre, count(*), count(*) filter (where media_type = 'movie'), count(*) filter (where media_type = 'tv')
  from public.watchlist, private.title_genres(tmdb_id, media_type, genres)
  where user_id = p_user_id and watched_count > 0
  group by genre
$$;

create function private.taste_profile(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'movies_watched', totals -> 'movies_watched',
    'episodes_watched', totals -> 'total_episodes_watched'
  ) || (
    select jsonb_build_object(
      'unique_genres', count(*),
      'diversity_score', coalesce(round(-99 * sum(share * ln(share)) / ln(20.0)), 0),
      'genres', coalesce(jsonb_agg(to_jsonb(genres) - 'share' order by "all" desc, name), '[]')
    )
    from (select *, "all" / sum("all") over () as share from private.watched_genres(p_user_id)) genres
  )
  from private.watch_totals(p_user_id) as totals
$$;

create function public.get_my_taste_profile() returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.taste_profile(auth.uid())
$$;

-- Maturity ---------------------------------------------------------------------------------------

-- One list of the member's wizard or first-run answers; members write that JSON, so it may be anything.
create function private.taste_answers(p_user_id uuid, p_list text) returns jsonb
language sql stable set search_path = '' as $$
  select coalesce((
    select onboarding_preferences -> p_list from private.profiles
    where id = p_user_id and jsonb_typeof(onboarding_preferences -> p_list) = 'array'
  ), '[]')
$$;

-- One score per title: its review's, else the rating of the whole title.
create function private.title_scores(p_user_id uuid) returns table (tmdb_id integer, media_type text, score integer)
language sql stable set search_path = '' as $$
  select distinct on (tmdb_id, media_type) tmdb_id, media_type, score
  from (
    select tmdb_id, media_type, score, 1 as priority from public.reviews where user_id = p_user_id
    union all
    select tmdb_id, media_type, rating, 2 from public.episode_activity
    where user_id = p_user_id and season_number = 0 and episode_number = 0
  ) scores
  where score is not null
  order by tmdb_id, media_type, priority
$$;

create function private.taste_maturity(p_user_id uuid) returns jsonb
language sql stable set search_path = '' set timezone = 'UTC' as $$
  with library as (
    select tmdb_id, media_type, status, watched_count, rewatch_count, is_favorite
    from public.watchlist where user_id = p_user_id
  ), people as (
    select tmdb_id, role from public.followed_entities
    where user_id = p_user_id and entity_type = 'person' and (is_following or is_favorite)
  ), signals (position, key, track, weight, target, have) as (values
    (1, 'genres', 'told', 8, 3, jsonb_array_length(private.taste_answers(p_user_id, 'genres'))::bigint),
    (2, 'providers', 'told', 4, 1, jsonb_array_length(private.taste_answers(p_user_id, 'providers'))),
    (3, 'favorites', 'told', 12, 5, greatest(
      jsonb_array_length(private.taste_answers(p_user_id, 'favorites')),
      (select count(*) from library where is_favorite)
    )),
    (4, 'actors', 'told', 6, 3, (select count(*) from people where role = 'actor')),
    (5, 'directors', 'told', 6, 2, (select count(*) from people where role = 'director')),
    (6, 'ratings', 'told', 10, 20, private.vote_count(p_user_id)),
    (7, 'dealbreakers', 'told', 4, 1, (
      select cardinality(taste_dealbreakers) from private.profiles where id = p_user_id
    )),
    -- Without a count a signal is locked.
    (8, 'quiz', 'told', 5, 1, null),
    (9, 'volume', 'learned', 14, 50, (select count(*) from library where watched_count > 0)),
    (10, 'diversity', 'learned', 8, 8, (select count(*) from private.watched_genres(p_user_id))),
    (11, 'drops', 'learned', 5, 3, (select count(*) from library where status = 'dropped')),
    (12, 'binge', 'learned', 5, 10, (
      select count(*) from (
        select from public.watch_log where user_id = p_user_id and media_type = 'tv' and watched_at is not null
        group by watched_at::date having count(*) >= 3
      ) days
    )),
    (13, 'quality_bar', 'learned', 8, 10, (select count(*) from private.title_scores(p_user_id))),
    (14, 'filmography', 'learned', 5, 5, (
      select count(*) from library
      where watched_count > 0 and (tmdb_id, media_type) in (
        select credit.tmdb_id, credit.media_type
        from people join public.title_people credit on credit.person_id = people.tmdb_id
        where people.role = 'director' and credit.job = 'director'
      )
    )),
    (15, 'rewatch', 'learned', 5, 1, (select count(*) from library where rewatch_count > 0)),
    (16, 'watch_clock', 'learned', 5, 1, null)
  ), components as (
    select *, have is null as locked, least(1, coalesce(have, 0)::numeric / target) as reached from signals
  )
  select jsonb_build_object(
    'score', round(sum(weight * reached)),
    'ceiling', sum(weight) filter (where not locked),
    'told_score', round(sum(weight * reached) filter (where track = 'told')),
    'told_ceiling', sum(weight) filter (where not locked and track = 'told'),
    'learned_score', round(sum(weight * reached) filter (where track = 'learned')),
    'learned_ceiling', sum(weight) filter (where not locked and track = 'learned'),
    'components', jsonb_agg(
      jsonb_build_object(
        'key', key, 'track', track, 'weight', weight, 'have', coalesce(have, 0), 'target', target,
        'locked', locked, 'pct', floor(100 * reached)
      )
      order by position
    )
  )
  from components
$$;

create function public.get_my_taste_maturity() returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.taste_maturity(auth.uid())
$$;

-- Recommendations --------------------------------------------------------------------------------

-- The 300 most tracked titles outside the member's library, without those that a deal-breaker rules out.
create function private.recommendation_pool(p_user_id uuid)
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
  where crowd.title <> '' and not (select taste_dealbreakers from private.profiles where id = p_user_id) && array_remove(array[
    case when 'Music' = any (known.genres) then 'musicals' end,
    case when 'Animation' = any (known.genres) then 'animation' end,
    case when 'Reality' = any (known.genres) then 'reality' end,
    case when 'Documentary' = any (known.genres) then 'documentary' end,
    case when crowd.show_status = 'Canceled' then 'unfinished' end,
    case when crowd.episodes > 100 then 'very_long' end,
    case when crowd.language not in ('en', 'fa') then 'subtitles' end,
    case when film.age_rating ~ '^(NC-17|TV-MA|X|\D{0,2}(18|19|20|21)\+?)$' then 'adult_rated' end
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

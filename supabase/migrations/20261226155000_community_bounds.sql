-- Functions that look across all members read less as the community grows.

-- People search ----------------------------------------------------------------------------------

create schema if not exists extensions;
create extension if not exists pg_trgm with schema extensions;

create index profiles_name_search_idx on private.profiles
using gin (lower(username) extensions.gin_trgm_ops, lower(display_name) extensions.gin_trgm_ops)
with (fastupdate = off);

-- Planned for each text: a rare one is found by its trigrams, a common one by walking the usernames.
create or replace function public.search_discover_people(p_query text, p_limit integer default 20, p_offset integer default 0)
returns jsonb
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  size integer := private.page_size(p_limit);
  wanted text := lower(regexp_replace(btrim(p_query), '^@', ''));
  pattern text := '%' || regexp_replace(wanted, '([%_\\])', '\\\1', 'g') || '%';
  items jsonb[];
begin
  if auth.uid() is null then
    raise exception 'Not authenticated';
  end if;
  items := array(
    select private.discover_card(id, null) from (
      select id from private.discoverable_members
      where wanted <> '' and (lower(username) like pattern or lower(display_name) like pattern)
      order by lower(username) limit size + 1 offset greatest(p_offset, 0)
    ) page
  );
  return jsonb_build_object('items', items[:size], 'has_more', cardinality(items) > size);
end $$;

-- Active members ---------------------------------------------------------------------------------

-- Each member's latest action within the span, newest first.
create function private.latest_actions_within(p_span interval, p_exclude uuid[], p_limit integer, p_offset integer)
returns jsonb[]
language sql stable set search_path = '' set timezone = 'UTC' as $$
  with actions (user_id, action, tmdb_id, media_type, season, episode, rating, created_at) as (
    select user_id, case media_type when 'tv' then 'watched_episode' else 'watched' end, tmdb_id, media_type,
      season, episode, null::integer, watched_at
    from public.watch_log
    union all
    select user_id, 'completed', tmdb_id, media_type, null, null, null, completed_at
    from public.watchlist where status = 'completed'
    union all
    select user_id, 'watchlist', tmdb_id, media_type, null, null, null, created_at
    from public.watchlist where status = 'planned'
    union all
    select user_id, 'rated', tmdb_id, media_type, season_number, episode_number, rating, rated_at
    from private.shared_ratings
    union all
    select user_id, 'watching', tmdb_id, media_type, season, episode, null, started_at from private.shared_viewings
  ), page as (
    select * from (
      select distinct on (user_id) * from actions where created_at between now() - p_span and now()
      order by user_id, created_at desc, action, episode desc
    ) latest
    where user_id <> all (p_exclude) and (select true from private.discoverable_members where id = user_id)
    order by created_at desc, user_id limit p_limit offset p_offset
  )
  select array(
    select jsonb_build_object(
      'id', user_id, 'user', private.member_face(user_id), 'action', action, 'tmdb_id', tmdb_id,
      'media_type', media_type, 'created_at', page.created_at, 'poster_path', entry.poster_path,
      'title', coalesce(private.title_name(user_id, tmdb_id, media_type), 'Untitled'),
      'subtitle', nullif(
        concat_ws(' · ', 'S' || season || 'E' || nullif(episode, 0), rating || '/10'), ''
      )
    )
    from page left join public.watchlist entry using (user_id, tmdb_id, media_type)
    order by page.created_at desc, user_id
  )
$$;

-- The same for the last seven days. When a shorter span fills the page, older actions cannot change it.
create or replace function private.latest_actions(p_exclude uuid[], p_limit integer, p_offset integer) returns jsonb[]
language plpgsql stable set search_path = '' as $$
declare
  span interval;
  items jsonb[];
begin
  foreach span in array '{1 hour, 1 day, 7 days}'::interval[] loop
    items := private.latest_actions_within(span, p_exclude, p_limit, p_offset);
    exit when cardinality(items) >= p_limit;
  end loop;
  return items;
end $$;

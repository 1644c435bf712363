-- What members see of each other: public profiles, follow lists, discovering and searching people.

-- Taste match -------------------------------------------------------------------------------------

-- A member's scores without those that were kept out of the feed.
create function private.shared_scores(p_user_id uuid) returns table (tmdb_id integer, media_type text, score integer)
language sql stable set search_path = '' as $$
  select * from private.title_scores(p_user_id)
  where (tmdb_id, media_type) not in (
    select tmdb_id, media_type from public.reviews where user_id = p_user_id and not share_to_feed
    union all
    select tmdb_id, media_type from public.episode_activity
    where user_id = p_user_id and season_number = 0 and episode_number = 0 and not share_to_feed
  )
$$;

create function private.title_weights(p_user_id uuid) returns table (tmdb_id integer, media_type text, weight integer)
language sql stable set search_path = '' as $$
  select * from (
    select tmdb_id, media_type, case
      when score >= 8 then 4
      when status = 'completed' then 3
      when status in ('watching', 'rewatching') then 2
      when status = 'planned' then 1
    end as weight
    from public.watchlist left join private.shared_scores(p_user_id) using (tmdb_id, media_type)
    where user_id = p_user_id
  ) titles
  where weight is not null
$$;

-- No row for a member when either side has fewer than five titles to compare.
create function private.taste_matches(p_user_id uuid, p_others uuid[]) returns table (user_id uuid, percent integer)
language sql stable set search_path = '' as $$
  with mine as materialized (
    select * from private.title_weights(p_user_id)
  ), theirs as materialized (
    select other, weights.* from unnest(p_others) as other, private.title_weights(other) weights
  )
  select other, round(
    100 * sum(least(theirs.weight, coalesce(mine.weight, 0)))
      / sqrt(sum(theirs.weight) * (select sum(weight) from mine))
  )::integer
  from theirs left join mine using (tmdb_id, media_type)
  where other <> p_user_id and (select count(*) from mine) >= 5
  group by other having count(*) >= 5
$$;

-- Public profile ----------------------------------------------------------------------------------

-- UTC days in a row with a dated watch, back from today or yesterday.
create function private.streak_days(p_user_id uuid) returns integer
language sql stable set search_path = '' set timezone = 'UTC' as $$
  with recursive streak (day) as (
    select max(watched_at)::date from public.watch_log
    where user_id = p_user_id and watched_at >= current_date - 1 and watched_at < current_date + 1
    union all
    select day - 1 from streak
    where (
      select true from public.watch_log
      where user_id = p_user_id and watched_at >= day - 1 and watched_at < day limit 1
    )
  )
  select count(day)::integer from streak
$$;

create function private.favorite_titles(p_user_id uuid, p_media_type text) returns jsonb
language sql stable set search_path = '' as $$
  select coalesce(jsonb_agg(to_jsonb(newest) - 'favorited_at' order by favorited_at desc nulls last, id), '[]')
  from (
    select tmdb_id as id, coalesce(title, 'Untitled') as title, poster_path, media_type, favorited_at
    from public.watchlist where user_id = p_user_id and media_type = p_media_type and is_favorite
    order by favorited_at desc nulls last, tmdb_id limit 20
  ) newest
$$;

create function private.recent_titles(p_user_id uuid, p_media_type text) returns jsonb
language sql stable set search_path = '' set timezone = 'UTC' as $$
  select coalesce(jsonb_agg(
    jsonb_build_object(
      'id', tmdb_id, 'media_type', media_type, 'watched_at', watched_at, 'rating', score,
      'title', coalesce(entry.title, logged.title, 'Untitled'),
      'poster_path', coalesce(entry.poster_path, logged.poster_path)
    )
    order by watched_at desc, tmdb_id
  ), '[]')
  from (
    select tmdb_id, media_type, max(watched_at) as watched_at, max(title) as title, max(poster_path) as poster_path
    from public.watch_log where user_id = p_user_id and media_type = p_media_type and watched_at is not null
    group by tmdb_id, media_type order by max(watched_at) desc, tmdb_id limit 12
  ) logged
  left join (select * from public.watchlist where user_id = p_user_id) entry using (tmdb_id, media_type)
  left join private.shared_scores(p_user_id) using (tmdb_id, media_type)
$$;

create function public.get_public_profile(p_username text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'profile', private.member_face(member.id)
      || jsonb_build_object('bio', bio, 'backdrop_path', backdrop_path, 'show_watch_time', show_watch_time),
    'stats', jsonb_build_object(
      'movies_watched', totals -> 'movies_watched',
      'episodes_watched', totals -> 'total_episodes_watched',
      'movie_minutes', case when show_watch_time or member.id = auth.uid() then totals -> 'movie_minutes' else '0' end,
      'tv_minutes', case when show_watch_time or member.id = auth.uid() then totals -> 'tv_minutes' else '0' end
    ),
    'taste', jsonb_build_object('genres', taste -> 'genres', 'unique_genres', taste -> 'unique_genres'),
    'gamification', jsonb_build_object('level', progress -> 'level', 'title', progress -> 'title'),
    'taste_match', (select percent from private.taste_matches(auth.uid(), array[member.id])),
    'streak_days', private.streak_days(member.id),
    'is_following', private.is_followed(member.id),
    'is_self', member.id = auth.uid(),
    'followers', (select count(*) from public.follows where following_id = member.id),
    'following', (select count(*) from public.follows where follower_id = member.id),
    'favorite_movies', private.favorite_titles(member.id, 'movie'),
    'favorite_shows', private.favorite_titles(member.id, 'tv'),
    'recent_movies', private.recent_titles(member.id, 'movie'),
    'recent_shows', private.recent_titles(member.id, 'tv'),
    'recent_watched', '[]'::jsonb,
    'activity', '[]'::jsonb,
    'badges', (
      select coalesce(jsonb_agg(jsonb_build_object('id', badge_id) order by earned_at, badge_id), '[]')
      from public.user_badges where user_id = member.id
    )
  )
  from private.profiles member,
    private.watch_totals(member.id) as totals,
    private.taste_profile(member.id) as taste,
    private.xp_progress(member.id) as progress
  where lower(username) = lower(p_username)
$$;

create function public.get_public_profile_discovery(p_username text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select public.get_public_profile(p_username)
$$;

create function public.list_profile_follows(p_username text, p_kind text, p_limit integer default 100) returns jsonb
language sql stable security definer set search_path = '' set timezone = 'UTC' as $$
  with owner as (
    select id, id <> auth.uid() and not case p_kind when 'following' then show_following else show_followers end as hides
    from private.profiles where lower(username) = lower(p_username)
  ), people as (
    select follow.* from (
      select following_id as id, created_at from public.follows
      where p_kind = 'following' and follower_id = (select id from owner where not hides)
      union all
      select follower_id, created_at from public.follows
      where p_kind = 'followers' and following_id = (select id from owner where not hides)
    ) follow
    -- As the rule of the table has it, both sides must show the follow to the others.
    where (
      select username is not null and (
        auth.uid() in (id, (select id from owner))
        or case p_kind when 'following' then show_followers else show_following end
      )
      from private.profiles where id = follow.id
    )
    order by created_at desc, id limit private.page_size(p_limit)
  )
  select jsonb_build_object(
    'private', coalesce((select hides from owner), false),
    'items', coalesce(jsonb_agg(
      private.member_face(id) || jsonb_build_object(
        'followed_at', created_at, 'is_self', id = auth.uid(), 'viewer_is_following', private.is_followed(id)
      )
      order by created_at desc, id
    ), '[]')
  )
  from people
$$;

-- Discover ----------------------------------------------------------------------------------------

create view private.discoverable_members as
select id, username, display_name, created_at from private.profiles
where discoverable and username is not null and id <> (select auth.uid());

create function private.discover_card(p_user_id uuid, p_signal text) returns jsonb
language sql stable set search_path = '' as $$
  select private.member_face(p_user_id) || jsonb_build_object(
    'level', progress -> 'level', 'level_title', progress -> 'title', 'movie_count', movies, 'show_count', shows,
    'signal', case when p_signal is not null then jsonb_build_object('label', p_signal) end,
    'posters', (
      select coalesce(jsonb_agg(poster), '[]') from (
        select tmdb_id as id, media_type, poster_path from public.watchlist
        where user_id = p_user_id and poster_path is not null
        order by is_favorite desc, last_progress_at desc nulls last, tmdb_id limit 3
      ) poster
    )
  )
  from private.xp_progress(p_user_id) as progress, (
    select count(status) filter (where media_type = 'movie') as movies, count(status) filter (where media_type = 'tv') as shows
    from public.watchlist where user_id = p_user_id
  ) library
$$;

-- The members worth comparing with the caller. Each title gives its 40 latest trackers, and the 100
-- who turn up most often stay, so the cost does not grow with the community.
create function private.taste_neighbours(p_media_type text, p_exclude uuid[]) returns uuid[]
language sql stable set search_path = '' as $$
  select array(
    select user_id from (
      select tracker.user_id, count(*) as titles
      from public.watchlist own, lateral (
        select user_id from public.watchlist
        where tmdb_id = own.tmdb_id and media_type = own.media_type and status is not null
        order by created_at desc limit 40
      ) tracker
      where own.user_id = auth.uid() and own.status is not null and own.media_type = coalesce(p_media_type, own.media_type)
      group by tracker.user_id
    ) trackers
    where user_id <> all (p_exclude) and (select true from private.discoverable_members where id = user_id)
    order by titles desc, user_id limit 100
  )
$$;

create function private.counted(p_count bigint, p_noun text) returns text
language sql immutable set search_path = '' as $$
  select p_count || ' ' || p_noun || case p_count when 1 then '' else 's' end
$$;

-- The members of a section, best first, each with the reason for being there.
create function private.rank_members(p_section text, p_exclude uuid[], p_limit integer, p_offset integer)
returns table (member_id uuid, signal text)
language plpgsql stable set search_path = '' as $$
begin
  case p_section
  when 'similar_taste' then
    return query
    select user_id, percent || '% taste match'
    from private.taste_matches(auth.uid(), private.taste_neighbours(null, p_exclude))
    where percent > 0 order by percent desc, user_id limit p_limit offset p_offset;
  when 'watching_overlap' then
    return query
    with mine as materialized (
      select tmdb_id from public.watchlist where user_id = auth.uid() and media_type = 'tv' and status is not null
    )
    select other, private.counted(shows, 'show') || ' in common'
    from unnest(private.taste_neighbours('tv', p_exclude)) as other, lateral (
      select count(*) as shows from public.watchlist
      where user_id = other and media_type = 'tv' and status is not null and tmdb_id in (select * from mine)
    ) common
    order by shows desc, other limit p_limit offset p_offset;
  when 'both_loved' then
    return query
    with loved as materialized (select tmdb_id, media_type from private.title_scores(auth.uid()) where score >= 8)
    select other, 'You both loved ' || private.counted(count(*), 'title')
    from unnest(private.taste_neighbours(null, p_exclude)) as other, private.shared_scores(other)
    where score >= 8 and (tmdb_id, media_type) in (select * from loved)
    group by other order by count(*) desc, other limit p_limit offset p_offset;
  when 'top_users' then
    return query
    select user_id, to_char(total, 'FM999,999,990') || ' XP'
    from private.xp_totals
    where user_id <> all (p_exclude) and (select true from private.discoverable_members where id = user_id)
    order by total desc, user_id limit p_limit offset p_offset;
  when 'new_users' then
    return query
    select id, case
      when created_at > now() - interval '7 days' then 'Joined this week'
      when created_at > now() - interval '30 days' then 'Joined recently'
    end
    from private.discoverable_members
    where id <> all (p_exclude) order by created_at desc, id limit p_limit offset p_offset;
  else
    raise exception 'Unknown discover section: %', p_section;
  end case;
end $$;

-- Each member's latest action within the span, newest first. Only the times are read of all actions: one member
-- may have logged very many.
create function private.latest_actions_within(p_span interval, p_exclude uuid[], p_limit integer, p_offset integer)
returns jsonb[]
language sql stable set search_path = '' set timezone = 'UTC' as $$
  with actions (user_id, action, tmdb_id, media_type, season, episode, rating, created_at) as not materialized (
    select user_id, case media_type when 'tv' then 'watched_episode' else 'watched' end, tmdb_id, media_type,
      season, episode, null::integer, watched_at
    from public.watch_log
    union all
    select user_id, 'completed', tmdb_id, media_type, null, null, null, completed_at
    from public.watchlist where status = 'completed'
    union all
    select user_id, 'watchlist', tmdb_id, media_type, null, null, null, created_at
    from public.watchlist where status = 'planned' and not is_imported
    union all
    select user_id, 'rated', tmdb_id, media_type, season_number, episode_number, rating, rated_at
    from private.shared_ratings
    union all
    select user_id, 'watching', tmdb_id, media_type, season, episode, null, started_at from private.shared_viewings
  ), page as (
    select latest.* from (
      select * from (
        select user_id, max(created_at) as created_at from actions
        where created_at between now() - p_span and now() group by user_id
      ) members
      where user_id <> all (p_exclude) and (select true from private.discoverable_members where id = user_id)
      order by created_at desc, user_id limit p_limit offset p_offset
    ) member, lateral (
      select * from actions
      where (user_id, created_at) = (member.user_id, member.created_at) order by action, episode desc limit 1
    ) latest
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
create function private.latest_actions(p_exclude uuid[], p_limit integer, p_offset integer) returns jsonb[]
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

create function public.get_discover_section(
  p_section text,
  p_limit integer default 20,
  p_offset integer default 0,
  p_exclude uuid[] default '{}'
) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
declare
  size integer := private.page_size(p_limit);
  skipped integer := greatest(p_offset, 0);
  left_out uuid[] := array_remove(coalesce(p_exclude, '{}'), null);
  is_insufficient boolean := p_section in ('similar_taste', 'watching_overlap', 'both_loved')
    and not exists (select from public.watchlist where user_id = auth.uid() and status is not null offset 4);
  items jsonb[] := '{}';
begin
  if auth.uid() is null then
    raise exception 'Not authenticated';
  end if;
  -- One row more than asked for tells whether there are more.
  if p_section = 'active' then
    items := private.latest_actions(left_out, size + 1, skipped);
  elsif not is_insufficient then
    left_out := left_out || array(select following_id from public.follows where follower_id = auth.uid());
    items := array(
      select private.discover_card(member_id, signal) from private.rank_members(p_section, left_out, size + 1, skipped)
    );
  end if;
  return jsonb_build_object(
    'section', p_section, 'items', items[:size], 'has_more', cardinality(items) > size,
    'insufficient_data', is_insufficient
  );
end $$;

-- Planned for each text: a rare one is found by its trigrams, a common one by walking the usernames.
create function public.search_discover_people(p_query text, p_limit integer default 20, p_offset integer default 0)
returns jsonb
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
declare
  size integer := private.page_size(p_limit);
  pattern text := private.search_regex(regexp_replace(btrim(p_query), '^@', ''));
  items jsonb[];
begin
  if auth.uid() is null then
    raise exception 'Not authenticated';
  end if;
  items := array(
    select private.discover_card(id, null) from (
      select id from private.discoverable_members
      where pattern <> '' and (username ~* pattern or display_name ~* pattern)
      order by lower(username) limit size + 1 offset greatest(p_offset, 0)
    ) page
  );
  return jsonb_build_object('items', items[:size], 'has_more', cardinality(items) > size);
end $$;

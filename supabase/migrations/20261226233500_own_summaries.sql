-- What Home and the profile show of a member's own rows, in one request each. Both run under the caller's
-- row rules.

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

-- The latest rows of the named sources of the activity journal, by source.
create function public.get_latest_activity(p_sources text[], p_limit integer default 15) returns jsonb
language sql stable set search_path = '' set timezone = 'UTC' as $$
  select coalesce(jsonb_object_agg(source, case source
    when 'watch_log' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, watchlist_id, season, episode, episode_name,
          watched_at, is_rewatch
        from public.watch_log where user_id = (select auth.uid())
        order by watched_at desc nulls last, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'watchlist added' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, created_at
        from public.watchlist where user_id = (select auth.uid())
        order by created_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'favorites' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, favorited_at
        from public.watchlist where user_id = (select auth.uid()) and favorited_at is not null
        order by favorited_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'finished series' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, completed_at
        from public.watchlist
        where user_id = (select auth.uid()) and media_type = 'tv' and completed_at is not null
        order by completed_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'list items' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, added_at
        from public.own_list_items
        order by added_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'user_activity' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, type, watchlist_id, meta, created_at
        from public.user_activity where user_id = (select auth.uid())
        order by created_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
  end), '{}')
  from unnest(p_sources) source
$$;

-- The videos added since the member last stayed on the trailer hub; 0 for one who never did.
create function public.count_new_trailers() returns integer
language sql stable set search_path = '' as $$
  select count(*)::integer from public.featured_videos
  where created_at > (select last_seen_trailers_at from public.profiles where id = (select auth.uid()))
$$;

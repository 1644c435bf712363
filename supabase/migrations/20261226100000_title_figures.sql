-- A title's aggregate figures over all members.

-- Computed at every call: the app asks right after a member has scored.
create function public.get_vondrel_score(p_tmdb_id integer, p_media_type text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('score', round(avg(score), 1), 'vote_count', count(score))
  from public.reviews
  where tmdb_id = p_tmdb_id and media_type = p_media_type
$$;

create function public.get_title_social_counts(p_tmdb_id integer, p_media_type text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'watchers', (
      select count(*) from public.watchlist
      where tmdb_id = p_tmdb_id and media_type = p_media_type and status is not null
    ),
    'comments', (
      select count(*) from public.comments where tmdb_id = p_tmdb_id and media_type = p_media_type
    ),
    'reviews', (
      select count(*) from public.reviews
      where tmdb_id = p_tmdb_id and media_type = p_media_type and body <> ''
    ),
    'lists', (
      select count(*) from public.list_items where tmdb_id = p_tmdb_id and media_type = p_media_type
    ),
    'goals', (
      select count(*) from public.goal_title_refs where tmdb_id = p_tmdb_id and media_type = p_media_type
    )
  )
$$;

create function public.get_cinemascore_grade(p_tmdb_id integer) returns text
language sql stable security definer set search_path = '' as $$
  select grade from public.cinemascore_films where tmdb_id = p_tmdb_id limit 1
$$;

-- Members' apps then recompute the air schedule with the corrected times.
create function public.admin_invalidate_show_air_schedule(p_tmdb_id integer) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  touched integer;
begin
  if not private.is_admin() then
    raise exception 'Admin access required.';
  end if;
  update public.watchlist set next_checked_at = null where tmdb_id = p_tmdb_id and media_type = 'tv';
  get diagnostics touched = row_count;
  return touched;
end $$;

-- Prompts for feedback when a play timer ends.
create function public.notify_watch_feedback(p_session_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  watched record;
begin
  select
    session.user_id, session.tmdb_id, session.media_type, session.season, session.episode,
    entry.title, entry.poster_path,
    case
      when (entry.last_watched_season, entry.last_watched_episode) = (session.season, session.episode)
      then entry.last_watched_episode_name
    end as episode_name,
    'S' || lpad(session.season::text, greatest(2, length(session.season::text)), '0')
      || 'E' || lpad(session.episode::text, greatest(2, length(session.episode::text)), '0') as episode_code
  into watched
  from public.playback_sessions session
  join public.watchlist entry on entry.id = session.watchlist_id and entry.user_id = session.user_id
  where session.id = p_session_id and session.user_id = auth.uid() and session.state = 'done';

  if found then
    perform private.notify(
      p_user_id => watched.user_id,
      p_type => 'watch_feedback',
      p_title => watched.title,
      p_body => concat_ws(' · ', watched.episode_code, 'What did you think?'),
      p_target_screen => 'quick_feedback',
      p_payload => to_jsonb(watched) - 'user_id',
      p_media_type => watched.media_type,
      p_tmdb_id => watched.tmdb_id,
      p_poster_path => watched.poster_path,
      p_dedupe_key => 'watch_feedback:' || p_session_id
    );
  end if;
end $$;

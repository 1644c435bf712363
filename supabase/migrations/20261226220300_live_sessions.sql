-- Many sessions are left playing or paused for good, so the live ones are found by the time at which
-- they run out, by the app's own clock. That time is in UTC: only then is it immutable and can be indexed.
create function private.playback_end(p_started_at timestamptz, p_runtime_seconds integer, p_paused_seconds integer)
returns timestamp
language sql immutable as $$
  select p_started_at at time zone 'UTC' + (p_runtime_seconds::bigint + p_paused_seconds) * interval '1 second'
$$;
grant execute on function private.playback_end to authenticated, service_role;

-- It covers ended sessions too: the planner has no statistics for the expression of a partial index.
create index playback_sessions_end_idx on public.playback_sessions
  (private.playback_end(started_at, runtime_seconds, paused_seconds));
drop index public.playback_sessions_started_at_idx;

create or replace view private.shared_viewings as
select
  session.id as session_id, session.user_id, session.tmdb_id, session.media_type, session.season, session.episode,
  case when (entry.up_next_season, entry.up_next_episode) = (session.season, session.episode)
    then entry.up_next_episode_name
  end as episode_name,
  coalesce(entry.title, 'Untitled') as title, entry.poster_path, session.runtime_seconds, session.started_at,
  session.paused_seconds, session.state
from public.playback_sessions session
join public.watchlist entry on entry.id = session.watchlist_id and entry.user_id = session.user_id
where session.state in ('playing', 'paused')
  and private.playback_end(session.started_at, session.runtime_seconds, session.paused_seconds)
    > now() at time zone 'UTC'
  and (select share_watching_now from private.profiles where id = session.user_id);

-- The three resets of an account. Each is quiet: its bulk writes earn no XP and make no post or notice.

-- A write to a library row goes on to its log entries and review, so a reset locks all rows first. The
-- advisory lock keeps a member's resets and imports apart.
create function private.lock_library(p_user_id uuid) returns void
language sql set search_path = '' as $$
  select pg_advisory_xact_lock(hashtextextended('library:' || p_user_id, 0));
  select from public.watchlist where user_id = p_user_id for update;
$$;

-- Two imports may bring the same titles in another order, and new rows of the library or the log lock rows that
-- a reset changes. So each such write waits for the member's others before it locks a row.
create function private.wait_for_library() returns trigger
language plpgsql set search_path = '' as $$
begin
  perform pg_advisory_xact_lock(hashtextextended('library:' || auth.uid(), 0));
  return null;
end $$;

create trigger wait_for_library before insert or update of watch_log_changes on public.watchlist
  for each statement execute function private.wait_for_library();
create trigger wait_for_library before insert on public.watch_log
  for each statement execute function private.wait_for_library();

-- The app sets a started series that is planned or completed back to watching, so it is paused instead.
create function public.reset_watching_data() returns integer
language plpgsql security definer set search_path = '' as $$
declare
  moved integer;
begin
  perform set_config('app.quiet', 'on', true);
  perform private.lock_library(auth.uid());
  update public.watchlist set status = case
    when coalesce(watched_count, 0) = 0 then 'planned'
    when watched_count >= coalesce(aired_episodes, nullif(total_episodes, 0)) then 'completed'
    else 'on_hold'
  end
  where user_id = auth.uid() and media_type = 'tv' and status = 'watching';
  get diagnostics moved = row_count;
  return moved;
end $$;

create function public.clear_watch_history() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  member uuid := auth.uid();
  log_deleted integer;
  titles_reset integer;
begin
  perform set_config('app.quiet', 'on', true);
  perform private.lock_library(member);

  delete from public.watch_log where user_id = member;
  get diagnostics log_deleted = row_count;
  delete from public.user_activity
  where user_id = member and type in ('caught_up', 'finished_watching', 'marked_watched');

  update public.watchlist set
    status = case when status in ('watching', 'rewatching', 'completed') then 'planned' else status end,
    watched_count = 0, watched_episodes = '{}', rewatch_count = 0, rewatch_episodes = '{}',
    last_watched_season = null, last_watched_episode = null, last_watched_episode_name = null,
    up_next_season = null, up_next_episode = null, up_next_episode_name = null, up_next_remaining = null,
    behind_count = null, last_progress_at = null, completed_at = null,
    -- An episode that is out was the old up next, and no check corrects a series that was set aside.
    (next_season, next_episode, next_episode_name, next_air_date, next_air_stamp) = (
      select next_season, next_episode, next_episode_name, next_air_date, next_air_stamp
      where next_air_date >= current_date and status not in ('on_hold', 'dropped')
    )
  where user_id = member and (
    status in ('watching', 'rewatching', 'completed')
    or watched_count > 0 or rewatch_count > 0 or watched_episodes <> '{}' or rewatch_episodes <> '{}'
    or last_watched_season is not null
  );
  get diagnostics titles_reset = row_count;

  delete from public.episode_activity
  where user_id = member
    and num_nonnulls(rating, emotions, nullif(comment, ''), nullif(favorite_character_name, '')) = 0;
  update public.episode_activity set watched_at = null where user_id = member and watched_at is not null;

  return jsonb_build_object('log_deleted', log_deleted, 'titles_reset', titles_reset);
end $$;

create function public.clear_library() returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  member uuid := auth.uid();
  log_deleted integer;
  titles_deleted integer;
  feedback_deleted integer;
  result jsonb;
begin
  perform set_config('app.quiet', 'on', true);
  perform private.lock_library(member);

  -- What points at a library row goes before the row, or each would be updated first.
  delete from public.watch_log where user_id = member;
  get diagnostics log_deleted = row_count;
  delete from public.playback_sessions where user_id = member;
  delete from public.watchlist where user_id = member;
  get diagnostics titles_deleted = row_count;

  delete from public.user_activity where user_id = member;
  delete from public.episode_activity where user_id = member;
  get diagnostics feedback_deleted = row_count;
  update public.feed_posts set is_visible = false where user_id = member and is_visible and list_id is null;

  with
    reviews as (delete from public.reviews where user_id = member returning 1),
    comments as (delete from public.comments where user_id = member returning 1),
    lists as (delete from public.lists where user_id = member returning 1),
    notifications as (delete from public.notifications where user_id = member returning 1)
  select jsonb_build_object(
    'titles_deleted', titles_deleted,
    'comments_deleted', (select count(*) from comments),
    'reviews_deleted', (select count(*) from reviews),
    'lists_deleted', (select count(*) from lists),
    'notifications_deleted', (select count(*) from notifications),
    'episode_activity_deleted', feedback_deleted,
    'show_memos_deleted', 0,
    'log_deleted', log_deleted
  ) into result;
  return result;
end $$;

-- What one member stores and others read: its shape, range and size. The app and its importers never
-- come near these limits, but anybody can call the API.

-- text[] also takes nested lists, which the app cannot show.
create function private.is_short_list(p_list text[]) returns boolean
language sql immutable as $$
  select coalesce(array_ndims(p_list), 1) = 1 and cardinality(p_list) <= 50
    and char_length(array_to_string(p_list, '')) <= 10000
$$;

-- Group log entries are shown as text.
create function private.is_flat_object(p_object jsonb) returns boolean
language sql immutable as $$
  select not jsonb_path_exists(p_object, 'strict $.* ? (@.type() == "object" || @.type() == "array")')
    and char_length(p_object::text) <= 10000
$$;

grant execute on function private.is_short_list, private.is_flat_object to authenticated, service_role;

-- Rows from before the limits --------------------------------------------------------------------

select set_config('app.quiet', 'on', true);

do $$
declare
  field record;
begin
  for field in
    select attrelid::regclass as relation, attname as name from pg_attribute
    where atttypid = 'text'::regtype and attname not in ('body', 'comment', 'description') and attrelid = any ('{
      private.profiles, watchlist, watch_log, episode_activity, feed_posts, lists, list_items, groups, group_items,
      group_polls, group_watch_nights
    }'::regclass[])
  loop
    execute format('update %s set %2$I = left(%2$I, 2000) where char_length(%2$I) > 2000', field.relation, field.name);
  end loop;
end $$;

update public.feed_posts set reactions = null where not private.is_short_list(reactions);
update public.feed_posts set list_poster_paths = null where not private.is_short_list(list_poster_paths);
update public.episode_activity set emotions = null where not private.is_short_list(emotions);
update public.episode_activity set comment = left(comment, 10000) where char_length(comment) > 10000;
update public.lists set description = left(description, 20000) where char_length(description) > 20000;
update public.group_activity set metadata = '{}' where not private.is_flat_object(metadata);
update public.watchlist set release_date = null where not release_date between '0001-01-01' and '9999-12-31';
update public.watchlist set episode_runtime = null where not episode_runtime between 0 and 100000;
update public.playback_sessions set state = 'abandoned', started_at = now(), runtime_seconds = 60
where started_at not between '1900-01-01' and now() + interval '1 day' or runtime_seconds > 10000000;
update public.watch_log set watched_at = null where watched_at > now() + interval '1 day';
update public.episode_activity set updated_at = created_at where updated_at > now() + interval '1 day';
update public.follows set created_at = now() where created_at > now();
update public.watchlist set created_at = now() where created_at > now();
update public.group_item_progress set watched_at = null where not isfinite(watched_at);
update public.group_item_progress set updated_at = now() where not isfinite(updated_at);
update public.group_polls set ends_at = null where ends_at > '9999-12-31';
update public.group_polls set poll_type = left(poll_type, 100), voter_scope = left(voter_scope, 100)
where greatest(char_length(poll_type), char_length(voter_scope)) > 100;
update public.group_watch_nights set scheduled_at = '9999-12-31' where scheduled_at > '9999-12-31';
-- Blanks did not count.
update public.user_feedback set body = btrim(body) where char_length(body) > 4000;
update public.user_feedback_replies set body = btrim(body) where char_length(body) > 4000;

-- Shape and size ---------------------------------------------------------------------------------

-- "not valid" leaves stored rows unchecked, so that none can fail the migration.

alter table private.profiles drop constraint profiles_size;
alter table private.profiles add constraint profiles_size check (
  greatest(char_length(avatar_url), char_length(backdrop_path)) <= 2000
) not valid;

alter table public.watchlist add constraint watchlist_limits check (
  greatest(
    char_length(title), char_length(poster_path), char_length(genres), char_length(network),
    char_length(show_status), char_length(original_language), char_length(last_watched_episode_name),
    char_length(up_next_episode_name)
  ) <= 2000
  and release_date between '0001-01-01' and '9999-12-31'
  and episode_runtime between 0 and 100000
) not valid;
alter table public.watch_log add constraint watch_log_size check (
  greatest(char_length(title), char_length(poster_path), char_length(episode_name)) <= 2000
) not valid;
alter table public.episode_activity add constraint episode_activity_limits check (
  private.is_short_list(emotions) and char_length(comment) <= 10000
) not valid;
alter table public.playback_sessions add constraint playback_sessions_limits check (
  runtime_seconds <= 10000000
) not valid;

alter table public.lists add constraint lists_size check (
  char_length(name) <= 2000 and char_length(description) <= 20000
) not valid;
alter table public.list_items add constraint list_items_size check (
  greatest(char_length(title), char_length(poster_path)) <= 2000
) not valid;
alter table public.feed_posts add constraint feed_posts_limits check (
  greatest(char_length(title), char_length(subtitle), char_length(poster_path)) <= 2000
  and private.is_short_list(reactions) and private.is_short_list(list_poster_paths)
) not valid;

alter table public.groups add constraint groups_size check (
  greatest(char_length(avatar_url), char_length(backdrop_path), char_length(category)) <= 2000
) not valid;
alter table public.group_items add constraint group_items_size check (
  greatest(char_length(title), char_length(poster_path)) <= 2000
) not valid;
alter table public.group_item_progress add constraint group_item_progress_limits check (
  isfinite(watched_at) and isfinite(updated_at)
) not valid;
alter table public.group_polls add constraint group_polls_limits check (
  greatest(char_length(poll_type), char_length(voter_scope)) <= 100 and ends_at <= '9999-12-31'
) not valid;
alter table public.group_watch_nights add constraint group_watch_nights_limits check (
  char_length(title) <= 2000 and scheduled_at <= '9999-12-31'
) not valid;
alter table public.group_activity add constraint group_activity_limits check (
  private.is_flat_object(metadata)
) not valid;

alter table public.user_badges add constraint user_badges_known check (
  badge_id in (
    'taste_architect', 'first_step', 'episode_hunter', 'season_finisher', 'series_conqueror', 'pilot_addict',
    'never_late', 'critic', 'collector', 'archivist', 'streak_7', 'streak_30', 'streak_100', 'streak_365',
    'second_take', 'forever_favorite', 'repeat_offender', 'comfort_watch'
  )
) not valid;
alter table public.user_feedback add constraint user_feedback_size check (char_length(body) <= 4000) not valid;
alter table public.user_feedback_replies add constraint user_feedback_replies_size
  check (char_length(body) <= 4000) not valid;

-- Dates ------------------------------------------------------------------------------------------

-- A future date would keep a row on top of its list.
create trigger cap_created_at before insert or update of created_at on public.follows
  for each row execute function private.cap_created_at();
create trigger cap_created_at before insert or update of created_at on public.watchlist
  for each row execute function private.cap_created_at();

-- These come from the device, whose clock may be ahead. A time beyond a day becomes the server's.
create function private.cap_time() returns trigger
language plpgsql set search_path = '' as $$
begin
  return jsonb_populate_record(new, jsonb_build_object(tg_argv[0], now()));
end $$;

create trigger cap_watched_at before insert on public.watch_log
  for each row when (new.watched_at > now() + interval '1 day') execute function private.cap_time('watched_at');
create trigger cap_started_at before insert or update on public.playback_sessions
  for each row when (new.started_at > now() + interval '1 day') execute function private.cap_time('started_at');
create trigger cap_updated_at before insert or update on public.episode_activity
  for each row when (new.updated_at > now() + interval '1 day') execute function private.cap_time('updated_at');

-- The times of a group's title are the server's.
revoke insert on public.group_items from authenticated;
grant insert (id, group_id, tmdb_id, media_type, title, poster_path, added_by, status)
  on public.group_items to authenticated;

-- A group's current title, its members' feedback, watch nights, and the notices about them.

/* Makes an item the current title of its locked group; the previous one returns to Up Next. */
create function private.begin_watching(p_item public.group_items) returns void
language sql set search_path = '' as $$
  update public.group_items set status = 'candidate', updated_at = now()
  where group_id = p_item.group_id and status = 'currently_watching' and id <> p_item.id;
  update public.group_items
  set status = 'currently_watching', updated_at = now(),
      watch_cycle_started_at = coalesce(watch_cycle_started_at, now())
  where id = p_item.id;
$$;

create function private.reset_watch_cycle(p_item_id uuid) returns void
language sql set search_path = '' as $$
  delete from public.group_item_progress where group_item_id = p_item_id;
  update public.group_items set watch_cycle_started_at = null where id = p_item_id;
$$;

/* Locks the group and returns its item, for a manager only. */
create function private.managed_item(p_group_id uuid, p_item_id uuid) returns public.group_items
language plpgsql set search_path = '' as $$
declare
  item public.group_items;
begin
  perform private.lock_group(p_group_id);
  select * into item from public.group_items where id = p_item_id and group_id = p_group_id;
  if not found or not private.is_group_manager(p_group_id) then raise exception 'forbidden'; end if;
  return item;
end $$;

create function public.together_begin_currently_watching(p_group_id uuid, p_group_item_id uuid)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  item public.group_items := private.managed_item(p_group_id, p_group_item_id);
begin
  if item.status = 'currently_watching' then return; end if;
  perform private.begin_watching(item);
  perform private.log_group_activity(
    p_group_id, 'now_watching', item.id, jsonb_build_object('title', item.title)
  );
end $$;

/* The items that won the caller's polls, in groups that the caller still belongs to. */
create function private.my_poll_winners() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select option.group_item_id
  from public.group_polls poll
  join public.group_poll_options option on option.id = poll.winner_option_id
  where poll.created_by = auth.uid() and poll.status <> 'active'
    and poll.group_id in (select private.my_groups())
$$;
grant execute on function private.my_poll_winners to authenticated;

alter policy "whoever made a poll moves its winner up" on public.group_items
  using (id in (select private.my_poll_winners()));

create function public.together_clear_item_progress(p_group_id uuid, p_group_item_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.lock_group(p_group_id);
  perform from public.group_items
  where id = p_group_item_id and group_id = p_group_id
    and (private.is_group_manager(p_group_id) or id in (select private.my_poll_winners()));
  if not found then raise exception 'forbidden'; end if;
  perform private.reset_watch_cycle(p_group_item_id);
end $$;

create function public.together_list_item_feedback(p_group_id uuid, p_group_item_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_group_member(p_group_id) then raise exception 'forbidden'; end if;
  return (
    select coalesce(
      jsonb_agg(
        jsonb_build_object(
          'activity_id', activity.id, 'user_id', profile.id, 'username', profile.username,
          'display_name', profile.display_name, 'avatar_url', profile.avatar_url,
          'rating', activity.rating, 'emotions', activity.emotions, 'comment', activity.comment,
          'contains_spoilers', coalesce(activity.contains_spoilers, false),
          'season_number', activity.season_number, 'episode_number', activity.episode_number
        )
        order by activity.updated_at desc, activity.id
      ),
      '[]'
    )
    from public.group_items item
    join public.group_members member on member.group_id = item.group_id and member.status = 'active'
    -- Looked up member by member ("offset 0" keeps it so): a popular title has far more feedback
    -- than a group has members.
    cross join lateral (
      select * from public.episode_activity
      where user_id = member.user_id and tmdb_id = item.tmdb_id and media_type = item.media_type
        and (rating is not null or cardinality(emotions) > 0 or btrim(comment) <> '')
      offset 0
    ) activity
    join private.profiles profile on profile.id = member.user_id
    where item.id = p_group_item_id and item.group_id = p_group_id
  );
end $$;

-- Watch nights ------------------------------------------------------------------------------------

create function public.together_create_watch_night(
  p_group_id uuid,
  p_group_item_id uuid,
  p_scheduled_at timestamptz,
  p_title text default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  item public.group_items := private.managed_item(p_group_id, p_group_item_id);
  night public.group_watch_nights;
begin
  if (p_scheduled_at > now() and isfinite(p_scheduled_at)) is not true then
    raise exception 'invalid_schedule';
  end if;
  perform from public.group_watch_nights where group_id = p_group_id and status <> 'completed';
  if found then raise exception 'watch_night_already_active'; end if;

  insert into public.group_watch_nights (group_id, group_item_id, scheduled_at, title, created_by)
  values (p_group_id, item.id, p_scheduled_at, coalesce(nullif(btrim(p_title), ''), item.title), auth.uid())
  returning * into night;
  perform private.log_group_activity(
    p_group_id, 'watch_night_created', night.id, jsonb_build_object('item_title', night.title)
  );
end $$;

/* Locks the night's group, then reads the night. */
create function private.lock_watch_night(p_watch_night_id uuid) returns public.group_watch_nights
language plpgsql set search_path = '' as $$
declare
  night public.group_watch_nights;
begin
  perform private.lock_group(group_id) from public.group_watch_nights where id = p_watch_night_id;
  select * into night from public.group_watch_nights where id = p_watch_night_id;
  if not found then raise exception 'watch_night_not_found'; end if;
  return night;
end $$;

create function public.together_set_watch_night_rsvp(p_watch_night_id uuid, p_status text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  night public.group_watch_nights := private.lock_watch_night(p_watch_night_id);
begin
  if not private.is_group_member(night.group_id) then raise exception 'forbidden'; end if;
  if (p_status in ('in', 'maybe', 'out')) is not true then raise exception 'invalid_rsvp'; end if;
  if night.status = 'completed' then raise exception 'watch_night_not_found'; end if;

  insert into public.group_watch_night_rsvps as stored (watch_night_id, user_id, status)
  values (night.id, auth.uid(), p_status)
  on conflict (watch_night_id, user_id) do update set status = p_status where stored.status <> p_status;
  if found then
    perform private.log_group_activity(
      night.group_id, 'watch_night_rsvp', night.id, jsonb_build_object('status', p_status)
    );
  end if;
end $$;

create function public.together_start_watch_night(p_watch_night_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  night public.group_watch_nights := private.lock_watch_night(p_watch_night_id);
  item public.group_items := private.managed_item(night.group_id, night.group_item_id);
begin
  if night.status <> 'scheduled' then raise exception 'watch_night_not_scheduled'; end if;
  update public.group_watch_nights set status = 'live', started_at = now(), updated_at = now()
  where id = night.id;
  perform private.begin_watching(item);
  perform private.log_group_activity(
    night.group_id, 'watch_night_started', night.id, jsonb_build_object('item_title', night.title)
  );
end $$;

create function public.together_complete_watch_night(p_watch_night_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  night public.group_watch_nights := private.lock_watch_night(p_watch_night_id);
  item public.group_items := private.managed_item(night.group_id, night.group_item_id);
begin
  if night.status <> 'live' then raise exception 'watch_night_not_found'; end if;
  update public.group_watch_nights set status = 'completed', updated_at = now() where id = night.id;
  update public.group_items set status = 'completed', updated_at = now() where id = item.id;
  perform private.log_group_activity(
    night.group_id, 'watch_night_completed', night.id, jsonb_build_object('item_title', night.title)
  );
end $$;

-- Notices -----------------------------------------------------------------------------------------

create function private.notify_group_activity() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  subject text := coalesce(new.metadata ->> 'title', new.metadata ->> 'item_title', 'a title');
  message text := case new.activity_type
    when 'poll_created' then
      'A new poll is open: ' || (select question from public.group_polls where id = new.entity_id)
    when 'poll_won' then format('The group picked %s.', subject)
    when 'now_watching' then format('Now watching %s.', subject)
    when 'watch_night_created' then format('A watch night has been scheduled for %s.', subject)
    when 'watch_night_started' then format('The watch night for %s has started.', subject)
    else format('The watch night for %s is over.', subject)
  end;
begin
  perform private.notify(
    member.user_id, 'together', groups.name, left(message, 200), 'together_group',
    jsonb_build_object('group_id', groups.id),
    -- Any member can log a poll again, which must not notify again.
    p_dedupe_key => case when new.activity_type = 'poll_created' then 'poll:' || new.entity_id end
  )
  from public.groups
  join public.group_members member on member.group_id = groups.id and member.status = 'active'
  where groups.id = new.group_id and member.user_id is distinct from new.user_id;
  return null;
end $$;

create trigger notify_group_activity after insert on public.group_activity
  for each row when (
    new.activity_type in (
      'poll_created', 'poll_won', 'now_watching',
      'watch_night_created', 'watch_night_started', 'watch_night_completed'
    )
    and not private.is_import_write()
  )
  execute function private.notify_group_activity();

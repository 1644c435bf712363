-- Group log entries that the app writes. Database functions log their own actions.
create function public.together_touch_group_activity(
  p_group_id uuid,
  p_activity_type text,
  p_entity_id uuid,
  p_metadata jsonb default '{}'
) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if (
    p_group_id in (select private.my_groups())
    and case
      when p_activity_type in ('item_added', 'item_feedback', 'progress_watched', 'progress_unwatched')
      then exists (select from public.group_items where id = p_entity_id and group_id = p_group_id)
      when p_activity_type = 'poll_created'
      then exists (select from public.group_polls where id = p_entity_id and group_id = p_group_id)
    end
  ) is not true then
    raise exception 'forbidden';
  end if;
  insert into public.group_activity (group_id, user_id, activity_type, entity_id, metadata)
  values (p_group_id, auth.uid(), p_activity_type, p_entity_id, p_metadata);
end $$;

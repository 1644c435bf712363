-- To a caller who may not read a poll's group, the group does not exist.

create or replace function public.together_expire_poll_if_needed(p_poll_id uuid) returns public.group_polls
language plpgsql security definer set search_path = '' as $$
declare
  poll public.group_polls := private.lock_poll(p_poll_id);
begin
  perform from public.groups
  where id = poll.group_id and status <> 'deleted'
    and (visibility = 'public' or private.is_group_member(id));
  if not found then raise exception 'group_not_found'; end if;
  if poll.status = 'active' and poll.ends_at <= now() then
    perform private.end_poll(poll, true, null);
  end if;
  return private.lock_poll(p_poll_id);
end $$;

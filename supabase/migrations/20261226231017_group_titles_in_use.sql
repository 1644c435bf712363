-- A pick that a poll or a watch night uses stays: it would take the other members' votes and answers along.

alter policy "members take back what they suggested" on public.group_items
  using (
    added_by = (select auth.uid())
    and status = 'suggested'
    and group_id in (select private.my_groups())
  );

/* The title is locked before this runs, so a new option or night either waits for the delete or is seen. */
create function private.keep_item_in_use() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (
    select from public.group_poll_options option
    join public.group_polls poll on poll.id = option.poll_id
    where option.group_item_id = old.id and poll.status = 'active'
  ) or exists (
    select from public.group_watch_nights where group_item_id = old.id and status <> 'completed'
  ) then
    raise exception 'This title is in an open poll or an unfinished watch night.';
  end if;
  return old;
end $$;

-- At depth 0 only: the title of a group that is deleted goes with it.
create trigger keep_item_in_use before delete on public.group_items
  for each row when (pg_trigger_depth() = 0) execute function private.keep_item_in_use();

/* Locks the group and the item and returns the item, for a manager only. */
create or replace function private.managed_item(p_group_id uuid, p_item_id uuid) returns public.group_items
language plpgsql set search_path = '' as $$
declare
  item public.group_items;
begin
  perform private.lock_group(p_group_id);
  select * into item from public.group_items where id = p_item_id and group_id = p_group_id
  for no key update;
  if not found or not private.is_group_manager(p_group_id) then raise exception 'forbidden'; end if;
  return item;
end $$;

/* Options are shown by their time, and several made at once may find the clock standing still. */
create or replace function private.order_poll_option() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- Its member may be taking the title back at this moment.
  perform from public.group_items where id = new.group_item_id for key share;
  if not found then raise exception 'invalid_options'; end if;
  new.created_at := greatest(
    new.created_at,
    (select max(created_at) + interval '1 microsecond' from public.group_poll_options where poll_id = new.poll_id)
  );
  return new;
end $$;

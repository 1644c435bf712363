-- A completed title that returns to Up Next starts afresh in the same transaction. The app's second
-- request can fail, and a poll's creator has no right to undo the move.
create function private.restart_queued_item() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.group_item_progress where group_item_id = new.id;
  new.watch_cycle_started_at := null;
  return new;
end $$;

create trigger restart_queued_item before update of status on public.group_items
  for each row when (old.status = 'completed' and new.status = 'candidate')
  execute function private.restart_queued_item();

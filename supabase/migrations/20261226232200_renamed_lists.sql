create function private.rename_list_post() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.feed_posts set title = new.name, updated_at = now()
  where list_id = new.id and user_id = new.user_id;
  return null;
end $$;

create trigger rename_list_post after update of name on public.lists
  for each row when (new.name <> old.name) execute function private.rename_list_post();

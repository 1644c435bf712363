-- Row level security does not apply to TRUNCATE, and members have no use for the other two.
revoke truncate, references, trigger on all tables in schema public from anon, authenticated;
alter default privileges in schema public revoke truncate, references, trigger on tables from authenticated;

-- A deleted group has neither members nor managers, so every write to it is denied.
create or replace function private.my_groups() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select group_id from public.group_members member
  join public.groups on groups.id = group_id and groups.status <> 'deleted'
  where user_id = auth.uid() and member.status = 'active'
  union
  select id from public.groups
  where ownership_type = 'vondrel' and status <> 'deleted' and (select private.is_admin())
$$;

create or replace function private.my_managed_groups() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select group_id from public.group_members member
  join public.groups on groups.id = group_id and groups.status <> 'deleted'
  where user_id = auth.uid() and member.status = 'active' and role in ('owner', 'admin')
  union
  select id from public.groups
  where ownership_type = 'vondrel' and status <> 'deleted' and (select private.is_admin())
$$;

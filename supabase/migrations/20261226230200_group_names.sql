-- Public groups whose name matches the pattern. Under the row rules of the table, PostgreSQL would read
-- the names of all groups.
create index groups_name_search_idx on public.groups using gin (name extensions.gin_trgm_ops)
with (fastupdate = off) where visibility = 'public' and discoverable and status = 'active';

create function public.search_public_groups(p_pattern text, p_limit integer default 5) returns setof public.groups
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
begin
  return query
  select * from public.groups
  where visibility = 'public' and discoverable and status = 'active' and deleted_at is null and name ilike p_pattern
  limit private.page_size(p_limit);
end $$;

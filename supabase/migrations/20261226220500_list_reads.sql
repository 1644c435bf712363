-- Reads of lists that must not grow with the lists of all members.

-- The titles on the caller's own lists. A filter on the embedded list would make the API scan the titles
-- of all members.
create view public.own_list_items with (security_invoker = true) as
select item.* from public.lists list join public.list_items item on item.list_id = list.id
where list.user_id = (select auth.uid());
revoke all on public.own_list_items from authenticated;
grant select on public.own_list_items to authenticated;

-- Public lists whose name matches the pattern, latest update first. Under the row rules of the table,
-- PostgreSQL would not use the index: it must not test a name before it knows that the list is public.
create index lists_name_search_idx on public.lists using gin (name extensions.gin_trgm_ops)
with (fastupdate = off) where is_public;

create function public.search_public_lists(p_pattern text, p_limit integer default 20, p_offset integer default 0)
returns setof public.lists
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
begin
  return query
  select * from public.lists where is_public and name ilike p_pattern
  order by updated_at desc, id limit private.page_size(p_limit) offset greatest(p_offset, 0);
end $$;

-- Runs under the caller's row rules; a list without followers has no row.
create function public.get_list_follower_counts(p_list_ids uuid[])
returns table (list_id uuid, follower_count integer)
language sql stable set search_path = '' as $$
  select follow.list_id, count(*)::integer from public.list_follows follow
  where follow.list_id = any (p_list_ids) group by follow.list_id
$$;

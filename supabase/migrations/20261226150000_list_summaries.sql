-- For the cards of members' lists and of stored official ones: the number of titles and the posters of
-- the first four. It runs under the caller's row rules; an empty or unreadable list has no row.
create function public.get_list_summaries(p_list_ids uuid[])
returns table (list_id uuid, item_count integer, poster_paths text[])
language sql stable set search_path = '' as $$
  select item.list_id, count(*)::integer,
    (array_agg(item.poster_path order by item.position, item.id))[1:4]
  from (
    select list_id, id, position, poster_path from public.list_items
    where list_id = any (p_list_ids)
    union all
    select official_list_id, id, position, poster_path from public.official_list_items
    where official_list_id = any (p_list_ids)
  ) item
  group by item.list_id
$$;
revoke all on function public.get_list_summaries from public, anon;
grant execute on function public.get_list_summaries to authenticated;

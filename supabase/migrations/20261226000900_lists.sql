-- Members' own lists of titles, and who follows them.

create table public.lists (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  name text not null,
  description text,
  is_public boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  constraint lists_size check (char_length(name) <= 2000 and char_length(description) <= 20000)
);
create index on public.lists (user_id, updated_at desc);
create index on public.lists (updated_at desc) where is_public;
create index lists_name_search_idx on public.lists using gin (name extensions.gin_trgm_ops)
with (fastupdate = off) where is_public;

alter table public.lists enable row level security;
create policy "members read public lists and their own" on public.lists for select to authenticated
  using (is_public or user_id = (select auth.uid()));
create policy "members make lists" on public.lists for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members change their own lists" on public.lists for update to authenticated
  using (user_id = (select auth.uid()));
create policy "members delete their own lists" on public.lists for delete to authenticated
  using (user_id = (select auth.uid()));
revoke insert, update on public.lists from authenticated;
grant insert (id, user_id, name, description, is_public), update (name, description, is_public)
  on public.lists to authenticated;

create function private.touch_list() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.updated_at := now();
  return new;
end $$;

create trigger touch_list before update on public.lists
  for each row when (new.updated_at is not distinct from old.updated_at)
  execute function private.touch_list();
create trigger limit_daily_rows after insert on public.lists referencing new table as added
  for each statement execute function private.limit_daily_rows(300);

-- Titles ------------------------------------------------------------------------------------------

create table public.list_items (
  id uuid primary key default gen_random_uuid(),
  list_id uuid not null references public.lists (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  title text not null default '',
  poster_path text,
  position integer not null default 0,
  added_at timestamptz not null default now() check (added_at between '0001-01-01' and '9999-12-31'),
  -- came with an import, so the journal leaves it out
  is_imported boolean not null default false,
  unique (list_id, tmdb_id, media_type),
  constraint list_items_size check (greatest(char_length(title), char_length(poster_path)) <= 2000)
);
create index on public.list_items (list_id, position);
create index on public.list_items (list_id, added_at desc);
create index on public.list_items (tmdb_id, media_type);

alter table public.list_items enable row level security;
-- The first policy looks the list up under the row rules of lists: who may read a list may read its titles.
create policy "titles are read with their list" on public.list_items for select to authenticated
  using ((select true from public.lists where id = list_id));
create policy "owners add titles" on public.list_items for insert to authenticated
  with check ((select true from public.lists where id = list_id and user_id = (select auth.uid())));
create policy "owners change titles" on public.list_items for update to authenticated
  using ((select true from public.lists where id = list_id and user_id = (select auth.uid())));
create policy "owners remove titles" on public.list_items for delete to authenticated
  using ((select true from public.lists where id = list_id and user_id = (select auth.uid())));

-- Positions count from 1; 0 or null asks for the next one. Titles that are added at once wait for each other.
create function private.number_list_item() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.title := coalesce(new.title, '');
  if coalesce(new.position, 0) = 0 then
    perform from public.lists where id = new.list_id for no key update;
    select coalesce(max(position), 0) + 1 into new.position
    from public.list_items where list_id = new.list_id;
  end if;
  return new;
end $$;

create trigger number_list_item before insert on public.list_items
  for each row execute function private.number_list_item();
create trigger limit_daily_rows after insert on public.list_items referencing new table as added
  for each statement execute function private.limit_daily_rows(20000);

create function private.touch_lists_of_items() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.lists set updated_at = now() where id in (select list_id from changed);
  return null;
end $$;

create trigger touch_lists_after_adding after insert on public.list_items
  referencing new table as changed for each statement execute function private.touch_lists_of_items();
create trigger touch_lists_after_removing after delete on public.list_items
  referencing old table as changed for each statement execute function private.touch_lists_of_items();

-- The titles on the caller's own lists. A filter on the embedded list would make the API scan the titles
-- of all members.
create view public.own_list_items with (security_invoker = true) as
select item.* from public.lists list join public.list_items item on item.list_id = list.id
where list.user_id = (select auth.uid());
revoke all on public.own_list_items from authenticated;
grant select on public.own_list_items to authenticated;

-- Followers ---------------------------------------------------------------------------------------

create table public.list_follows (
  id uuid primary key default gen_random_uuid(),
  follower_id uuid not null references private.profiles (id) on delete cascade,
  list_id uuid not null references public.lists (id) on delete cascade,
  created_at timestamptz not null default now() check (created_at between '0001-01-01' and '9999-12-31'),
  unique (follower_id, list_id)
);
create index on public.list_follows (list_id);
create index on public.list_follows (follower_id, created_at desc);

alter table public.list_follows enable row level security;
create policy "members read who follows public lists" on public.list_follows for select to authenticated
  using (
    follower_id = (select auth.uid())
    or (select true from public.lists where id = list_id and is_public)
  );
create policy "members follow public lists of others" on public.list_follows for insert to authenticated
  with check (
    follower_id = (select auth.uid())
    and (select true from public.lists where id = list_id and is_public and user_id <> follower_id)
  );
create policy "members stop following" on public.list_follows for delete to authenticated
  using (follower_id = (select auth.uid()));
revoke update on public.list_follows from authenticated;

-- Runs under the caller's row rules; a list without followers has no row.
create function public.get_list_follower_counts(p_list_ids uuid[])
returns table (list_id uuid, follower_count integer)
language sql stable set search_path = '' as $$
  select follow.list_id, count(*)::integer from public.list_follows follow
  where follow.list_id = any (p_list_ids) group by follow.list_id
$$;

-- Cards and search --------------------------------------------------------------------------------

-- For the cards of members' lists and of stored official ones: the number of titles and the posters of
-- the first four. It runs under the caller's row rules; an empty or unreadable list has no row. Members choose the ids
-- of their lists, so one with the id of an official list is left out.
create function public.get_list_summaries(p_list_ids uuid[])
returns table (list_id uuid, item_count integer, poster_paths text[])
language sql stable set search_path = '' as $$
  select item.list_id, count(*)::integer,
    (array_agg(item.poster_path order by item.position, item.id))[1:4]
  from (
    select list_id, id, position, poster_path from public.list_items
    where list_id = any (array(select unnest(p_list_ids) except select id from public.official_lists))
    union all
    select official_list_id, id, position, poster_path from public.official_list_items
    where official_list_id = any (p_list_ids)
  ) item
  group by item.list_id
$$;

-- Public lists with the text in their name ("%" and "_" are wildcards), latest update first. Under the row rules of the
-- table, PostgreSQL would not use the index: it must not test a name before it knows that the list is public.
create function public.search_public_lists(p_query text, p_limit integer default 20, p_offset integer default 0)
returns setof public.lists
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
begin
  return query
  select * from public.lists where is_public
    and name ~* replace(replace(private.search_regex(p_query), '%', '.*'), '_', '.')
  order by updated_at desc, id limit private.page_size(p_limit) offset greatest(p_offset, 0);
end $$;

-- Lists of titles: members' own, the official ones, film collections, and what services, networks and studios offer.

create table public.lists (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  name text not null,
  description text,
  is_public boolean not null default true,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
alter table public.lists enable row level security;
create policy "members read public lists and their own" on public.lists for select to authenticated
  using (is_public or user_id = (select auth.uid()));
create policy "members make lists" on public.lists for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "members change their own lists" on public.lists for update to authenticated
  using (user_id = (select auth.uid()));
create policy "members delete their own lists" on public.lists for delete to authenticated
  using (user_id = (select auth.uid()));
create index on public.lists (user_id, updated_at desc);
create index on public.lists (updated_at desc) where is_public;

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

create table public.list_items (
  id uuid primary key default gen_random_uuid(),
  list_id uuid not null references public.lists (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  title text not null default '',
  poster_path text,
  position integer not null default 0,
  added_at timestamptz not null default now(),
  unique (list_id, tmdb_id, media_type)
);
alter table public.list_items enable row level security;
/* The rule of the list itself decides inside the first one. */
create policy "titles are read with their list" on public.list_items for select to authenticated
  using (exists (select from public.lists where id = list_id));
create policy "owners add titles" on public.list_items for insert to authenticated
  with check (exists (select from public.lists where id = list_id and user_id = (select auth.uid())));
create policy "owners change titles" on public.list_items for update to authenticated
  using (exists (select from public.lists where id = list_id and user_id = (select auth.uid())));
create policy "owners remove titles" on public.list_items for delete to authenticated
  using (exists (select from public.lists where id = list_id and user_id = (select auth.uid())));
create index on public.list_items (list_id, position);
create index on public.list_items (list_id, added_at desc);
create index on public.list_items (tmdb_id, media_type);

/* Positions count from 1; 0 or null asks for the next one. */
create function private.number_list_item() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.title := coalesce(new.title, '');
  if coalesce(new.position, 0) = 0 then
    select coalesce(max(position), 0) + 1 into new.position
    from public.list_items where list_id = new.list_id;
  end if;
  return new;
end $$;

create trigger number_list_item before insert on public.list_items
  for each row execute function private.number_list_item();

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

create table public.list_follows (
  id uuid primary key default gen_random_uuid(),
  follower_id uuid not null references private.profiles (id) on delete cascade,
  list_id uuid not null references public.lists (id) on delete cascade,
  created_at timestamptz not null default now(),
  unique (follower_id, list_id)
);
alter table public.list_follows enable row level security;
create policy "members read who follows public lists" on public.list_follows for select to authenticated
  using (
    follower_id = (select auth.uid())
    or exists (select from public.lists where id = list_id and is_public)
  );
create policy "members follow public lists of others" on public.list_follows for insert to authenticated
  with check (
    follower_id = (select auth.uid())
    and exists (select from public.lists where id = list_id and is_public and user_id <> follower_id)
  );
create policy "members stop following" on public.list_follows for delete to authenticated
  using (follower_id = (select auth.uid()));
create index on public.list_follows (list_id);
create index on public.list_follows (follower_id, created_at desc);
revoke update on public.list_follows from authenticated;

-- Curated, filled with the service key ------------------------------------------------------------

create table public.official_lists (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  description text,
  content_provider text not null default 'database',
  provider_config jsonb not null default '{}',
  category text,
  slug text unique,
  is_enabled boolean not null default true,
  position integer not null default 0,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
alter table public.official_lists enable row level security;
create policy "members read official lists" on public.official_lists for select to authenticated using (true);
create index on public.official_lists (position) where is_enabled;

create table public.official_list_items (
  id uuid primary key default gen_random_uuid(),
  official_list_id uuid not null references public.official_lists (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  title text not null default '',
  poster_path text,
  position integer not null,
  unique (official_list_id, tmdb_id, media_type)
);
alter table public.official_list_items enable row level security;
create policy "members read official lists" on public.official_list_items
  for select to authenticated using (true);
create index on public.official_list_items (official_list_id, position);

create table public.collections (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  description text,
  category text,
  tmdb_collection_id integer not null unique,
  is_enabled boolean not null default true,
  position integer not null default 0,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
alter table public.collections enable row level security;
create policy "members read collections" on public.collections for select to authenticated using (true);

create table public.entities (
  id uuid primary key default gen_random_uuid(),
  title text not null,
  description text,
  kind text not null check (kind in ('streaming', 'network', 'studio')),
  tmdb_id integer,
  provider_slug text,
  logo_path text,
  logo_contain boolean not null default false,
  watchmode_source_id integer,
  is_enabled boolean not null default true,
  position integer not null default 0,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
alter table public.entities enable row level security;
create policy "members read entities" on public.entities for select to authenticated using (true);
create index on public.entities (tmdb_id, kind);

create table public.streaming_additions (
  source_id integer,
  region text default 'US',
  tmdb_id integer,
  media_type text check (media_type in ('tv', 'movie')),
  title text,
  poster_path text,
  added_date date,
  primary key (source_id, region, media_type, tmdb_id)
);
alter table public.streaming_additions enable row level security;
create policy "members read additions" on public.streaming_additions for select to authenticated using (true);
create index on public.streaming_additions (source_id, region, added_date desc);

create table public.titles (
  id uuid primary key default gen_random_uuid(),
  provider_slug text not null,
  tmdb_id integer,
  tmdb_media_type text,
  media_type text not null,
  title_fa text,
  title_en text,
  year integer,
  poster_url text,
  provider_url text,
  updated_at timestamptz not null default now()
);
alter table public.titles enable row level security;
create policy "members read titles of services" on public.titles for select to authenticated using (true);
create index on public.titles (provider_slug, year desc nulls last, media_type desc, updated_at desc);

revoke all on public.official_lists, public.official_list_items, public.collections, public.entities,
  public.streaming_additions, public.titles from authenticated;
grant select on public.official_lists, public.official_list_items, public.collections, public.entities,
  public.streaming_additions, public.titles to authenticated;

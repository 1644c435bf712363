-- Official lists, film collections, and what streaming services, networks and studios offer. Filled with the
-- service key.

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
create index on public.official_lists (position) where is_enabled;

alter table public.official_lists enable row level security;
create policy "members read official lists" on public.official_lists for select to authenticated using (true);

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
create index on public.official_list_items (official_list_id, position);

alter table public.official_list_items enable row level security;
create policy "members read official lists" on public.official_list_items
  for select to authenticated using (true);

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
  updated_at timestamptz not null default now(),
  -- the picture of one with a logo, which shows no titles
  backdrop_path text
);
create index on public.entities (tmdb_id, kind);

alter table public.entities enable row level security;
create policy "members read entities" on public.entities for select to authenticated using (true);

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
create index on public.streaming_additions (source_id, region, added_date desc);

alter table public.streaming_additions enable row level security;
create policy "members read additions" on public.streaming_additions for select to authenticated using (true);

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
create index on public.titles (provider_slug, year desc nulls last, media_type desc, updated_at desc);

alter table public.titles enable row level security;
create policy "members read titles of services" on public.titles for select to authenticated using (true);

revoke all on public.official_lists, public.official_list_items, public.collections, public.entities,
  public.streaming_additions, public.titles from authenticated;
grant select on public.official_lists, public.official_list_items, public.collections, public.entities,
  public.streaming_additions, public.titles to authenticated;

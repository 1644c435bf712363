-- When films reach cinemas and homes, and what they earn. Data feeds fill these tables with the service key.

create table public.digital_releases (
  id uuid primary key default gen_random_uuid(),
  tmdb_id integer not null references public.movies (tmdb_id),
  release_date date,
  release_type text,
  provider text,
  country text,
  is_verified boolean not null default false,
  match_confidence numeric,
  created_at timestamptz not null default now()
);
alter table public.digital_releases enable row level security;
create policy "members read digital releases" on public.digital_releases
  for select to authenticated using (true);
create index on public.digital_releases (tmdb_id, release_date);
create index on public.digital_releases (release_date desc nulls last, created_at desc);

create table public.theatrical_releases (
  id uuid primary key default gen_random_uuid(),
  tmdb_id integer not null references public.movies (tmdb_id),
  release_date date,
  release_scale text,
  distributor text,
  imdb_id text,
  is_verified boolean not null default false,
  match_confidence numeric,
  created_at timestamptz not null default now()
);
alter table public.theatrical_releases enable row level security;
create policy "members read cinema releases" on public.theatrical_releases
  for select to authenticated using (true);
create index on public.theatrical_releases (release_date, created_at);

create table public.box_office_weekly (
  id uuid primary key default gen_random_uuid(),
  tmdb_id integer not null references public.movies (tmdb_id),
  year integer not null,
  week integer not null,
  rank integer not null,
  weekly_gross bigint,
  worldwide_gross bigint,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now(),
  unique (year, week, tmdb_id)
);
alter table public.box_office_weekly enable row level security;
create policy "members read the box office" on public.box_office_weekly
  for select to authenticated using (true);
create index on public.box_office_weekly (year desc, week desc, rank);

revoke all on public.digital_releases, public.theatrical_releases, public.box_office_weekly from authenticated;
grant select on public.digital_releases, public.theatrical_releases, public.box_office_weekly to authenticated;

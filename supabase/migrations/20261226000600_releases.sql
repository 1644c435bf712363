-- When films reach cinemas and homes and what they earn, what premiered lately, popular Korean dramas and the
-- seasonal anime. Data feeds fill these tables with the service key.

-- Films -------------------------------------------------------------------------------------------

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
create index on public.digital_releases (tmdb_id, release_date);
create index on public.digital_releases (release_date desc nulls last, created_at desc);

alter table public.digital_releases enable row level security;
create policy "members read digital releases" on public.digital_releases
  for select to authenticated using (true);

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
create index on public.theatrical_releases (tmdb_id);
create index on public.theatrical_releases (release_date, created_at);

alter table public.theatrical_releases enable row level security;
create policy "members read cinema releases" on public.theatrical_releases
  for select to authenticated using (true);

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
create index on public.box_office_weekly (year desc, week desc, rank);

alter table public.box_office_weekly enable row level security;
create policy "members read the box office" on public.box_office_weekly
  for select to authenticated using (true);

revoke all on public.digital_releases, public.theatrical_releases, public.box_office_weekly from authenticated;
grant select on public.digital_releases, public.theatrical_releases, public.box_office_weekly to authenticated;

-- Series and anime --------------------------------------------------------------------------------

create table public.tv_premieres (
  tmdb_id integer primary key,
  premiere_date date not null,
  name text not null,
  first_air_date date,
  poster_path text,
  backdrop_path text,
  overview text,
  network text,
  original_language text,
  genre_ids integer[],
  vote_average numeric,
  vote_count integer
);
create index on public.tv_premieres (premiere_date desc);

alter table public.tv_premieres enable row level security;
create policy "members read premieres" on public.tv_premieres for select to authenticated using (true);

create table public.anime_premieres (like public.tv_premieres including all, episode_badge text);

alter table public.anime_premieres enable row level security;
create policy "members read premieres" on public.anime_premieres for select to authenticated using (true);

create table public.kdrama_premieres (like public.tv_premieres including all, episode_badge text);

alter table public.kdrama_premieres enable row level security;
create policy "members read premieres" on public.kdrama_premieres for select to authenticated using (true);

create table public.kdrama_popular (
  id uuid primary key default gen_random_uuid(),
  tmdb_id integer,
  media_type text not null check (media_type in ('tv', 'movie')),
  rank integer not null,
  mdl_rating numeric,
  mdl_year integer,
  name text,
  source_title text,
  first_air_date date,
  poster_path text,
  backdrop_path text,
  overview text,
  network text,
  original_language text,
  genre_ids integer[],
  vote_average numeric,
  vote_count integer,
  is_verified boolean not null default false,
  match_confidence numeric,
  unique (media_type, tmdb_id)
);

alter table public.kdrama_popular enable row level security;
create policy "members read popular dramas" on public.kdrama_popular for select to authenticated using (true);

create table public.anime_seasonal_page_cache (
  season text check (season in ('WINTER', 'SPRING', 'SUMMER', 'FALL')),
  season_year integer,
  page integer check (page >= 1),
  items jsonb not null default '[]',
  has_next_page boolean not null default false,
  total integer,
  updated_at timestamptz not null default now(),
  primary key (season, season_year, page)
);

alter table public.anime_seasonal_page_cache enable row level security;
create policy "members read seasonal anime" on public.anime_seasonal_page_cache
  for select to authenticated using (true);

-- Which TMDB title an entry of the seasonal list is. Only edge functions reach it.
create table public.seasonal_matches (
  anilist_id integer primary key,
  title text,
  tmdb_id integer,
  media_type text check (media_type in ('tv', 'movie')),
  updated_at timestamptz not null default now()
);
alter table public.seasonal_matches enable row level security;

-- What AniList has said about a title, null while it has never answered. Only edge functions reach it.
create table public.anilist_answers (
  kind text check (kind in ('rating', 'seasons')),
  media_type text check (media_type in ('tv', 'movie')),
  tmdb_id integer,
  answer jsonb,
  -- When to ask again.
  due_at timestamptz not null,
  primary key (kind, media_type, tmdb_id)
);
alter table public.anilist_answers enable row level security;

revoke all on public.tv_premieres, public.anime_premieres, public.kdrama_premieres, public.kdrama_popular,
  public.anime_seasonal_page_cache, public.seasonal_matches, public.anilist_answers from authenticated;
grant select on public.tv_premieres, public.anime_premieres, public.kdrama_premieres, public.kdrama_popular,
  public.anime_seasonal_page_cache to authenticated;

-- What premiered lately, popular Korean dramas and the seasonal anime. Filled with the service key.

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
alter table public.tv_premieres enable row level security;
create policy "members read premieres" on public.tv_premieres for select to authenticated using (true);
create index on public.tv_premieres (premiere_date desc);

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

/* Which TMDB title an entry of the seasonal list is. Only edge functions reach it. */
create table public.seasonal_matches (
  anilist_id integer primary key,
  title text,
  tmdb_id integer,
  media_type text check (media_type in ('tv', 'movie')),
  updated_at timestamptz not null default now()
);
alter table public.seasonal_matches enable row level security;

revoke all on public.tv_premieres, public.anime_premieres, public.kdrama_premieres, public.kdrama_popular,
  public.anime_seasonal_page_cache, public.seasonal_matches from authenticated;
grant select on public.tv_premieres, public.anime_premieres, public.kdrama_premieres, public.kdrama_popular,
  public.anime_seasonal_page_cache to authenticated;

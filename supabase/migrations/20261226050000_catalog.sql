-- The film catalogue that members share, outside ratings, corrected air times, and who made and shows a title.

create table public.movies (
  tmdb_id integer primary key,
  title text not null default '',
  poster_path text,
  backdrop_path text,
  overview text,
  release_date date,
  runtime integer,
  genre_ids integer[],
  popularity numeric,
  vote_average numeric,
  last_tmdb_sync timestamptz,
  updated_at timestamptz not null default now(),
  imdb_rating numeric,
  imdb_votes integer,
  age_rating text
);
alter table public.movies enable row level security;
create policy "members read films" on public.movies for select to authenticated using (true);
create policy "members add films" on public.movies for insert to authenticated with check (true);
create policy "members renew films" on public.movies for update to authenticated using (true);

/* The key stands among the columns to update because a merging upsert sets it too. */
revoke all on public.movies from authenticated;
grant select,
  insert (
    tmdb_id, title, poster_path, backdrop_path, overview, release_date, runtime, genre_ids, popularity,
    vote_average, last_tmdb_sync, updated_at
  ),
  update (
    tmdb_id, title, poster_path, backdrop_path, overview, release_date, runtime, genre_ids, popularity,
    vote_average, last_tmdb_sync, updated_at
  )
on public.movies to authenticated;

create table public.ratings_cache (
  tmdb_id integer,
  media_type text check (media_type in ('tv', 'movie')),
  title text,
  year integer,
  release_date date,
  genre_ids integer[],
  imdb_rating numeric,
  imdb_votes integer,
  rt_critic integer,
  rt_audience integer,
  metacritic integer,
  letterboxd numeric,
  sync_status text not null default 'pending' check (sync_status in ('ok', 'pending', 'failed')),
  updated_at timestamptz not null default now(),
  primary key (tmdb_id, media_type)
);
alter table public.ratings_cache enable row level security;
create policy "members read ratings" on public.ratings_cache for select to authenticated using (true);
create index on public.ratings_cache (imdb_votes desc nulls last, imdb_rating desc nulls last)
  where sync_status = 'ok';

/* Lists of films filter by the IMDb rating, so a film carries it too, whichever of the two comes first. */
create function private.copy_rating_to_film() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.movies set imdb_rating = new.imdb_rating, imdb_votes = new.imdb_votes
  where tmdb_id = new.tmdb_id;
  return null;
end $$;

create trigger copy_rating_to_film after insert or update of imdb_rating, imdb_votes on public.ratings_cache
  for each row when (new.media_type = 'movie') execute function private.copy_rating_to_film();

create function private.take_known_rating() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  select rating.imdb_rating, rating.imdb_votes into new.imdb_rating, new.imdb_votes
  from public.ratings_cache rating
  where rating.tmdb_id = new.tmdb_id and rating.media_type = 'movie';
  return new;
end $$;

create trigger take_known_rating before insert on public.movies
  for each row when (new.imdb_rating is null and new.imdb_votes is null)
  execute function private.take_known_rating();

create table public.tmdb_episode_air_overrides (
  tmdb_id integer,
  season_number integer check (season_number >= 0),
  episode_number integer check (episode_number >= 0),
  air_date date not null,
  airstamp timestamptz,
  reason text,
  created_by uuid references private.profiles (id) on delete set null,
  updated_at timestamptz not null default now(),
  primary key (tmdb_id, season_number, episode_number)
);
alter table public.tmdb_episode_air_overrides enable row level security;
create policy "members read air times" on public.tmdb_episode_air_overrides
  for select to authenticated using (true);
create policy "admins add air times" on public.tmdb_episode_air_overrides
  for insert to authenticated with check ((select private.is_admin()));
create policy "admins change air times" on public.tmdb_episode_air_overrides
  for update to authenticated using ((select private.is_admin()));
create policy "admins remove air times" on public.tmdb_episode_air_overrides
  for delete to authenticated using ((select private.is_admin()));

-- Used only by database functions and edge functions  ---------------------------------------------

create table public.cinemascore_films (
  cinemascore_id text primary key,
  title text not null,
  year integer,
  grade text not null,
  tmdb_id integer
);
alter table public.cinemascore_films enable row level security;
create index on public.cinemascore_films (tmdb_id);

create table public.title_people (
  media_type text check (media_type in ('tv', 'movie')),
  tmdb_id integer,
  person_id integer,
  name text not null,
  job text check (job in ('actor', 'director')),
  primary key (media_type, tmdb_id, person_id, job)
);
alter table public.title_people enable row level security;
create index on public.title_people (person_id);

create table public.title_sources (
  media_type text check (media_type in ('tv', 'movie')),
  tmdb_id integer,
  kind text check (kind in ('network', 'streaming')),
  name text,
  logo_path text,
  primary key (media_type, tmdb_id, kind, name)
);
alter table public.title_sources enable row level security;

revoke all on public.ratings_cache, public.cinemascore_films, public.title_people, public.title_sources
  from authenticated;
grant select on public.ratings_cache to authenticated;

-- What is known of titles: films, outside ratings, corrected air times, genres, and who made and shows a title.
-- Edge functions fill these tables, and admins correct air times; members only read.

-- The catalogue proxy stores a film when it returns its details. A member who could write here could rename
-- any film for everybody.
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
revoke all on public.movies from authenticated;
grant select on public.movies to authenticated;

-- What the catalogue proxy has answered lately, for all members. It can be emptied at any time.
create unlogged table public.tmdb_answers (
  slot integer primary key,
  path text not null,
  answer text not null,
  fresh_until timestamptz not null
);
create index on public.tmdb_answers (fresh_until);
alter table public.tmdb_answers enable row level security;
revoke all on public.tmdb_answers from authenticated;

create trigger remove_old_rows after insert on public.tmdb_answers
  for each statement execute function private.remove_old_rows('fresh_until', '0 days');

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
  poster_path text,
  primary key (tmdb_id, media_type)
);
create index on public.ratings_cache (imdb_votes desc nulls last, imdb_rating desc nulls last)
  where sync_status = 'ok';

alter table public.ratings_cache enable row level security;
create policy "members read ratings" on public.ratings_cache for select to authenticated using (true);
revoke all on public.ratings_cache from authenticated;
grant select on public.ratings_cache to authenticated;

-- Lists of films filter by the IMDb rating, so a film carries it too, whichever of the two comes first.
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

-- Each title of the two tables with its stored name and poster, if there are any. Recommendations and insights show
-- these alone: a name or poster from members' libraries could be anything.
create view private.stored_titles as
select 'movie' as media_type, tmdb_id, nullif(title, '') as title, nullif(poster_path, '') as poster_path
from public.movies
union all
select media_type, tmdb_id, nullif(title, ''), nullif(poster_path, '')
from public.ratings_cache rating
where media_type = 'tv' or (select true from public.movies where tmdb_id = rating.tmdb_id) is not true;

create table public.title_age_ratings (
  media_type text check (media_type in ('tv', 'movie')),
  tmdb_id integer,
  age_rating text not null,
  primary key (media_type, tmdb_id)
);
alter table public.title_age_ratings enable row level security;
revoke all on public.title_age_ratings from authenticated;

create table public.title_people (
  media_type text check (media_type in ('tv', 'movie')),
  tmdb_id integer,
  person_id integer,
  name text not null,
  job text check (job in ('actor', 'director')),
  primary key (media_type, tmdb_id, person_id, job)
);
create index on public.title_people (person_id);
alter table public.title_people enable row level security;
revoke all on public.title_people from authenticated;

create table public.title_sources (
  media_type text check (media_type in ('tv', 'movie')),
  tmdb_id integer,
  kind text check (kind in ('network', 'streaming')),
  name text,
  logo_path text,
  primary key (media_type, tmdb_id, kind, name)
);
alter table public.title_sources enable row level security;
revoke all on public.title_sources from authenticated;

create table public.cinemascore_films (
  cinemascore_id text primary key,
  title text not null,
  year integer,
  grade text not null,
  tmdb_id integer,
  -- when an admin chose the film: that match wins over an automatic one
  matched_at timestamptz
);
create index on public.cinemascore_films (tmdb_id);
alter table public.cinemascore_films enable row level security;
revoke all on public.cinemascore_films from authenticated;

create function public.get_cinemascore_grade(p_tmdb_id integer) returns text
language sql stable security definer set search_path = '' as $$
  select grade from public.cinemascore_films where tmdb_id = p_tmdb_id
  order by matched_at desc nulls last, cinemascore_id limit 1
$$;

-- Genres ------------------------------------------------------------------------------------------

-- Every way in which a genre is stored: TMDB's ids, its English and Persian names, the wizard's ids.
create table private.genre_aliases (alias text primary key, genre text not null);
alter table private.genre_aliases enable row level security;

insert into private.genre_aliases (alias, genre)
select distinct alias, genre
from (values
  ('Action', '{28,10759,Action & Adventure,اکشن,اکشن و ماجراجویی}'::text[]),
  ('Adventure', '{12,ماجراجویی,ماجرایی}'),
  ('Animation', '{16,anime,پویانمایی,انیمیشن}'),
  ('Comedy', '{35,کمدی}'),
  ('Crime', '{80,جنایی}'),
  ('Documentary', '{99,مستند}'),
  ('Drama', '{18,10766,Soap,درام}'),
  ('Family', '{10751,خانوادگی}'),
  ('Fantasy', '{14,فانتزی}'),
  ('Kids', '{10762,کودک,کودکان}'),
  ('History', '{36,تاریخی}'),
  ('Horror', '{27,ترسناک}'),
  ('Music', '{10402,موسیقی}'),
  ('Mystery', '{9648,رازآلود,معمایی}'),
  ('Romance', '{10749,عاشقانه}'),
  ('Sci-Fi', '{878,10765,scifi,Science Fiction,Sci-Fi & Fantasy,علمی تخیلی,علمی-تخیلی,علمی تخیلی و فانتزی}'),
  ('Thriller', '{53,هیجان انگیز,هیجان‌انگیز}'),
  ('War', '{10752,10768,War & Politics,جنگی,جنگ و سیاست}'),
  ('Western', '{37,وسترن}'),
  ('Reality', '{10764,واقع‌نما}')
) genres (genre, aliases), unnest(aliases || genre || lower(genre)) as alias;

-- The genres of a title by the catalogue's ids; the names in a library row only fill the gap.
-- It sets no search path, so that PostgreSQL can inline it into a query over a whole library.
create function private.title_genres(p_tmdb_id integer, p_media_type text, p_names text)
returns table (genre text)
language sql stable as $$
  select distinct genre from private.genre_aliases
  where alias = any (coalesce(
    (select nullif(genre_ids, '{}') from public.movies where p_media_type = 'movie' and tmdb_id = p_tmdb_id)::text[],
    (
      select nullif(genre_ids, '{}') from public.ratings_cache
      where media_type = p_media_type and tmdb_id = p_tmdb_id
    )::text[],
    pg_catalog.string_to_array(p_names, ', ')
  ))
$$;

-- Air times ---------------------------------------------------------------------------------------

create table public.tmdb_episode_air_overrides (
  tmdb_id integer,
  season_number integer check (season_number >= 0),
  episode_number integer check (episode_number >= 0),
  air_date date not null,
  airstamp timestamptz,
  reason text check (char_length(reason) <= 2000),
  created_by uuid references private.profiles (id) on delete set null,
  updated_at timestamptz not null default now(),
  primary key (tmdb_id, season_number, episode_number)
);
create index on public.tmdb_episode_air_overrides (created_by);

alter table public.tmdb_episode_air_overrides enable row level security;
create policy "members read air times" on public.tmdb_episode_air_overrides
  for select to authenticated using (true);
create policy "admins add air times" on public.tmdb_episode_air_overrides
  for insert to authenticated with check ((select private.is_admin()));
create policy "admins change air times" on public.tmdb_episode_air_overrides
  for update to authenticated using ((select private.is_admin()));
create policy "admins remove air times" on public.tmdb_episode_air_overrides
  for delete to authenticated using ((select private.is_admin()));

-- Members' apps then recompute the air schedule with the corrected times.
create function public.admin_invalidate_show_air_schedule(p_tmdb_id integer) returns integer
language plpgsql security definer set search_path = '' as $$
declare
  touched integer;
begin
  if not private.is_admin() then
    raise exception 'Admin access required.';
  end if;
  update public.watchlist set next_checked_at = null where tmdb_id = p_tmdb_id and media_type = 'tv';
  get diagnostics touched = row_count;
  return touched;
end $$;

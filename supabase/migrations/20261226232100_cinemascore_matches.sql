-- When an admin chose the film: that match wins over an automatic one.
alter table public.cinemascore_films add column matched_at timestamptz;

create or replace function public.get_cinemascore_grade(p_tmdb_id integer) returns text
language sql stable security definer set search_path = '' as $$
  select grade from public.cinemascore_films where tmdb_id = p_tmdb_id
  order by matched_at desc nulls last, cinemascore_id limit 1
$$;

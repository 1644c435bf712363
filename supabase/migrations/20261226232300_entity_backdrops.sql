-- A service, network or studio with a logo shows no titles, so it may bring its own picture.
alter table public.entities add column backdrop_path text;

-- What recommendations and insights may show of a title: the name and poster that the catalogue proxy
-- has stored, or else what most members have, once three track it. So no member can put a title of
-- their own making in front of the others, nor rename a real one.

alter table public.ratings_cache add column poster_path text;

create view private.stored_titles as
select 'movie' as media_type, tmdb_id, title, poster_path from public.movies
where title <> '' and poster_path <> ''
union all
select media_type, tmdb_id, title, poster_path from public.ratings_cache
where media_type = 'tv' and title <> '' and poster_path <> '';

create function private.shown_title(p_tmdb_id integer, p_media_type text) returns table (title text, poster_path text)
language sql stable set search_path = '' as $$
  select coalesce(stored.title, crowd.title), coalesce(stored.poster_path, crowd.poster_path)
  from (
    select mode() within group (order by title) as title, mode() within group (order by poster_path) as poster_path
    from (
      select title, poster_path from public.watchlist
      where tmdb_id = p_tmdb_id and media_type = p_media_type and status is not null limit 25
    ) entries
    having count(*) >= 3
  ) crowd
  full join (
    select * from private.stored_titles where tmdb_id = p_tmdb_id and media_type = p_media_type
  ) stored on true
  where coalesce(stored.title, crowd.title) <> ''
$$;

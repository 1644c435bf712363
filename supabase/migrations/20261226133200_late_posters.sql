-- A Trakt export has no posters. When the library row gets one, so do its log entries and its review.
create function private.share_late_poster() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.watch_log set poster_path = new.poster_path
  where (user_id, tmdb_id, media_type) = (new.user_id, new.tmdb_id, new.media_type) and poster_path is null;
  update public.reviews set poster_path = new.poster_path
  where (user_id, tmdb_id, media_type) = (new.user_id, new.tmdb_id, new.media_type) and poster_path is null;
  return null;
end $$;

create trigger share_late_poster after update of poster_path on public.watchlist
  for each row when (old.poster_path is null and new.poster_path is not null)
  execute function private.share_late_poster();

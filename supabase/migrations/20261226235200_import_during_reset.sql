-- New library rows adopt log entries, which a reset deletes: an import waits for the member's reset, and the
-- reset for the import, before either locks a row.
create function private.wait_for_reset() returns trigger
language plpgsql set search_path = '' as $$
begin
  perform pg_advisory_xact_lock_shared(hashtextextended('library:' || auth.uid(), 0));
  return null;
end $$;

create trigger wait_for_reset before insert on public.watchlist
  for each statement execute function private.wait_for_reset();

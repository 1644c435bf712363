-- Tells whether a watch is logged in the current rewatch. Counting entries cannot: imports bring
-- rewatches without entries, and an abandoned pass leaves entries without a rewatch. Nor can
-- watched_at, which the member chooses.

alter table public.watch_log add column logged_at timestamptz not null default now();
alter table public.watchlist add column rewatch_started_at timestamptz;

create function private.stamp_rewatch_start() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.rewatch_started_at := now();
  return new;
end $$;

-- A film can be rewatched in one step, without ever having the status.
create trigger stamp_rewatch_start before update on public.watchlist
  for each row when (
    old.status is distinct from 'rewatching'
    and (new.status = 'rewatching' or new.rewatch_count > old.rewatch_count)
  ) execute function private.stamp_rewatch_start();

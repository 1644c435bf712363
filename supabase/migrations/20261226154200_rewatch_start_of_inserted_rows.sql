-- A row can be inserted in the middle of a pass, and its imported entries are logged after it.
-- For such a row the pass starts with its first tick, so that those entries count as earlier ones.
create trigger stamp_inserted_rewatch_start before update on public.watchlist
  for each row when (
    old.status = 'rewatching'
    and old.rewatch_started_at is null
    and (
      new.rewatch_episodes is distinct from old.rewatch_episodes
      or new.rewatch_count > old.rewatch_count
    )
  ) execute function private.stamp_rewatch_start();

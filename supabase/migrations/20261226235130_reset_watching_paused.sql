-- The app sets a started series that is planned or completed back to watching, so it is paused instead.
create or replace function public.reset_watching_data() returns integer
language plpgsql security definer set search_path = '' as $$
declare
  moved integer;
begin
  perform set_config('app.quiet', 'on', true);
  perform private.lock_library(auth.uid());
  update public.watchlist set status = case
    when coalesce(watched_count, 0) = 0 then 'planned'
    when watched_count >= coalesce(aired_episodes, nullif(total_episodes, 0)) then 'completed'
    else 'on_hold'
  end
  where user_id = auth.uid() and media_type = 'tv' and status = 'watching';
  get diagnostics moved = row_count;
  return moved;
end $$;

-- A device that has read the whole library once then asks only for what has changed since, also on other
-- devices. Deleted rows show in the totals.

alter table public.watchlist add column changed_at timestamptz not null default now();
create index on public.watchlist (user_id, changed_at);

create function private.stamp_library_change() returns trigger
language plpgsql set search_path = '' as $$
begin
  if tg_op = 'UPDATE' then
    new.changed_at := old.changed_at;
    -- A write that changes nothing is no news to anybody.
    if new is not distinct from old then
      return new;
    end if;
  end if;
  new.changed_at := clock_timestamp();
  return new;
end $$;

-- Triggers run in the order of their names: this one sees what the others have made of the row.
create trigger touch_library_row before insert or update on public.watchlist
  for each row execute function private.stamp_library_change();

-- One row for series and one for films. `read_at` is passed back as `p_since` the next time. A row is
-- stamped before its transaction ends, so each call looks back by more than a member's statement may take.
-- After 500 changes it is quicker to read everything.
create function public.get_library_changes(p_since timestamptz default null)
returns table (media_type text, read_at timestamptz, total integer, changed_ids uuid[])
language sql stable set search_path = '' as $$
  select type, now(),
    (
      select count(*)::integer from public.watchlist entry
      where entry.user_id = (select auth.uid()) and entry.media_type = type
    ),
    array(
      select id from public.watchlist entry
      where entry.user_id = (select auth.uid()) and entry.media_type = type
        and entry.changed_at > p_since - interval '2 minutes'
      limit 500
    )
  from unnest(array['tv', 'movie']) type
$$;

-- A season or series earns XP only when the member has ticked it, not when a background repair
-- finishes a row that was imported or has been idle.

-- last_progress_at cannot tell: a tick may be backdated, and an import may bring today's date.
create table private.last_ticks (
  watchlist_id uuid primary key references public.watchlist on delete cascade,
  ticked_at timestamptz not null
);
alter table private.last_ticks enable row level security;

create or replace function private.award_series_progress() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  series text := 'tv:' || new.tmdb_id;
begin
  -- A repair may correct the count, but adds no episode and leaves the progress time alone.
  if cardinality(new.watched_episodes) > coalesce(cardinality(old.watched_episodes), 0)
    or (
      new.watched_count > coalesce(old.watched_count, 0)
      and new.last_progress_at is distinct from old.last_progress_at
    )
  then
    insert into private.last_ticks values (new.id, now())
    on conflict (watchlist_id) do update set ticked_at = excluded.ticked_at;
  -- The up next and the status may follow a tick in a write of their own.
  elsif not exists (
    select from private.last_ticks where watchlist_id = new.id and ticked_at > now() - interval '10 minutes'
  ) then
    return null;
  end if;

  perform private.grant_xp(
    new.user_id, 'season_completed', 'watchlist_season',
    jsonb_agg(private.xp_award(series || ':' || season, new.title, season) order by season)
  )
  from (select private.finished_seasons(new) except select private.finished_seasons(old)) finished (season);

  if new.status = 'completed' and old.status is distinct from 'completed'
    and new.show_status in ('Ended', 'Canceled')
  then
    perform private.grant_xp(
      new.user_id, 'show_completed', 'watchlist', jsonb_build_array(private.xp_award(series, new.title))
    );
  end if;
  return null;
end $$;

-- XP: its levels and rules, the one function that awards it, the triggers that call it, and what members read
-- of it.

create table public.level_config (
  level integer primary key check (level > 0),
  required_xp integer not null,
  title text not null,
  is_active boolean not null default true
);

alter table public.level_config enable row level security;
create policy "members read the levels" on public.level_config for select to authenticated using (true);
revoke insert, update, delete on public.level_config from authenticated;

insert into public.level_config (level, required_xp, title)
select level, 25 * (level - 1) * (level + 2), title
from unnest(array[
  'Newcomer', 'Passer-by', 'Regular', 'Front Row', 'Night Owl', 'Season Holder', 'Scene Scout', 'Reel Walker',
  'Story Keeper', 'Projectionist', 'Cliffhanger', 'Plot Finder', 'Credit Watcher', 'Curtain Raiser',
  'Reel Keeper', 'Headliner', 'Critic at Large', 'House Lights', 'Grand Premiere', 'Legend'
]) with ordinality as levels (title, level);

create table public.xp_rules (
  event_type text primary key,
  xp integer not null,
  -- most points of this type per UTC day
  daily_cap integer not null,
  is_active boolean not null default true
);

alter table public.xp_rules enable row level security;
create policy "members read the rules" on public.xp_rules for select to authenticated using (true);
revoke insert, update, delete on public.xp_rules from authenticated;

insert into public.xp_rules (event_type, xp, daily_cap) values
  ('movie_watched', 15, 100),
  ('movie_rated', 5, 25),
  ('movie_reviewed', 20, 60),
  ('episode_watched', 5, 100),
  ('episode_rated', 2, 20),
  ('season_completed', 25, 50),
  ('show_completed', 50, 100),
  ('show_rated', 5, 25),
  ('show_reviewed', 20, 60),
  ('comment_created', 2, 20);

create table public.xp_events (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  event_type text not null references public.xp_rules (event_type),
  xp integer not null check (xp > 0),
  reference_type text not null,
  -- identifies the title, not the row, so deleting and adding again earns no second award
  reference_id text not null,
  metadata jsonb not null default '{}',
  created_at timestamptz not null default clock_timestamp(),
  unique (user_id, event_type, reference_type, reference_id)
);
create index on public.xp_events (user_id, created_at desc, id);

alter table public.xp_events enable row level security;
create policy "members read their own awards" on public.xp_events for select to authenticated
  using (user_id = (select auth.uid()));
revoke insert, update, delete on public.xp_events from authenticated;
alter publication supabase_realtime add table public.xp_events;

-- Totals ------------------------------------------------------------------------------------------

-- Each member's total XP, kept by triggers, so that neither a tick nor the best members need the sum of all
-- awards. Every member has a row.
create table private.xp_totals (
  user_id uuid primary key references private.profiles (id) on delete cascade,
  total integer not null default 0
);
create index on private.xp_totals (total desc, user_id);
alter table private.xp_totals enable row level security;

insert into private.xp_totals (user_id) select id from private.profiles;

create function private.start_xp_total() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.xp_totals (user_id) values (new.id);
  return null;
end $$;

create trigger start_xp_total after insert on private.profiles
  for each row execute function private.start_xp_total();

create function private.change_xp_totals() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op <> 'DELETE' then
    update private.xp_totals entry set total = total + gained
    from (select user_id, sum(xp) as gained from new_rows group by user_id) award
    where entry.user_id = award.user_id;
  end if;
  if tg_op <> 'INSERT' then
    update private.xp_totals entry set total = total - lost
    from (select user_id, sum(xp) as lost from old_rows group by user_id) award
    where entry.user_id = award.user_id;
  end if;
  return null;
end $$;

create trigger add_to_xp_totals after insert on public.xp_events
  referencing new table as new_rows for each statement execute function private.change_xp_totals();
create trigger correct_xp_totals after update on public.xp_events
  referencing old table as old_rows new table as new_rows
  for each statement execute function private.change_xp_totals();
create trigger take_from_xp_totals after delete on public.xp_events
  referencing old table as old_rows for each statement execute function private.change_xp_totals();

-- Awarding ----------------------------------------------------------------------------------------

-- p_awards is a list of {id, metadata} in the order earned. References that have an award are skipped,
-- and the rest is cut to what the day's cap leaves.
create function private.grant_xp(p_user_id uuid, p_event_type text, p_reference_type text, p_awards jsonb)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  rule public.xp_rules;
  remaining integer;
  first_time timestamptz;
begin
  select * into rule from public.xp_rules where event_type = p_event_type and is_active and xp > 0;
  if not found or p_awards is null or private.is_import_write() then
    return;
  end if;

  -- Two requests of one member must not both spend the rest of the cap.
  perform from private.profiles where id = p_user_id for no key update;

  select rule.daily_cap - coalesce(sum(xp), 0) into remaining
  from public.xp_events
  where user_id = p_user_id and event_type = p_event_type and created_at >= date_trunc('day', now(), 'UTC');

  -- The app polls with the time of the last award as its cursor, so no two awards may share a time.
  select greatest(clock_timestamp(), max(created_at)) into first_time
  from public.xp_events where user_id = p_user_id;

  insert into public.xp_events (user_id, event_type, xp, reference_type, reference_id, metadata, created_at)
  select
    p_user_id, p_event_type, least(rule.xp, remaining - (place - 1) * rule.xp), p_reference_type, reference_id,
    jsonb_strip_nulls(metadata), first_time + place * interval '1 microsecond'
  from (
    select reference_id, metadata, row_number() over (order by position) as place
    from (
      select distinct on (award ->> 'id') award ->> 'id' as reference_id, award -> 'metadata' as metadata, position
      from jsonb_array_elements(p_awards) with ordinality as awards (award, position)
      order by award ->> 'id', position
    ) candidate
    where not exists (
      select from public.xp_events earlier
      where (earlier.user_id, earlier.event_type, earlier.reference_type, earlier.reference_id)
        = (p_user_id, p_event_type, p_reference_type, candidate.reference_id)
    )
  ) earned
  where (place - 1) * rule.xp < remaining
  on conflict do nothing;
end $$;

-- One entry of p_awards.
create function private.xp_award(
  p_reference_id text,
  p_title text,
  p_season integer default null,
  p_episode integer default null,
  p_episode_name text default null
) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object('id', p_reference_id, 'metadata', jsonb_build_object(
    'title', p_title, 'season_number', p_season, 'episode_number', p_episode, 'episode_name', p_episode_name
  ))
$$;

-- Per statement: ticking a whole series is one insert of hundreds of rows.
create function private.award_watches() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.grant_xp(
    user_id,
    case media_type when 'movie' then 'movie_watched' else 'episode_watched' end,
    'watch_log',
    jsonb_agg(
      private.xp_award(
        media_type || ':' || tmdb_id || case media_type when 'tv' then ':S' || season || 'E' || episode else '' end,
        title, season, episode, episode_name
      )
      order by tmdb_id, season, episode
    )
  )
  from added
  where not is_rewatch and (media_type = 'movie' or (season is not null and episode is not null))
  group by user_id, media_type;
  return null;
end $$;

create trigger award_watches after insert on public.watch_log referencing new table as added
  for each statement when (not private.is_import_write()) execute function private.award_watches();

-- Seasons watched from episode 1 without a gap, which the member has left behind. A series may also be completed
-- because all that has aired is watched: its current season still runs.
create function private.finished_seasons(p_entry public.watchlist) returns setof integer
language sql immutable set search_path = '' as $$
  select season
  from (
    select distinct parts[1]::integer as season, parts[2]::integer as episode
    from unnest(p_entry.watched_episodes) as key, regexp_match(key, '^S(\d{1,6})E(\d{1,6})$') as parts
  ) watched
  where season > 0 and episode > 0
    and coalesce(
      p_entry.up_next_season > season,
      p_entry.status = 'completed' and season < p_entry.last_watched_season
        or p_entry.watched_count >= nullif(p_entry.total_episodes, 0)
    )
  group by season
  having max(episode) = count(*)
$$;

create function private.is_finished_series(p_entry public.watchlist) returns boolean
language sql immutable set search_path = '' as $$
  select p_entry.status = 'completed' and p_entry.show_status in ('Ended', 'Canceled')
    and p_entry.watched_count >= coalesce(p_entry.total_episodes, 0)
$$;

-- When a member last ticked a series. Its last_progress_at cannot tell: a tick may be backdated, and an import
-- may bring today's date.
create table private.last_ticks (
  watchlist_id uuid primary key references public.watchlist on delete cascade,
  ticked_at timestamptz not null,
  season integer
);
alter table private.last_ticks enable row level security;

-- A season or series earns XP only when the member has ticked it, not when a background repair
-- finishes a row that was imported or has been idle.
create function private.award_series_progress() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  series text := 'tv:' || new.tmdb_id;
  added_season integer;
  last_tick private.last_ticks;
  is_recent boolean;
begin
  -- What a repair finishes from now on, the import may have watched.
  if private.is_import_write() then
    delete from private.last_ticks where watchlist_id = new.id;
    return null;
  end if;
  -- The up next of a rewatch pass skips what was never watched, so no season counts before the pass ends. Then they
  -- count from the first season that the pass has added an episode to: its gap had held back all later ones.
  if new.status = 'rewatching' then
    return null;
  elsif old.status = 'rewatching' then
    select min(substring(key, '^S([1-9]\d{0,5})E')::integer) into added_season
    from unnest(new.watched_episodes) key
    where key = any (old.first_watched_in_pass) or key <> all (old.watched_episodes);
  end if;
  -- A repair may correct the count, but adds no episode and leaves the progress time alone.
  if added_season is not null
    or cardinality(new.watched_episodes) > coalesce(cardinality(old.watched_episodes), 0)
    or (
      new.watched_count > coalesce(old.watched_count, 0)
      and new.last_progress_at is distinct from old.last_progress_at
    )
  then
    insert into private.last_ticks values (new.id, now(), new.last_watched_season)
    on conflict (watchlist_id) do update set ticked_at = excluded.ticked_at, season = excluded.season;
  end if;
  select * into last_tick from private.last_ticks where watchlist_id = new.id;
  if not found then
    return null;
  end if;
  -- The up next and the status may follow a tick in a write of their own. When the app was closed meanwhile,
  -- that can be days later, and only the season of that tick still counts.
  is_recent := last_tick.ticked_at > now() - interval '10 minutes';

  perform private.grant_xp(
    new.user_id, 'season_completed', 'watchlist_season',
    jsonb_agg(private.xp_award(series || ':' || season, new.title, season) order by season)
  )
  from private.finished_seasons(new) season
  where case old.status
      when 'rewatching' then season >= added_season
      else season not in (select private.finished_seasons(old))
    end
    -- The first tick of an imported series may bring the keys of the earlier seasons, or the first up next.
    and (season = last_tick.season or is_recent and (
      old.watched_count > 0
      and (old.watched_episodes = '{}' or old.status = 'watching' and old.up_next_season is null)
    ) is not true);

  -- Of a series that the member has caught up with, the catalogue often says only weeks later that it has ended.
  if (is_recent or old.status in ('completed', 'rewatching'))
    and private.is_finished_series(new) and private.is_finished_series(old) is not true
  then
    perform private.grant_xp(
      new.user_id, 'show_completed', 'watchlist', jsonb_build_array(private.xp_award(series, new.title))
    );
  end if;
  return null;
end $$;

create trigger award_series_progress
  after insert or update of status, watched_episodes, up_next_season, show_status on public.watchlist
  for each row when (new.media_type = 'tv') execute function private.award_series_progress();

create function private.award_review() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  kind text := case new.media_type when 'movie' then 'movie' else 'show' end;
  awards jsonb := jsonb_build_array(private.xp_award(
    new.media_type || ':' || new.tmdb_id,
    coalesce(new.title, private.title_name(new.user_id, new.tmdb_id, new.media_type))
  ));
begin
  if new.score is not null and old.score is null then
    perform private.grant_xp(new.user_id, kind || '_rated', 'review', awards);
  end if;
  if new.body ~ '\S' and coalesce(old.body, '') !~ '\S' then
    perform private.grant_xp(new.user_id, kind || '_reviewed', 'review', awards);
  end if;
  return null;
end $$;

create trigger award_review after insert or update of score, body on public.reviews
  for each row when (not private.is_import_write()) execute function private.award_review();

-- A film's rating earns through its review. A series' rating shares its reference with the review.
create function private.award_series_rating() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  series text := 'tv:' || new.tmdb_id;
  title text := private.title_name(new.user_id, new.tmdb_id, 'tv');
begin
  if old.rating is not null then
    return null;
  elsif (new.season_number, new.episode_number) = (0, 0) then
    perform private.grant_xp(new.user_id, 'show_rated', 'review', jsonb_build_array(private.xp_award(series, title)));
  else
    perform private.grant_xp(new.user_id, 'episode_rated', 'episode_activity', jsonb_build_array(private.xp_award(
      series || ':S' || new.season_number || 'E' || new.episode_number, title, new.season_number, new.episode_number
    )));
  end if;
  return null;
end $$;

create trigger award_series_rating after insert or update of rating on public.episode_activity
  for each row when (new.media_type = 'tv' and new.rating is not null and not private.is_import_write())
  execute function private.award_series_rating();

create function private.award_comment() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.grant_xp(new.user_id, 'comment_created', 'comment', jsonb_build_array(private.xp_award(
    new.id::text, private.title_name(new.user_id, new.tmdb_id, new.media_type),
    nullif(new.season, 0), nullif(new.episode, 0)
  )));
  return null;
end $$;

create trigger award_comment after insert on public.comments
  for each row when (not private.is_import_write()) execute function private.award_comment();

-- Reading -----------------------------------------------------------------------------------------

create function private.xp_progress(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'total_xp', total,
    'level', reached.level,
    'title', reached.title,
    'current_level_required_xp', reached.required_xp,
    'next_level_required_xp', next.required_xp,
    'xp_into_level', least(total - reached.required_xp, span),
    'xp_to_next_level', greatest(next.required_xp - total, 0),
    'level_span', coalesce(span, 0),
    'progress_pct', coalesce(round(least(total - reached.required_xp, span)::numeric / span, 4), 1),
    'max_level', span is null
  )
  from (select coalesce((select total from private.xp_totals where user_id = p_user_id), 0) as total) earned
  cross join lateral (
    (
      select level, title, required_xp, true as is_configured from public.level_config
      where is_active and required_xp <= total
    )
    union all (select 1, 'Newcomer', 0, false)
    order by is_configured desc, level desc limit 1
  ) reached
  left join lateral (
    select required_xp, greatest(required_xp - reached.required_xp, 1) as span from public.level_config
    where is_active and level > reached.level order by level limit 1
  ) next on true
$$;

create function public.get_my_xp_progress() returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.xp_progress(auth.uid())
$$;

create function public.get_my_gamification() returns jsonb
language sql stable security definer set search_path = '' as $$
  select private.xp_progress(auth.uid())
$$;

create function public.get_my_xp_history(
  p_limit integer default 50,
  p_offset integer default 0,
  p_category text default null
) returns jsonb
language sql stable security definer set search_path = '' as $$
  select coalesce(jsonb_agg(page order by created_at desc, id), '[]')
  from (
    select id, user_id, event_type, xp, metadata, created_at
    from public.xp_events
    where user_id = auth.uid() and case p_category
      when 'tv' then event_type ~ '^(episode|season|show)_'
      when 'movies' then event_type ~ '^movie_'
      when 'ratings' then event_type ~ '_rated$'
      when 'reviews' then event_type ~ '_reviewed$'
      when 'comments' then event_type = 'comment_created'
      else p_category is null
    end
    order by created_at desc, id
    limit greatest(p_limit, 0) offset greatest(p_offset, 0)
  ) page
$$;

create function public.get_my_xp_feedback(p_after timestamptz default null, p_limit integer default 20)
returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'total_xp', progress -> 'total_xp',
    'level', progress -> 'level',
    'title', progress -> 'title',
    'read_at', now(),
    'events', (
      select coalesce(jsonb_agg(page order by created_at), '[]')
      from (
        select id, user_id, event_type, xp, metadata, created_at
        from public.xp_events
        where user_id = auth.uid() and created_at > coalesce(p_after, '-infinity')
        order by created_at
        limit greatest(p_limit, 0)
      ) page
    )
  )
  from private.xp_progress(auth.uid()) as progress
$$;

-- Only the triggers award: a member must not be able to grant XP. This tells whether they have.
create function public.award_xp(
  p_event_type text,
  p_reference_type text,
  p_reference_id text,
  p_metadata jsonb default '{}'
) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object('awarded', false, 'xp', 0, 'reason', case
    when exists (
      select from public.xp_events
      where (user_id, event_type, reference_type, reference_id)
        = (auth.uid(), p_event_type, p_reference_type, p_reference_id)
    ) then 'already_awarded'
    else 'not_earned'
  end)
$$;

-- The titles of a group: suggestions, the queue, the current title, and how far each member is with it.

create table public.group_items (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references public.groups (id) on delete cascade,
  tmdb_id integer not null,
  media_type text not null check (media_type in ('tv', 'movie')),
  title text,
  poster_path text,
  added_by uuid references private.profiles (id) on delete set null,
  status text not null default 'suggested'
    check (status in ('suggested', 'candidate', 'currently_watching', 'completed')),
  watch_cycle_started_at timestamptz,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now() check (updated_at between '0001-01-01' and '9999-12-31'),
  unique (group_id, tmdb_id, media_type),
  constraint group_items_size check (greatest(char_length(title), char_length(poster_path)) <= 2000)
);
create unique index group_items_currently_watching on public.group_items (group_id)
  where status = 'currently_watching';
create index on public.group_items (group_id, status);
create index on public.group_items (added_by);

alter table public.group_items enable row level security;
create policy "titles are read with the group" on public.group_items for select to authenticated
  using ((select true from public.groups where id = group_id));
create policy "active members suggest titles" on public.group_items for insert to authenticated
  with check (
    added_by = (select auth.uid())
    and status = 'suggested'
    and group_id in (select private.my_groups())
  );
create policy "members take back what they suggested" on public.group_items for delete to authenticated
  using (
    added_by = (select auth.uid())
    and status = 'suggested'
    and group_id in (select private.my_groups())
  );
-- A poll's creator may also move its winner up; that policy stands with the polls.
create policy "managers move titles" on public.group_items for update to authenticated
  using (group_id in (select private.my_managed_groups()))
  with check (group_id in (select private.my_managed_groups()) and status <> 'currently_watching');
-- The times are the server's.
revoke insert, update on public.group_items from authenticated;
grant insert (id, group_id, tmdb_id, media_type, title, poster_path, added_by, status), update (status, updated_at)
  on public.group_items to authenticated;

create function private.check_media_scope() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if exists (
    select from public.groups
    where id = new.group_id
      and media_scope <> 'both'
      and media_scope <> case new.media_type when 'movie' then 'movies' else 'tv' end
      and lower(btrim(coalesce(category, ''))) <> 'anime'
  ) then
    raise exception 'media_scope_mismatch';
  end if;
  return new;
end $$;

create trigger check_media_scope before insert on public.group_items
  for each row execute function private.check_media_scope();
create trigger limit_daily_rows after insert on public.group_items referencing new table as added
  for each statement execute function private.limit_daily_rows(300);

create function private.is_item_in_use(p_item_id uuid) returns boolean
language plpgsql set search_path = '' as $$
begin
  return exists (
    select from public.group_poll_options option
    join public.group_polls poll on poll.id = option.poll_id
    where option.group_item_id = p_item_id and poll.status = 'active'
  ) or exists (
    select from public.group_watch_nights where group_item_id = p_item_id and status <> 'completed'
  );
end $$;

-- A pick that a poll or a watch night uses stays: it would take the other members' votes and answers along.
-- The title is locked before this runs, so a new option or night either waits for the delete or is seen.
create function private.keep_item_in_use() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if private.is_item_in_use(old.id) then
    raise exception 'This title is in an open poll or an unfinished watch night.';
  end if;
  return old;
end $$;

-- At depth 0 only: the title of a group that is deleted goes with it.
create trigger keep_item_in_use before delete on public.group_items
  for each row when (pg_trigger_depth() = 0) execute function private.keep_item_in_use();

-- Progress ----------------------------------------------------------------------------------------

create table public.group_item_progress (
  group_id uuid not null references public.groups (id) on delete cascade,
  group_item_id uuid references public.group_items (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete cascade,
  watched boolean not null default false,
  watched_at timestamptz check (watched_at between '0001-01-01' and '9999-12-31'),
  season_number integer,
  episode_number integer,
  updated_at timestamptz not null default now() check (updated_at between '0001-01-01' and '9999-12-31'),
  primary key (group_item_id, user_id)
);
create index on public.group_item_progress (group_id);
create index on public.group_item_progress (user_id);

alter table public.group_item_progress enable row level security;
create policy "progress is read with the group" on public.group_item_progress for select to authenticated
  using ((select true from public.groups where id = group_id));
create policy "active members note their progress" on public.group_item_progress for insert to authenticated
  with check (
    user_id = (select auth.uid())
    and group_id in (select private.my_groups())
    and (
      select true from public.group_items item
      where item.id = group_item_id and item.group_id = group_item_progress.group_id
    )
  );
create policy "active members change their progress" on public.group_item_progress for update to authenticated
  using (user_id = (select auth.uid()) and group_id in (select private.my_groups()))
  with check (
    user_id = (select auth.uid())
    and group_id in (select private.my_groups())
    and (
      select true from public.group_items item
      where item.id = group_item_id and item.group_id = group_item_progress.group_id
    )
  );
revoke delete on public.group_item_progress from authenticated;

-- A completed title that returns to Up Next starts afresh, in the same transaction: a second request could fail,
-- or delete what a member has watched since.
create function private.restart_queued_item() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.group_item_progress where group_item_id = new.id;
  new.watch_cycle_started_at := null;
  return new;
end $$;

create trigger restart_queued_item before update of status on public.group_items
  for each row when (old.status = 'completed' and new.status = 'candidate')
  execute function private.restart_queued_item();

-- A poll tells by the time of the move whether its winner was watched meanwhile, so a phone's clock must not set it.
create trigger stamp_move before update of status on public.group_items
  for each row execute function private.stamp_time('updated_at');

-- Starts a title afresh without moving it. The app doesn't call it: the trigger above does all that it needs.
create function public.together_clear_item_progress(p_group_id uuid, p_group_item_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.lock_group(p_group_id);
  perform from public.group_items
  where id = p_group_item_id and group_id = p_group_id
    and (private.is_group_manager(p_group_id) or id in (select private.my_poll_winners()));
  if not found then raise exception 'forbidden'; end if;
  -- A poll's creator may call this after moving its completed winner to Up Next. That move has already cleared
  -- the progress, and no other progress is the creator's to delete.
  if private.is_group_manager(p_group_id) then
    -- The item first, then its progress: the same lock order as in a move that clears it.
    update public.group_items set watch_cycle_started_at = null where id = p_group_item_id;
    delete from public.group_item_progress where group_item_id = p_group_item_id;
  end if;
end $$;

-- Ticks in the library also tell the member's groups that are watching the title now: whichever screen, widget or
-- device they come from, and in one transaction with them. Friends see the last episode ticked or, after an untick, the
-- last one left; specials say nothing about how far somebody is. Most ticks concern no group, and planning anew would
-- take longer than finding that out.
create function private.share_ticks() returns trigger
language plpgsql security definer set search_path = '' set plan_cache_mode = force_generic_plan as $$
declare
  -- What is ticked within a group is not logged.
  ticks jsonb := coalesce(new.watch_log_changes -> 'unlogged', new.watch_log_changes);
  latest jsonb := ticks #> '{added,-1}';
  current_item public.group_items;
  reached integer[];
begin
  if latest is null and ticks #> '{removed,0}' is null then return new; end if;
  for current_item in
    select item.*
    from public.group_members member
    join public.groups on groups.id = member.group_id and groups.status <> 'deleted'
    join public.group_items item on item.group_id = groups.id and item.status = 'currently_watching'
    where member.user_id = new.user_id and member.status = 'active'
      and (item.tmdb_id, item.media_type) = (new.tmdb_id, new.media_type)
    order by groups.id
    for no key update of groups, item
  loop
    reached := (
      select array[parts[1], parts[2]]::integer[]
      from unnest(
        case new.status when 'rewatching' then new.rewatch_episodes else new.watched_episodes end
        -- Some rows only count their episodes.
        || concat('S', latest ->> 'season', 'E', latest ->> 'episode')
      ) with ordinality as ticked (key, place), regexp_match(key, '^S([1-9]\d{0,5})E(\d{1,6})$') as parts
      where parts is not null
      order by place desc limit 1
    );
    insert into public.group_item_progress as known (
      group_id, group_item_id, user_id, watched, watched_at, season_number, episode_number
    ) values (
      current_item.group_id, current_item.id, new.user_id, new.status is not distinct from 'completed',
      case new.status when 'completed' then now() end, reached[1], reached[2]
    )
    on conflict (group_item_id, user_id) do update set
      watched = excluded.watched, watched_at = excluded.watched_at, season_number = excluded.season_number,
      episode_number = excluded.episode_number, updated_at = excluded.updated_at
    where (known.watched, known.season_number, known.episode_number)
      is distinct from (excluded.watched, excluded.season_number, excluded.episode_number);
    if found then
      perform private.log_group_activity(
        current_item.group_id,
        case when latest is not null and (reached is not null or new.status = 'completed')
          then 'progress_watched' else 'progress_unwatched'
        end,
        current_item.id,
        jsonb_build_object('season_number', reached[1], 'episode_number', reached[2]),
        new.user_id
      );
    end if;
  end loop;
  return new;
end $$;

-- By its name, it runs before `log_ticks`, which empties the column.
create trigger inform_groups before update on public.watchlist
  for each row when (new.watch_log_changes is not null) execute function private.share_ticks();
create trigger inform_groups_of_first_ticks after insert on public.watchlist
  for each row when (new.watch_log_changes is not null) execute function private.share_ticks();

-- Watching ----------------------------------------------------------------------------------------

-- Locks the group and the item and returns the item, for a manager only.
create function private.managed_item(p_group_id uuid, p_item_id uuid) returns public.group_items
language plpgsql set search_path = '' as $$
declare
  item public.group_items;
begin
  perform private.lock_group(p_group_id);
  select * into item from public.group_items where id = p_item_id and group_id = p_group_id
  for no key update;
  if not found or not private.is_group_manager(p_group_id) then raise exception 'forbidden'; end if;
  return item;
end $$;

-- Makes an item the current title of its locked group; the previous one returns to Up Next.
create function private.begin_watching(p_item public.group_items) returns void
language sql set search_path = '' as $$
  update public.group_items set status = 'candidate', updated_at = now()
  where group_id = p_item.group_id and status = 'currently_watching' and id <> p_item.id;
  update public.group_items
  set status = 'currently_watching', updated_at = now(),
      watch_cycle_started_at = coalesce(watch_cycle_started_at, now())
  where id = p_item.id;
$$;

create function public.together_begin_currently_watching(p_group_id uuid, p_group_item_id uuid)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  item public.group_items := private.managed_item(p_group_id, p_group_item_id);
begin
  -- A page left open may still offer a title that the group has finished.
  if item.status not in ('suggested', 'candidate') then return; end if;
  perform private.begin_watching(item);
  perform private.log_group_activity(
    p_group_id, 'now_watching', item.id, jsonb_build_object('title', item.title)
  );
end $$;

-- For the current title alone, or any member could suggest a title to read what the others have said of it. What they
-- kept out of the feed is included only if it is newer than the title's start and its author's joining.
create function public.together_list_item_feedback(p_group_id uuid, p_group_item_id uuid) returns jsonb
language plpgsql stable security definer set search_path = '' as $$
begin
  if not private.is_group_member(p_group_id) then raise exception 'forbidden'; end if;
  return (
    select coalesce(
      jsonb_agg(
        jsonb_build_object(
          'activity_id', activity.id, 'user_id', profile.id, 'username', profile.username,
          'display_name', profile.display_name, 'avatar_url', profile.avatar_url,
          'rating', activity.rating, 'emotions', activity.emotions, 'comment', activity.comment,
          'contains_spoilers', coalesce(activity.contains_spoilers, false),
          'season_number', activity.season_number, 'episode_number', activity.episode_number
        )
        order by activity.updated_at desc, activity.id
      ),
      '[]'
    )
    from public.group_items item
    join public.group_members member on member.group_id = item.group_id and member.status = 'active'
    -- Looked up member by member ("offset 0" keeps it so): a popular title has far more feedback
    -- than a group has members.
    cross join lateral (
      select * from public.episode_activity
      where user_id = member.user_id and tmdb_id = item.tmdb_id and media_type = item.media_type
        and (rating is not null or cardinality(emotions) > 0 or btrim(comment) <> '')
        and (share_to_feed or updated_at >= item.watch_cycle_started_at and updated_at >= member.joined_at)
      offset 0
    ) activity
    join private.profiles profile on profile.id = member.user_id
    where item.id = p_group_item_id and item.group_id = p_group_id and item.status = 'currently_watching'
  );
end $$;

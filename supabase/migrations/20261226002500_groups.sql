-- Watch groups: the group, its members, who may do what, and the log.
--
-- The policies use three terms. An active member is one whose row is active; app admins count as
-- such in official groups. A manager is an active member of role owner or admin. A group may be read
-- while it is not deleted, when it is public or the caller is an active member. The policies of all other
-- tables look up the group, so that its policy decides.
--
-- Every function that writes to a group locks the group's row before it checks anything. Requests
-- about one group therefore run one after another, and the single lock order rules out deadlocks. The lock is
-- "for no key update", which leaves the group's key free: every new row that refers to the group locks that key, and
-- two requests that have each added one would wait for each other.

create table public.groups (
  id uuid primary key default gen_random_uuid(),
  name text not null check (char_length(name) between 1 and 30),
  description text check (char_length(description) <= 200),
  status text not null default 'active' check (status in ('active', 'deleted')),
  is_archived boolean not null default false,
  deleted_at timestamptz,
  member_count integer not null default 0,
  media_scope text not null default 'both' check (media_scope in ('movies', 'tv', 'both')),
  category text,
  purpose text default 'both' check (purpose in ('watch_together', 'discover_vote', 'both')),
  member_limit integer default 50,
  ownership_type text not null default 'user' check (ownership_type in ('user', 'vondrel')),
  visibility text not null default 'private' check (visibility in ('public', 'private')),
  discoverable boolean not null default false,
  join_approval_required boolean not null default false,
  spoiler_protection_enabled boolean default true,
  who_can_create_polls text not null default 'owner_only'
    check (who_can_create_polls in ('owner_only', 'all_members')),
  owner_id uuid references private.profiles (id) on delete set null,
  avatar_url text,
  backdrop_path text,
  last_activity_at timestamptz default now(),
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now() check (updated_at between '0001-01-01' and '9999-12-31'),
  constraint groups_size check (
    greatest(char_length(avatar_url), char_length(backdrop_path), char_length(category)) <= 2000
  )
);
create index on public.groups (ownership_type, member_count desc)
  where visibility = 'public' and discoverable and status = 'active';
create index on public.groups (owner_id);
create index groups_name_search_idx on public.groups using gin (name extensions.gin_trgm_ops)
with (fastupdate = off) where visibility = 'public' and discoverable and status = 'active';
alter table public.groups enable row level security;

create table public.group_members (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references public.groups (id) on delete cascade,
  user_id uuid not null references private.profiles (id) on delete cascade,
  role text not null default 'member',
  status text not null default 'active' check (status in ('active', 'pending', 'banned')),
  joined_at timestamptz not null default now(),
  last_active_at timestamptz,
  unique (group_id, user_id)
);
create index on public.group_members (user_id, status);
create index on public.group_members (group_id, joined_at);
alter table public.group_members enable row level security;

-- Rights ------------------------------------------------------------------------------------------

-- Lists in place of tests row by row: a rule fetches them once per statement. They read past the row
-- rules, as the rule of group_members would otherwise call itself. A deleted group has neither members nor
-- managers, so every write to it is denied.
create function private.my_groups() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select group_id from public.group_members member
  join public.groups on groups.id = group_id and groups.status <> 'deleted'
  where user_id = auth.uid() and member.status = 'active'
  union
  select id from public.groups
  where ownership_type = 'vondrel' and status <> 'deleted' and (select private.is_admin())
$$;

create function private.my_managed_groups() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select group_id from public.group_members member
  join public.groups on groups.id = group_id and groups.status <> 'deleted'
  where user_id = auth.uid() and member.status = 'active' and role in ('owner', 'admin')
  union
  select id from public.groups
  where ownership_type = 'vondrel' and status <> 'deleted' and (select private.is_admin())
$$;

grant execute on function private.my_groups, private.my_managed_groups to authenticated;

create policy "members read public groups and their own" on public.groups for select to authenticated
  using (
    status <> 'deleted' and (visibility = 'public' or id in (select private.my_groups()))
  );
create policy "managers change their groups" on public.groups for update to authenticated
  using (id in (select private.my_managed_groups()));
revoke all on public.groups from authenticated;
grant select, update (
  name, description, avatar_url, backdrop_path, category, purpose, member_limit, join_approval_required,
  spoiler_protection_enabled, media_scope, who_can_create_polls, updated_at
) on public.groups to authenticated;

create policy "members are read with their group" on public.group_members for select to authenticated
  using (user_id = (select auth.uid()) or (select true from public.groups where id = group_id));
revoke all on public.group_members from authenticated;
grant select on public.group_members to authenticated;

create function private.is_group_member(p_group_id uuid) returns boolean
language sql stable set search_path = '' as $$
  select coalesce(p_group_id in (select private.my_groups()), false)
$$;

create function private.is_group_manager(p_group_id uuid) returns boolean
language sql stable set search_path = '' as $$
  select coalesce(p_group_id in (select private.my_managed_groups()), false)
$$;

create function private.is_group_owner(p_group_id uuid) returns boolean
language sql stable set search_path = '' as $$
  select exists (
    select from public.group_members
    where group_id = p_group_id and user_id = auth.uid() and status = 'active' and role = 'owner'
  )
$$;

-- Locks a group and returns it; all fields are null when it is missing or deleted.
create function private.lock_group(p_group_id uuid) returns public.groups
language sql set search_path = '' as $$
  select * from public.groups where id = p_group_id and status <> 'deleted' for no key update
$$;

-- The lock comes first: of two members who join at once, the second counts the first.
create function private.count_group_members() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  changed uuid := coalesce(new.group_id, old.group_id);
begin
  perform from public.groups where id = changed for no key update;
  update public.groups
  set member_count = (
    select count(*) from public.group_members where group_id = changed and status = 'active'
  )
  where id = changed;
  return null;
end $$;

create trigger count_group_members after insert or delete or update of status on public.group_members
  for each row execute function private.count_group_members();

-- The log -----------------------------------------------------------------------------------------

create table public.group_activity (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references public.groups (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete set null,
  activity_type text not null check (
    activity_type in (
      'group_created', 'member_joined', 'member_left', 'member_removed', 'join_requested',
      'item_added', 'item_feedback', 'progress_watched', 'progress_unwatched', 'now_watching',
      'poll_created', 'poll_option_added', 'poll_voted', 'poll_won', 'poll_tied', 'poll_closed',
      'poll_expired', 'poll_extended',
      'watch_night_created', 'watch_night_started', 'watch_night_completed', 'watch_night_rsvp'
    )
  ),
  entity_id uuid,
  metadata jsonb not null default '{}'
    check (jsonb_typeof(metadata) = 'object') check (private.is_flat_object(metadata)),
  created_at timestamptz not null default clock_timestamp()
);
create index on public.group_activity (group_id, created_at desc);
create index on public.group_activity (user_id);

alter table public.group_activity enable row level security;
create policy "the log is read with the group" on public.group_activity for select to authenticated
  using ((select true from public.groups where id = group_id));
revoke all on public.group_activity from authenticated;
grant select on public.group_activity to authenticated;

-- Pages of the log are cut by time, so no two entries of a group may share one.
create function private.order_group_activity() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.groups where id = new.group_id for no key update;
  new.created_at := greatest(
    new.created_at,
    (select max(created_at) + interval '1 microsecond' from public.group_activity where group_id = new.group_id)
  );
  return new;
end $$;

create trigger order_group_activity before insert on public.group_activity
  for each row execute function private.order_group_activity();
create trigger limit_daily_rows after insert on public.group_activity referencing new table as added
  for each statement execute function private.limit_daily_rows(2000);

create function private.note_group_activity() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.groups
  set last_activity_at = new.created_at,
      discoverable = discoverable or (visibility = 'public' and new.activity_type <> 'group_created')
  where id = new.group_id;
  update public.group_members set last_active_at = new.created_at
  where group_id = new.group_id and user_id = new.user_id;
  return null;
end $$;

create trigger note_group_activity after insert on public.group_activity
  for each row execute function private.note_group_activity();

create function private.notify_group_activity() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  subject text := coalesce(new.metadata ->> 'title', new.metadata ->> 'item_title', 'a title');
  message text := case new.activity_type
    when 'poll_created' then
      'A new poll is open: ' || (select question from public.group_polls where id = new.entity_id)
    when 'poll_won' then format('The group picked %s.', subject)
    when 'now_watching' then format('Now watching %s.', subject)
    when 'watch_night_created' then format('A watch night has been scheduled for %s.', subject)
    when 'watch_night_started' then format('The watch night for %s has started.', subject)
    else format('The watch night for %s is over.', subject)
  end;
begin
  perform private.notify(
    member.user_id, 'together', groups.name, left(message, 200), 'together_group',
    jsonb_build_object('group_id', groups.id),
    -- Any member can log a poll again, which must not notify again.
    p_dedupe_key => case when new.activity_type = 'poll_created' then 'poll:' || new.entity_id end
  )
  from public.groups
  join public.group_members member on member.group_id = groups.id and member.status = 'active'
  where groups.id = new.group_id and member.user_id is distinct from new.user_id;
  return null;
end $$;

create trigger notify_group_activity after insert on public.group_activity
  for each row when (
    new.activity_type in (
      'poll_created', 'poll_won', 'now_watching',
      'watch_night_created', 'watch_night_started', 'watch_night_completed'
    )
    and not private.is_import_write()
  )
  execute function private.notify_group_activity();

create function private.log_group_activity(
  p_group_id uuid,
  p_type text,
  p_entity_id uuid default null,
  p_metadata jsonb default '{}',
  p_user_id uuid default auth.uid()
) returns void
language plpgsql set search_path = '' as $$
begin
  insert into public.group_activity (group_id, user_id, activity_type, entity_id, metadata)
  values (p_group_id, p_user_id, p_type, p_entity_id, p_metadata);
exception when raise_exception then
  -- Beyond the day's entries, the action is done without one.
end $$;

-- For entries that the app writes. Database functions log their own actions.
create function public.together_touch_group_activity(
  p_group_id uuid,
  p_activity_type text,
  p_entity_id uuid,
  p_metadata jsonb default '{}'
) returns void
language plpgsql security definer set search_path = '' as $$
begin
  if (
    p_group_id in (select private.my_groups())
    and case
      when p_activity_type in ('item_added', 'item_feedback', 'progress_watched', 'progress_unwatched')
      then exists (select from public.group_items where id = p_entity_id and group_id = p_group_id)
      when p_activity_type = 'poll_created'
      then exists (select from public.group_polls where id = p_entity_id and group_id = p_group_id)
    end
  ) is not true then
    raise exception 'forbidden';
  end if;
  insert into public.group_activity (group_id, user_id, activity_type, entity_id, metadata)
  values (p_group_id, auth.uid(), p_activity_type, p_entity_id, p_metadata);
end $$;

-- Search ------------------------------------------------------------------------------------------

-- Public groups with the text in their name. Under the row rules of the table, PostgreSQL would read
-- the names of all groups.
create function public.search_public_groups(p_query text, p_limit integer default 5) returns setof public.groups
language plpgsql stable security definer set search_path = '' set plan_cache_mode = force_custom_plan as $$
begin
  return query
  select * from public.groups
  where visibility = 'public' and discoverable and status = 'active' and deleted_at is null
    and name ~* private.search_regex(p_query)
  limit private.page_size(p_limit);
end $$;

-- Watch groups: members, titles, polls, watch nights and the log.
--
-- The policies use three terms. An active member is one whose row is active; app admins count as
-- such in official groups. A manager is an active member of role owner or admin. A group may be read
-- while it is not deleted, when it is public or the caller is an active member. The policies of all other
-- tables look up the group, so that its policy decides.

create table public.groups (
  id uuid primary key default gen_random_uuid(),
  name text not null check (char_length(name) between 2 and 30),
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
  updated_at timestamptz not null default now()
);
alter table public.groups enable row level security;
create index on public.groups (ownership_type, member_count desc)
  where visibility = 'public' and discoverable and status = 'active';
create index on public.groups (owner_id);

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
alter table public.group_members enable row level security;
create index on public.group_members (user_id, status);
create index on public.group_members (group_id, joined_at);

-- The caller's groups -----------------------------------------------------------------------------

/* Lists in place of tests row by row: a rule fetches them once per statement. They read past the row
   rules, as the rule of group_members would otherwise call itself. */
create function private.my_groups() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select group_id from public.group_members where user_id = auth.uid() and status = 'active'
  union
  select id from public.groups where ownership_type = 'vondrel' and private.is_admin()
$$;

create function private.my_managed_groups() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select group_id from public.group_members
  where user_id = auth.uid() and status = 'active' and role in ('owner', 'admin')
  union
  select id from public.groups where ownership_type = 'vondrel' and private.is_admin()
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
  using (user_id = (select auth.uid()) or exists (select from public.groups where id = group_id));

/* The lock comes first: of two members who join at once, the second counts the first. */
create function private.count_group_members() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  changed uuid := coalesce(new.group_id, old.group_id);
begin
  perform from public.groups where id = changed for update;
  update public.groups
  set member_count = (
    select count(*) from public.group_members where group_id = changed and status = 'active'
  )
  where id = changed;
  return null;
end $$;

create trigger count_group_members after insert or delete or update of status on public.group_members
  for each row execute function private.count_group_members();

/* Codes are handed out and taken by server functions only. */
create table public.group_invites (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references public.groups (id) on delete cascade,
  invite_code text not null unique check (invite_code ~ '^[a-z0-9]{8}$'),
  created_by uuid not null references private.profiles (id) on delete cascade,
  max_uses integer,
  use_count integer not null default 0,
  expires_at timestamptz,
  created_at timestamptz not null default now()
);
alter table public.group_invites enable row level security;
create index on public.group_invites (group_id, created_by);

-- Titles ------------------------------------------------------------------------------------------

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
  updated_at timestamptz not null default now(),
  unique (group_id, tmdb_id, media_type)
);
alter table public.group_items enable row level security;
create unique index group_items_currently_watching on public.group_items (group_id)
  where status = 'currently_watching';
create index on public.group_items (group_id, status);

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

create table public.group_item_progress (
  group_id uuid not null references public.groups (id) on delete cascade,
  group_item_id uuid references public.group_items (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete cascade,
  watched boolean not null default false,
  watched_at timestamptz,
  season_number integer,
  episode_number integer,
  updated_at timestamptz not null default now(),
  primary key (group_item_id, user_id)
);
alter table public.group_item_progress enable row level security;
create policy "progress is read with the group" on public.group_item_progress for select to authenticated
  using (exists (select from public.groups where id = group_id));
create policy "active members note their progress" on public.group_item_progress for insert to authenticated
  with check (
    user_id = (select auth.uid())
    and group_id in (select private.my_groups())
    and exists (
      select from public.group_items item
      where item.id = group_item_id and item.group_id = group_item_progress.group_id
    )
  );
create policy "active members change their progress" on public.group_item_progress for update to authenticated
  using (user_id = (select auth.uid()) and group_id in (select private.my_groups()))
  with check (
    user_id = (select auth.uid())
    and group_id in (select private.my_groups())
    and exists (
      select from public.group_items item
      where item.id = group_item_id and item.group_id = group_item_progress.group_id
    )
  );
revoke delete on public.group_item_progress from authenticated;

-- Polls -------------------------------------------------------------------------------------------

create table public.group_polls (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references public.groups (id) on delete cascade,
  question text not null check (char_length(question) between 1 and 60),
  poll_type text not null default 'single',
  created_by uuid references private.profiles (id) on delete set null,
  ends_at timestamptz,
  status text not null default 'active' check (status in ('active', 'closed')),
  closed_at timestamptz,
  allow_member_options boolean default true,
  voter_scope text not null default 'all',
  winner_option_id uuid,
  created_at timestamptz not null default now()
);
alter table public.group_polls enable row level security;
create policy "polls are read with the group" on public.group_polls for select to authenticated
  using (exists (select from public.groups where id = group_id));
create unique index group_polls_active on public.group_polls (group_id) where status = 'active';
create index on public.group_polls (created_by);

create table public.group_poll_options (
  id uuid primary key default gen_random_uuid(),
  poll_id uuid not null references public.group_polls (id) on delete cascade,
  group_item_id uuid not null references public.group_items (id) on delete cascade,
  vote_count integer not null default 0,
  created_at timestamptz not null default clock_timestamp(),
  unique (poll_id, group_item_id)
);
alter table public.group_poll_options enable row level security;
create policy "options are read with the poll" on public.group_poll_options for select to authenticated
  using (exists (select from public.group_polls where id = poll_id));
create index on public.group_poll_options (group_item_id);

alter table public.group_polls add foreign key (winner_option_id)
  references public.group_poll_options (id) on delete set null;

/* Options are shown by their time, and several made at once may find the clock standing still. */
create function private.order_poll_option() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  new.created_at := greatest(
    new.created_at,
    (select max(created_at) + interval '1 microsecond' from public.group_poll_options where poll_id = new.poll_id)
  );
  return new;
end $$;

create trigger order_poll_option before insert on public.group_poll_options
  for each row execute function private.order_poll_option();

create table public.group_poll_votes (
  poll_id uuid references public.group_polls (id) on delete cascade,
  option_id uuid not null references public.group_poll_options (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  primary key (poll_id, user_id)
);
alter table public.group_poll_votes enable row level security;
create policy "votes are read with the poll" on public.group_poll_votes for select to authenticated
  using (exists (select from public.group_polls where id = poll_id));
create index on public.group_poll_votes (option_id);

/* A closed poll keeps its counts: one may hold a casting vote, and voters may have left since. */
create function private.count_poll_votes() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.group_poll_options where id in (old.option_id, new.option_id) order by id for update;
  update public.group_poll_options option
  set vote_count = (select count(*) from public.group_poll_votes vote where vote.option_id = option.id)
  where option.id in (old.option_id, new.option_id)
    and exists (select from public.group_polls where id = option.poll_id and status = 'active');
  return null;
end $$;

create trigger count_poll_votes after insert or update or delete on public.group_poll_votes
  for each row execute function private.count_poll_votes();

-- The policies of group_items are defined here because one of them reads the polls.

create policy "titles are read with the group" on public.group_items for select to authenticated
  using (exists (select from public.groups where id = group_id));
create policy "active members suggest titles" on public.group_items for insert to authenticated
  with check (
    added_by = (select auth.uid())
    and status = 'suggested'
    and group_id in (select private.my_groups())
  );
create policy "members take back what they suggested" on public.group_items for delete to authenticated
  using (added_by = (select auth.uid()) and status = 'suggested');
create policy "managers move titles" on public.group_items for update to authenticated
  using (group_id in (select private.my_managed_groups()))
  with check (group_id in (select private.my_managed_groups()) and status <> 'currently_watching');
create policy "whoever made a poll moves its winner up" on public.group_items for update to authenticated
  using (
    id in (
      select option.group_item_id
      from public.group_polls poll
      join public.group_poll_options option on option.id = poll.winner_option_id
      where poll.created_by = (select auth.uid()) and poll.status <> 'active'
    )
  )
  with check (status = 'candidate');
revoke update on public.group_items from authenticated;
grant update (status, updated_at) on public.group_items to authenticated;

-- Watch nights ------------------------------------------------------------------------------------

create table public.group_watch_nights (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references public.groups (id) on delete cascade,
  group_item_id uuid not null references public.group_items (id) on delete cascade,
  scheduled_at timestamptz not null,
  title text,
  status text not null default 'scheduled' check (status in ('scheduled', 'live', 'completed')),
  started_at timestamptz,
  created_by uuid references private.profiles (id) on delete set null,
  created_at timestamptz not null default now(),
  updated_at timestamptz not null default now()
);
alter table public.group_watch_nights enable row level security;
create policy "nights are read with the group" on public.group_watch_nights for select to authenticated
  using (exists (select from public.groups where id = group_id));
create unique index group_watch_nights_active on public.group_watch_nights (group_id)
  where status in ('scheduled', 'live');
create index on public.group_watch_nights (group_item_id);

create table public.group_watch_night_rsvps (
  watch_night_id uuid references public.group_watch_nights (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete cascade,
  status text not null check (status in ('in', 'maybe', 'out')),
  created_at timestamptz not null default now(),
  primary key (watch_night_id, user_id)
);
alter table public.group_watch_night_rsvps enable row level security;
create policy "answers are read with the night" on public.group_watch_night_rsvps for select to authenticated
  using (exists (select from public.group_watch_nights where id = watch_night_id));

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
  metadata jsonb not null default '{}' check (jsonb_typeof(metadata) = 'object'),
  created_at timestamptz not null default clock_timestamp()
);
alter table public.group_activity enable row level security;
create policy "the log is read with the group" on public.group_activity for select to authenticated
  using (exists (select from public.groups where id = group_id));
create index on public.group_activity (group_id, created_at desc);

/* Pages of the log are cut by time, so no two entries of a group may share one. */
create function private.order_group_activity() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.groups where id = new.group_id for update;
  new.created_at := greatest(
    new.created_at,
    (select max(created_at) + interval '1 microsecond' from public.group_activity where group_id = new.group_id)
  );
  return new;
end $$;

create trigger order_group_activity before insert on public.group_activity
  for each row execute function private.order_group_activity();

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

-- Written by server functions only.
revoke all on public.group_members, public.group_invites, public.group_polls, public.group_poll_options,
  public.group_poll_votes, public.group_watch_nights, public.group_watch_night_rsvps, public.group_activity
  from authenticated;
grant select on public.group_members, public.group_polls, public.group_poll_options, public.group_poll_votes,
  public.group_watch_nights, public.group_watch_night_rsvps, public.group_activity to authenticated;

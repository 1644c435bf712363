-- A group's watch nights, and who comes.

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
  updated_at timestamptz not null default now(),
  constraint group_watch_nights_limits check (char_length(title) <= 2000 and scheduled_at <= '9999-12-31')
);
create unique index group_watch_nights_active on public.group_watch_nights (group_id)
  where status in ('scheduled', 'live');
create index on public.group_watch_nights (group_id);
create index on public.group_watch_nights (group_item_id);
create index on public.group_watch_nights (created_by);

alter table public.group_watch_nights enable row level security;
create policy "nights are read with the group" on public.group_watch_nights for select to authenticated
  using ((select true from public.groups where id = group_id));
revoke all on public.group_watch_nights from authenticated;
grant select on public.group_watch_nights to authenticated;

create table public.group_watch_night_rsvps (
  watch_night_id uuid references public.group_watch_nights (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete cascade,
  status text not null check (status in ('in', 'maybe', 'out')),
  created_at timestamptz not null default now(),
  primary key (watch_night_id, user_id)
);
create index on public.group_watch_night_rsvps (user_id);

alter table public.group_watch_night_rsvps enable row level security;
create policy "answers are read with the night" on public.group_watch_night_rsvps for select to authenticated
  using ((select true from public.group_watch_nights where id = watch_night_id));
revoke all on public.group_watch_night_rsvps from authenticated;
grant select on public.group_watch_night_rsvps to authenticated;

-- Who has left the group no longer comes.
create function private.delete_open_rsvps() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.group_watch_night_rsvps answer using public.group_watch_nights night
  where night.id = answer.watch_night_id and night.group_id = old.group_id
    and night.status <> 'completed' and answer.user_id = old.user_id;
  return null;
end $$;

create trigger delete_open_rsvps after delete on public.group_members
  for each row execute function private.delete_open_rsvps();

create function public.together_create_watch_night(
  p_group_id uuid,
  p_group_item_id uuid,
  p_scheduled_at timestamptz,
  p_title text default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  item public.group_items := private.managed_item(p_group_id, p_group_item_id);
  night public.group_watch_nights;
begin
  if (p_scheduled_at > now() and isfinite(p_scheduled_at)) is not true then
    raise exception 'invalid_schedule';
  end if;
  perform from public.group_watch_nights where group_id = p_group_id and status <> 'completed';
  if found then raise exception 'watch_night_already_active'; end if;

  insert into public.group_watch_nights (group_id, group_item_id, scheduled_at, title, created_by)
  values (p_group_id, item.id, p_scheduled_at, coalesce(nullif(btrim(p_title), ''), item.title), auth.uid())
  returning * into night;
  perform private.log_group_activity(
    p_group_id, 'watch_night_created', night.id, jsonb_build_object('item_title', night.title)
  );
end $$;

-- Locks the night's group, then reads the night.
create function private.lock_watch_night(p_watch_night_id uuid) returns public.group_watch_nights
language plpgsql set search_path = '' as $$
declare
  night public.group_watch_nights;
begin
  perform private.lock_group(group_id) from public.group_watch_nights where id = p_watch_night_id;
  select * into night from public.group_watch_nights where id = p_watch_night_id;
  if not found then raise exception 'watch_night_not_found'; end if;
  return night;
end $$;

create function public.together_set_watch_night_rsvp(p_watch_night_id uuid, p_status text) returns void
language plpgsql security definer set search_path = '' as $$
declare
  night public.group_watch_nights := private.lock_watch_night(p_watch_night_id);
begin
  if not private.is_group_member(night.group_id) then raise exception 'forbidden'; end if;
  if (p_status in ('in', 'maybe', 'out')) is not true then raise exception 'invalid_rsvp'; end if;
  if night.status = 'completed' then raise exception 'watch_night_not_found'; end if;

  insert into public.group_watch_night_rsvps as stored (watch_night_id, user_id, status)
  values (night.id, auth.uid(), p_status)
  on conflict (watch_night_id, user_id) do update set status = p_status where stored.status <> p_status;
  if found then
    perform private.log_group_activity(
      night.group_id, 'watch_night_rsvp', night.id, jsonb_build_object('status', p_status)
    );
  end if;
end $$;

create function public.together_start_watch_night(p_watch_night_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  night public.group_watch_nights := private.lock_watch_night(p_watch_night_id);
  item public.group_items := private.managed_item(night.group_id, night.group_item_id);
begin
  if night.status <> 'scheduled' then raise exception 'watch_night_not_scheduled'; end if;
  update public.group_watch_nights set status = 'live', started_at = now(), updated_at = now()
  where id = night.id;
  perform private.begin_watching(item);
  perform private.log_group_activity(
    night.group_id, 'watch_night_started', night.id, jsonb_build_object('item_title', night.title)
  );
end $$;

create function public.together_complete_watch_night(p_watch_night_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  night public.group_watch_nights := private.lock_watch_night(p_watch_night_id);
  item public.group_items := private.managed_item(night.group_id, night.group_item_id);
begin
  if night.status <> 'live' then raise exception 'watch_night_not_found'; end if;
  update public.group_watch_nights set status = 'completed', updated_at = now() where id = night.id;
  update public.group_items set status = 'completed', updated_at = now() where id = item.id;
  perform private.log_group_activity(
    night.group_id, 'watch_night_completed', night.id, jsonb_build_object('item_title', night.title)
  );
end $$;

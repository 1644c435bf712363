-- The inbox with its settings, and the devices that receive pushes.

create table public.notifications (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  type text not null,
  title text,
  body text,
  media_type text check (media_type in ('tv', 'movie')),
  tmdb_id integer,
  poster_path text,
  target_screen text,
  link text,
  payload jsonb not null default '{}' check (jsonb_typeof(payload) = 'object'),
  is_read boolean not null default false,
  read_at timestamptz,
  created_at timestamptz not null default clock_timestamp(),
  -- deduplication key: a second row with the same key is dropped
  dedupe_key text,
  -- the other member whose request made it; null for the team's, as nobody is told who the admins are
  caused_by uuid,
  unique (user_id, dedupe_key)
);
create index on public.notifications (user_id, created_at desc);
create index on public.notifications (user_id) where not is_read;
create index on public.notifications (user_id, caused_by, created_at) where caused_by is not null;

alter table public.notifications enable row level security;
create policy "members read their own inbox" on public.notifications to authenticated
  using (user_id = (select auth.uid()));
revoke all on public.notifications from authenticated;
grant select, update (is_read, read_at) on public.notifications to authenticated;

create table public.notification_settings (
  user_id uuid primary key references private.profiles (id) on delete cascade,
  notifications_enabled boolean not null default true,
  quiet_hours_enabled boolean not null default false,
  quiet_hours_from time not null default '23:00',
  quiet_hours_to time not null default '07:00',
  badge_enabled boolean not null default true
);

alter table public.notification_settings enable row level security;
create policy "members keep their own notification settings" on public.notification_settings to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke delete on public.notification_settings from authenticated;

create table public.notification_type_settings (
  user_id uuid not null references private.profiles (id) on delete cascade,
  type text not null,
  in_app_enabled boolean not null default true,
  push_enabled boolean not null default true,
  primary key (user_id, type),
  constraint notification_type_settings_size check (char_length(type) <= 200)
);

alter table public.notification_type_settings enable row level security;
create policy "members keep their own type settings" on public.notification_type_settings to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke delete on public.notification_type_settings from authenticated;

create trigger limit_daily_rows after insert on public.notification_type_settings referencing new table as added
  for each statement execute function private.limit_daily_rows(300);

-- Creates a notification, unless the member has switched the type off, or the same other member has caused 40 of
-- that type within a day. Announcements and replies from the team are always delivered.
create function private.notify(
  p_user_id uuid,
  p_type text,
  p_title text,
  p_body text default null,
  p_target_screen text default null,
  p_payload jsonb default '{}',
  p_media_type text default null,
  p_tmdb_id integer default null,
  p_poster_path text default null,
  p_link text default null,
  p_dedupe_key text default null
) returns void
language plpgsql security definer set search_path = '' as $$
declare
  is_from_team boolean := p_type in ('admin_broadcast', 'feedback_reply');
  sender uuid := case when not is_from_team then nullif(auth.uid(), p_user_id) end;
begin
  if not is_from_team and (
    exists (select from public.notification_settings where user_id = p_user_id and not notifications_enabled)
    or exists (
      select from public.notification_type_settings
      where user_id = p_user_id and type = p_type and not in_app_enabled
    )
    or exists (
      select from public.notifications
      where user_id = p_user_id and caused_by = sender and type = p_type
        and created_at > now() - interval '1 day'
      offset 39
    )
  ) then
    return;
  end if;

  insert into public.notifications (
    user_id, type, title, body, target_screen, payload, media_type, tmdb_id, poster_path, link, dedupe_key,
    caused_by, created_at
  ) values (
    p_user_id, p_type, p_title, p_body, p_target_screen, p_payload, p_media_type, p_tmdb_id, p_poster_path,
    p_link, p_dedupe_key, sender,
    -- The inbox pages by this time, so two rows must never share it, however coarse the clock is.
    greatest(
      clock_timestamp(),
      (select max(created_at) from public.notifications where user_id = p_user_id) + interval '1 microsecond'
    )
  )
  on conflict (user_id, dedupe_key) do nothing;
end $$;

create table public.push_tokens (
  token text primary key,
  user_id uuid not null references private.profiles (id) on delete cascade,
  platform text not null default 'android',
  device_timezone text,
  is_active boolean not null default true,
  constraint push_tokens_size check (
    greatest(char_length(token), char_length(platform), char_length(device_timezone)) <= 2000
  )
);
create index on public.push_tokens (user_id);

alter table public.push_tokens enable row level security;
create policy "members keep their own devices" on public.push_tokens to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

-- Takes a token from the device's previous user, whose row the new user's policy cannot reach.
create function private.take_over_push_token() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.push_tokens where token = new.token and user_id <> new.user_id;
  return new;
end $$;

create trigger take_over_push_token before insert on public.push_tokens
  for each row execute function private.take_over_push_token();
create trigger limit_daily_rows after insert on public.push_tokens referencing new table as added
  for each statement execute function private.limit_daily_rows(300);

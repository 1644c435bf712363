-- Members: the profile behind every account, what others see of it, and avatars.

create table private.profiles (
  id uuid primary key references auth.users (id) on delete cascade,
  username text,
  display_name text check (char_length(display_name) <= 20),
  avatar_url text,
  bio text check (char_length(bio) <= 120),
  backdrop_path text,
  show_watch_time boolean not null default true,
  show_followers boolean not null default true,
  show_following boolean not null default true,
  backdrop_title text,
  social_links jsonb not null default '[]',
  date_of_birth date,
  date_of_birth_updated_at timestamptz,
  discoverable boolean not null default true,
  share_watching_now boolean not null default true,
  show_anime_category boolean not null default true,
  show_kdrama_category boolean not null default true,
  show_together_tab boolean not null default true,
  show_mood_card boolean not null default true,
  unlock_all_episodes boolean not null default false,
  quick_feedback_prompt_enabled boolean not null default true,
  episode_feedback_prompt_enabled boolean not null default true,
  onboarding_completed_at timestamptz,
  onboarding_preferences jsonb,
  taste_dealbreakers text[] not null default '{}',
  taste_identity jsonb,
  last_seen_trailers_at timestamptz,
  is_admin boolean not null default false,
  performance_diagnostics_enabled boolean not null default false,
  created_at timestamptz not null default now(),
  constraint profiles_size check (
    greatest(
      char_length(username), char_length(avatar_url), char_length(backdrop_path), char_length(backdrop_title)
    ) <= 2000
    and char_length(concat(social_links, onboarding_preferences, taste_dealbreakers)) <= 200000
  )
);
create unique index profiles_username_key on private.profiles (lower(username));
create index on private.profiles (created_at desc, id);
create index profiles_name_search_idx on private.profiles
using gin (username extensions.gin_trgm_ops, display_name extensions.gin_trgm_ops)
with (fastupdate = off);
alter table private.profiles enable row level security;

create trigger cap_date_of_birth_updated_at before update on private.profiles for each row
  when (new.date_of_birth_updated_at > now() + interval '1 day')
  execute function private.stamp_time('date_of_birth_updated_at');
create trigger cap_last_seen_trailers_at before update on private.profiles for each row
  when (new.last_seen_trailers_at > now() + interval '1 day')
  execute function private.stamp_time('last_seen_trailers_at');

-- Policies call it as (select private.is_admin()), so that it runs once per statement.
create function private.is_admin() returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from private.profiles where id = auth.uid() and is_admin)
$$;
grant execute on function private.is_admin to authenticated, service_role;

-- What notices, posts and lists of people show of a member.
create function private.member_face(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object('id', id, 'username', username, 'display_name', display_name, 'avatar_url', avatar_url)
  from private.profiles where id = p_user_id
$$;

-- One row per account -----------------------------------------------------------------------------

create function private.create_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.profiles (id) values (new.id);
  return null;
end $$;

create trigger create_profile after insert on auth.users
  for each row execute function private.create_profile();

-- Accounts can be older than these tables.
insert into private.profiles (id) select id from auth.users;

create function private.clear_empty_username() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.username := nullif(new.username, '');
  return new;
end $$;

create trigger clear_empty_username before insert or update of username on private.profiles
  for each row execute function private.clear_empty_username();

-- The app's own rule. Without it, look-alike letters get round the unique index.
create function private.check_username() returns trigger
language plpgsql set search_path = '' as $$
begin
  if new.username !~ '^[a-z0-9_]{3,20}$' then
    raise exception 'A username has 3 to 20 lowercase letters, numbers and underscores.'
      using errcode = 'check_violation';
  end if;
  -- The profile page takes this name for a missing one.
  if new.username = 'user' then
    raise exception 'That username is taken.' using errcode = 'check_violation';
  end if;
  return new;
end $$;

create trigger check_username before update of username on private.profiles
  for each row when (new.username <> '' and new.username is distinct from old.username)
  execute function private.check_username();

-- The view in the API -----------------------------------------------------------------------------

-- Policies cannot hide columns, so members read this view: other people's private columns are null.
-- Server functions and the service key see everything.
create view public.profiles as
select
  profile.id,
  profile.username,
  profile.display_name,
  profile.avatar_url,
  profile.bio,
  profile.backdrop_path,
  profile.show_watch_time,
  profile.show_followers,
  profile.show_following,
  case when viewer.sees_all then profile.backdrop_title end as backdrop_title,
  case when viewer.sees_all then profile.social_links end as social_links,
  case when viewer.sees_all then profile.date_of_birth end as date_of_birth,
  case when viewer.sees_all then profile.date_of_birth_updated_at end as date_of_birth_updated_at,
  case when viewer.sees_all then profile.discoverable end as discoverable,
  case when viewer.sees_all then profile.share_watching_now end as share_watching_now,
  case when viewer.sees_all then profile.show_anime_category end as show_anime_category,
  case when viewer.sees_all then profile.show_kdrama_category end as show_kdrama_category,
  case when viewer.sees_all then profile.show_together_tab end as show_together_tab,
  case when viewer.sees_all then profile.show_mood_card end as show_mood_card,
  case when viewer.sees_all then profile.unlock_all_episodes end as unlock_all_episodes,
  case when viewer.sees_all then profile.quick_feedback_prompt_enabled end as quick_feedback_prompt_enabled,
  case when viewer.sees_all then profile.episode_feedback_prompt_enabled end as episode_feedback_prompt_enabled,
  case when viewer.sees_all then profile.onboarding_completed_at end as onboarding_completed_at,
  case when viewer.sees_all then profile.onboarding_preferences end as onboarding_preferences,
  case when viewer.sees_all then profile.taste_dealbreakers end as taste_dealbreakers,
  case when viewer.sees_all then profile.taste_identity end as taste_identity,
  case when viewer.sees_all then profile.last_seen_trailers_at end as last_seen_trailers_at,
  case when viewer.sees_all then profile.is_admin end as is_admin,
  case when viewer.sees_all then profile.performance_diagnostics_enabled end as performance_diagnostics_enabled,
  case when viewer.sees_all then profile.created_at end as created_at
from private.profiles profile
cross join lateral (
  select profile.id = (select auth.uid()) or current_user not in ('anon', 'authenticated') as sees_all
) viewer;

-- A member can update only their own row; any other counts as not found. Only changed columns are
-- written, so that concurrent updates do not overwrite each other.
create function private.update_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  changes text;
begin
  if old.id is distinct from auth.uid() and current_setting('role') in ('anon', 'authenticated') then
    return null;
  end if;
  select string_agg(format('%1$I = ($1).%1$I', key), ', ') into changes
  from jsonb_each(to_jsonb(new))
  where value is distinct from to_jsonb(old) -> key;
  if changes is not null then
    execute format('update private.profiles set %s where id = $2', changes) using new, old.id;
  end if;
  select * into new from public.profiles where id = old.id;
  return new;
end $$;

create trigger update_profile instead of update on public.profiles
  for each row execute function private.update_profile();

revoke all on public.profiles from anon, authenticated, service_role;
grant select, update on public.profiles to service_role;
grant select on public.profiles to authenticated;
grant update (
  username, display_name, avatar_url, bio, backdrop_path, show_watch_time, show_followers, show_following,
  backdrop_title, social_links, date_of_birth, date_of_birth_updated_at, discoverable, share_watching_now,
  show_anime_category, show_kdrama_category, show_together_tab, show_mood_card, unlock_all_episodes,
  quick_feedback_prompt_enabled, episode_feedback_prompt_enabled, onboarding_completed_at,
  onboarding_preferences, taste_dealbreakers, last_seen_trailers_at
) on public.profiles to authenticated;

-- Daily budgets -----------------------------------------------------------------------------------

-- How many rows a member has added today to each table that has a limit.
create table private.daily_rows (
  user_id uuid references private.profiles (id) on delete cascade,
  table_name text,
  day date not null,
  added integer not null,
  primary key (user_id, table_name)
);
alter table private.daily_rows enable row level security;

-- Refuses what goes beyond the trigger's argument, a number far above any honest use. Operators and admins have
-- no limit. Functions that add a post or an entry of a group's log beside something else catch the exception and do
-- without it.
create function private.limit_daily_rows() returns trigger
language plpgsql security definer set search_path = '' set timezone = 'UTC' as $$
declare
  new_rows integer := (select count(*) from added);
  total integer;
begin
  if auth.uid() is null or new_rows = 0 or private.is_admin() then
    return null;
  end if;
  insert into private.daily_rows as today values (auth.uid(), tg_table_name, current_date, new_rows)
  on conflict (user_id, table_name) do update set
    day = excluded.day,
    added = excluded.added + case when today.day = excluded.day then today.added else 0 end
  returning added into total;
  if total > tg_argv[0]::integer then
    raise exception 'You have reached the limit for today. Please try again tomorrow.';
  end if;
  return null;
end $$;

-- Avatars -----------------------------------------------------------------------------------------

-- Readable by everyone through their public URL; a member writes only to their own folder.
insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types)
values ('avatars', 'avatars', true, 8 * 1024 * 1024, '{image/png,image/jpeg}');

create policy "members read their own avatars" on storage.objects for select to authenticated
  using (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text);
create policy "members upload their own avatars" on storage.objects for insert to authenticated
  with check (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text);
create policy "members replace their own avatars" on storage.objects for update to authenticated
  using (bucket_id = 'avatars' and (storage.foldername(name))[1] = (select auth.uid())::text);

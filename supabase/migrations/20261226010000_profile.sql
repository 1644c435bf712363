-- Members: the profile behind every account, and the checks that policies and triggers of all areas use.
--
-- From here on, new relations and functions of the schema public are denied to anonymous
-- callers; members get all privileges, subject to row level security, whatever the project's defaults
-- are. Privileges that members must not have are revoked next to the table.
-- The schema private is not exposed through the API.

alter default privileges revoke execute on functions from public;
alter default privileges in schema public revoke all on tables from anon;
alter default privileges in schema public revoke all on sequences from anon;
alter default privileges in schema public revoke execute on functions from anon;
alter default privileges in schema public grant all on tables to authenticated, service_role;
alter default privileges in schema public grant execute on functions to authenticated, service_role;

create schema private;
grant usage on schema private to authenticated, service_role;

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
  created_at timestamptz not null default now()
);
alter table private.profiles enable row level security;
create unique index profiles_username_key on private.profiles (lower(username));

-- Checks -----------------------------------------------------------------------------------------

-- Policies call it as (select private.is_admin()), so that it runs once per statement.
create function private.is_admin() returns boolean
language sql stable security definer set search_path = '' as $$
  select exists (select from private.profiles where id = auth.uid() and is_admin)
$$;

-- Imports and other bulk writes earn no XP and create no posts or notifications.
create function private.is_import_write() returns boolean
language sql stable set search_path = '' as $$
  select coalesce(nullif(current_setting('request.headers', true), '')::json ->> 'x-import' = '1', false)
      or coalesce(current_setting('app.quiet', true) = 'on', false)
$$;

grant execute on function private.is_admin(), private.is_import_write() to authenticated, service_role;

-- One row per account ----------------------------------------------------------------------------

create function private.create_profile() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.profiles (id) values (new.id);
  return null;
end $$;

create trigger create_profile after insert on auth.users
  for each row execute function private.create_profile();

insert into private.profiles (id) select id from auth.users;

create function private.clear_empty_username() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.username := nullif(new.username, '');
  return new;
end $$;

create trigger clear_empty_username before insert or update of username on private.profiles
  for each row execute function private.clear_empty_username();

-- The view in the API ----------------------------------------------------------------------------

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

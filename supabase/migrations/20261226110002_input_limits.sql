-- Limits on what a member can store by calling the API directly. The app never comes near them.

-- Dates ------------------------------------------------------------------------------------------

-- A future date would keep a row on top of its list. Past dates stay, for imports; these also send
-- null for a missing date, which least() ignores.
create function private.cap_created_at() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.created_at := least(new.created_at, now());
  return new;
end $$;

drop trigger date_comment on public.comments;
drop function private.date_comment();

create trigger cap_created_at before insert or update of created_at on public.comments
  for each row execute function private.cap_created_at();
create trigger cap_created_at before insert or update of created_at on public.reviews
  for each row execute function private.cap_created_at();

-- Sizes ------------------------------------------------------------------------------------------

-- "not valid" leaves stored rows unchecked, so that an oversized one cannot fail the migration.
alter table public.comments add constraint comments_size check (char_length(body) <= 100000) not valid;
alter table public.reviews add constraint reviews_size check (
  char_length(body) <= 100000 and char_length(title) <= 2000 and char_length(poster_path) <= 2000
) not valid;
alter table public.page_views add constraint page_views_size check (
  char_length(visitor_key) <= 200 and char_length(session_key) <= 200
) not valid;
alter table public.content_views add constraint content_views_size check (
  char_length(entity_id) <= 200 and char_length(title) <= 2000 and char_length(poster_path) <= 2000
) not valid;
alter table private.profiles add constraint profiles_size check (char_length(avatar_url) <= 2000) not valid;

update storage.buckets set file_size_limit = 8 * 1024 * 1024 where id = 'avatars';

-- Usernames --------------------------------------------------------------------------------------

-- The app's own rule. Without it, look-alike letters get round the unique index. It is a trigger so
-- that a member with an older name outside the rule can still change the rest of the profile.
create function private.check_username() returns trigger
language plpgsql set search_path = '' as $$
begin
  if new.username !~ '^[a-z0-9_]{3,20}$' then
    raise exception 'A username has 3 to 20 lowercase letters, numbers and underscores.'
      using errcode = 'check_violation';
  end if;
  return new;
end $$;

create trigger check_username before update of username on private.profiles
  for each row when (new.username <> '' and new.username is distinct from old.username)
  execute function private.check_username();

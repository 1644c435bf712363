-- Whom and what members follow: each other, and people, studios and networks of films and series.

create table public.follows (
  id uuid primary key default gen_random_uuid(),
  follower_id uuid not null references private.profiles (id) on delete cascade,
  following_id uuid not null references private.profiles (id) on delete cascade,
  created_at timestamptz not null default now() check (created_at between '0001-01-01' and '9999-12-31'),
  unique (follower_id, following_id),
  check (following_id <> follower_id)
);
create index on public.follows (following_id, created_at desc);
create index on public.follows (follower_id, created_at desc);

alter table public.follows enable row level security;
create policy "members read follows that both sides show" on public.follows for select to authenticated
  using (
    follower_id = (select auth.uid())
    or following_id = (select auth.uid())
    or (
      (select true from public.profiles where id = follower_id and show_following)
      and (select true from public.profiles where id = following_id and show_followers)
    )
  );
create policy "members follow" on public.follows for insert to authenticated
  with check (follower_id = (select auth.uid()));
create policy "members stop following" on public.follows for delete to authenticated
  using (follower_id = (select auth.uid()));
revoke update on public.follows from authenticated;

create trigger cap_created_at before insert or update of created_at on public.follows
  for each row execute function private.cap_created_at();
create trigger limit_daily_rows after insert on public.follows referencing new table as added
  for each statement execute function private.limit_daily_rows(300);

create function private.is_followed(p_user_id uuid) returns boolean
language sql stable set search_path = '' as $$
  select exists (select from public.follows where follower_id = auth.uid() and following_id = p_user_id)
$$;

-- A name for the start of an English notice. A Persian one, or one with a direction mark, would turn the whole notice
-- around, so it is isolated.
create function private.face_name(p_face jsonb) returns text
language sql immutable set search_path = '' as $$
  select case when name ~ '[\u0590-\u08ff\u200f\u202a-\u202e]' then U&'\200E\2068' || name || U&'\2069' else name end
  from (select coalesce(nullif(p_face ->> 'display_name', ''), p_face ->> 'username', 'Someone') as name) face
$$;

create function private.notify_new_follower() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  face jsonb := private.member_face(new.follower_id) - 'id';
begin
  perform private.notify(
    new.following_id, 'new_follower', private.face_name(face) || ' started following you',
    '@' || (face ->> 'username'), 'public_profile', face || jsonb_build_object('follower_id', new.follower_id),
    p_dedupe_key => 'new_follower:' || new.follower_id
  );
  return null;
end $$;

create trigger notify_new_follower after insert on public.follows
  for each row when (not private.is_import_write()) execute function private.notify_new_follower();

-- A new account has no name yet. Once it has one, the notices about its earlier follows show it and open its profile.
create function private.name_new_follower() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  face jsonb := private.member_face(new.id) - 'id';
begin
  update public.notifications set
    title = private.face_name(face) || ' started following you',
    body = '@' || new.username,
    payload = payload || face
  where dedupe_key = 'new_follower:' || new.id and body is null
    and user_id in (select following_id from public.follows where follower_id = new.id);
  return null;
end $$;

create trigger name_new_follower after update of username on private.profiles
  for each row when (old.username is null and new.username is not null) execute function private.name_new_follower();

-- People, studios and networks --------------------------------------------------------------------

-- Followed, marked as a favourite, or both.
create table public.followed_entities (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  entity_type text not null check (entity_type in ('person', 'studio', 'network')),
  tmdb_id integer not null,
  name text not null default '',
  image_path text,
  role text check (role in ('actor', 'director')),
  is_following boolean not null default false,
  is_favorite boolean not null default false,
  followed_at timestamptz,
  favorited_at timestamptz,
  unique (user_id, entity_type, tmdb_id),
  constraint followed_entities_size check (greatest(char_length(name), char_length(image_path)) <= 2000)
);
create index on public.followed_entities (entity_type, tmdb_id) where is_following;

alter table public.followed_entities enable row level security;
create policy "members keep their own followed entities" on public.followed_entities to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

create trigger limit_daily_rows after insert on public.followed_entities referencing new table as added
  for each statement execute function private.limit_daily_rows(2000);

-- The people, studios and networks that a member follows or marked as a favourite.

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
  unique (user_id, entity_type, tmdb_id)
);
create index on public.followed_entities (entity_type, tmdb_id) where is_following;

alter table public.followed_entities enable row level security;
create policy "members keep their own followed entities" on public.followed_entities to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));

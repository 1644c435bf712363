-- Weekly goals.

create table public.goal_state (
  user_id uuid primary key references private.profiles (id) on delete cascade,
  active_goal jsonb,
  history jsonb not null default '[]',
  settings jsonb not null default '{}',
  -- The version of the state: a device writes only over the one that it has seen.
  updated_at timestamptz not null default now(),
  constraint goal_state_size check (char_length(concat(active_goal, history, settings)) <= 2000000)
);

alter table public.goal_state enable row level security;
create policy "members keep their own goals" on public.goal_state to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke delete on public.goal_state from authenticated;

create table public.goal_title_refs (
  user_id uuid not null references private.profiles (id) on delete cascade,
  tmdb_id integer not null check (tmdb_id > 0),
  media_type text not null check (media_type in ('tv', 'movie')),
  primary key (user_id, tmdb_id, media_type)
);
create index on public.goal_title_refs (tmdb_id, media_type);

alter table public.goal_title_refs enable row level security;
create policy "members keep the titles of their own goals" on public.goal_title_refs to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke update on public.goal_title_refs from authenticated;

-- Each change of a goal adds all its titles again.
create trigger limit_daily_rows after insert on public.goal_title_refs referencing new table as added
  for each statement execute function private.limit_daily_rows(100000);

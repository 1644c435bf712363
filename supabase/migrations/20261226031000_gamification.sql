-- Badges, points and levels.

create table public.user_badges (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  badge_id text not null,
  source text not null default 'organic' check (source in ('organic', 'import')),
  earned_at timestamptz not null default now(),
  unique (user_id, badge_id)
);

alter table public.user_badges enable row level security;
create policy "members keep their own badges" on public.user_badges to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke all on public.user_badges from authenticated;
grant select, insert (user_id, badge_id, source) on public.user_badges to authenticated;

create table public.level_config (
  level integer primary key check (level > 0),
  required_xp integer not null,
  title text not null,
  is_active boolean not null default true
);

alter table public.level_config enable row level security;
create policy "members read the levels" on public.level_config for select to authenticated using (true);
revoke insert, update, delete on public.level_config from authenticated;

insert into public.level_config (level, required_xp, title)
select level, 25 * (level - 1) * (level + 2), title
from unnest(array[
  'Newcomer', 'Passer-by', 'Regular', 'Front Row', 'Night Owl', 'Season Holder', 'Scene Scout', 'Reel Walker',
  'Story Keeper', 'Projectionist', 'Cliffhanger', 'Plot Finder', 'Credit Watcher', 'Curtain Raiser',
  'Reel Keeper', 'Headliner', 'Critic at Large', 'House Lights', 'Grand Premiere', 'Legend'
]) with ordinality as levels (title, level);

create table public.xp_rules (
  event_type text primary key,
  xp integer not null,
  -- most points of this type per UTC day
  daily_cap integer not null,
  is_active boolean not null default true
);

alter table public.xp_rules enable row level security;
create policy "members read the rules" on public.xp_rules for select to authenticated using (true);
revoke insert, update, delete on public.xp_rules from authenticated;

insert into public.xp_rules (event_type, xp, daily_cap) values
  ('movie_watched', 15, 100),
  ('movie_rated', 5, 25),
  ('movie_reviewed', 20, 60),
  ('episode_watched', 5, 100),
  ('episode_rated', 2, 20),
  ('season_completed', 25, 50),
  ('show_completed', 50, 100),
  ('show_rated', 5, 25),
  ('show_reviewed', 20, 60),
  ('comment_created', 2, 20);

create table public.xp_events (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  event_type text not null references public.xp_rules (event_type),
  xp integer not null check (xp > 0),
  reference_type text not null,
  -- identifies the title, not the row, so deleting and adding again earns no second award
  reference_id text not null,
  metadata jsonb not null default '{}',
  created_at timestamptz not null default clock_timestamp(),
  unique (user_id, event_type, reference_type, reference_id)
);
create index on public.xp_events (user_id, created_at desc, id);

alter table public.xp_events enable row level security;
create policy "members read their own awards" on public.xp_events for select to authenticated
  using (user_id = (select auth.uid()));
revoke insert, update, delete on public.xp_events from authenticated;
alter publication supabase_realtime add table public.xp_events;

-- Performance reports that members send.

create table public.performance_diagnostics (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  device_model text,
  android_version text,
  app_version text,
  refresh_rate numeric,
  startup_metrics jsonb not null default '{}',
  navigation_metrics jsonb not null default '{}',
  scroll_metrics jsonb not null default '{}',
  detail_metrics jsonb not null default '{}',
  search_metrics jsonb not null default '{}',
  memory_metrics jsonb not null default '{}',
  cpu_metrics jsonb not null default '{}',
  stability_metrics jsonb not null default '{}',
  score jsonb not null default '{}',
  report jsonb not null
);

alter table public.performance_diagnostics enable row level security;
create policy "authors and admins read reports" on public.performance_diagnostics for select to authenticated
  using (user_id = (select auth.uid()) or (select private.is_admin()));
create policy "members send reports" on public.performance_diagnostics for insert to authenticated
  with check (user_id = (select auth.uid()));
revoke update, delete on public.performance_diagnostics from authenticated;

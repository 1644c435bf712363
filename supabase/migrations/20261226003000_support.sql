-- What members send to the team: bug reports and suggestions with their conversation, and performance reports.

create table public.user_feedback (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null constraint user_feedback_user_id_fkey references private.profiles (id) on delete cascade,
  category text not null check (category in ('bug', 'suggestion')),
  body text not null check (btrim(body) <> '' and char_length(body) <= 4000),
  status text not null default 'open',
  created_at timestamptz not null default now(),
  last_reply_at timestamptz,
  user_unread boolean not null default false,
  admin_unread boolean not null default true
);
create index on public.user_feedback (user_id, created_at desc);
create index on public.user_feedback (created_at desc);

alter table public.user_feedback enable row level security;
create policy "authors and admins read feedback" on public.user_feedback for select to authenticated
  using (user_id = (select auth.uid()) or (select private.is_admin()));
create policy "members send feedback" on public.user_feedback for insert to authenticated
  with check (user_id = (select auth.uid()));
create policy "authors and admins mark feedback as read" on public.user_feedback for update to authenticated
  using (user_id = (select auth.uid()) or (select private.is_admin()));
revoke all on public.user_feedback from authenticated;
-- The device makes the id, so that a note sent again after a lost response is stored once.
grant select, insert (id, user_id, category, body), update (user_unread, admin_unread)
  on public.user_feedback to authenticated;

create trigger limit_daily_rows after insert on public.user_feedback referencing new table as added
  for each statement execute function private.limit_daily_rows(100);

-- Each side only clears its own flag; replies set them.
create function private.guard_unread_flags() returns trigger
language plpgsql set search_path = '' as $$
begin
  if (new.user_unread <> old.user_unread and (new.user_unread or old.user_id <> auth.uid()))
    or (new.admin_unread <> old.admin_unread and (new.admin_unread or not private.is_admin()))
  then
    raise exception 'Only the reader can mark a conversation as read.' using errcode = '42501';
  end if;
  return new;
end $$;

create trigger guard_unread_flags before update on public.user_feedback
  for each row when (current_user = 'authenticated') execute function private.guard_unread_flags();

create table public.user_feedback_replies (
  id uuid primary key default gen_random_uuid(),
  feedback_id uuid not null references public.user_feedback (id) on delete cascade,
  author_id uuid not null references private.profiles (id) on delete cascade,
  author_role text not null check (author_role in ('admin', 'user')),
  body text not null check (btrim(body) <> '' and char_length(body) <= 4000),
  created_at timestamptz not null default now()
);
create index on public.user_feedback_replies (feedback_id, created_at);
create index on public.user_feedback_replies (author_id);

alter table public.user_feedback_replies enable row level security;
create policy "readers of the feedback read its replies" on public.user_feedback_replies for select
  to authenticated using ((select true from public.user_feedback where id = feedback_id));
create policy "authors and admins reply" on public.user_feedback_replies for insert to authenticated
  with check (
    author_id = (select auth.uid())
    and case author_role
      when 'admin' then (select private.is_admin())
      else (select true from public.user_feedback where id = feedback_id and user_id = (select auth.uid()))
    end
  );
revoke update, delete on public.user_feedback_replies from authenticated;

-- So that replies keep their order.
create trigger cap_created_at before insert on public.user_feedback_replies
  for each row execute function private.cap_created_at();
create trigger limit_daily_rows after insert on public.user_feedback_replies referencing new table as added
  for each statement execute function private.limit_daily_rows(100);

create function private.record_feedback_reply() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  update public.user_feedback set
    last_reply_at = new.created_at,
    user_unread = user_unread or new.author_role = 'admin',
    admin_unread = admin_unread or new.author_role = 'user'
  where id = new.feedback_id;
  return null;
end $$;

create trigger record_feedback_reply after insert on public.user_feedback_replies
  for each row execute function private.record_feedback_reply();

-- Tells the author that the team has answered.
create function private.notify_feedback_reply() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform private.notify(
    user_id, 'feedback_reply', 'Vondrel replied to your feedback', left(new.body, 200), 'feedback',
    jsonb_build_object('feedback_id', id)
  )
  from public.user_feedback where id = new.feedback_id;
  return null;
end $$;

create trigger notify_feedback_reply after insert on public.user_feedback_replies
  for each row when (new.author_role = 'admin' and not private.is_import_write())
  execute function private.notify_feedback_reply();

-- Performance reports -----------------------------------------------------------------------------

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
  report jsonb not null,
  constraint performance_diagnostics_size check (
    char_length(concat(
      device_model, android_version, app_version, startup_metrics, navigation_metrics, scroll_metrics,
      detail_metrics, search_metrics, memory_metrics, cpu_metrics, stability_metrics, score, report
    )) <= 2000000
  )
);
create index on public.performance_diagnostics (user_id);

alter table public.performance_diagnostics enable row level security;
create policy "authors and admins read reports" on public.performance_diagnostics for select to authenticated
  using (user_id = (select auth.uid()) or (select private.is_admin()));
create policy "members with diagnostics on send reports" on public.performance_diagnostics
  for insert to authenticated with check (
    user_id = (select auth.uid())
    and (select performance_diagnostics_enabled from public.profiles where id = (select auth.uid()))
  );
revoke update, delete on public.performance_diagnostics from authenticated;

-- Admins switch a member's reports on and off.
create function public.admin_set_performance_diagnostics_by_email(p_email text, p_enabled boolean)
returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  member_name text;
begin
  if not private.is_admin() then
    raise exception 'Admin access required.' using errcode = 'insufficient_privilege';
  end if;
  update private.profiles set performance_diagnostics_enabled = coalesce(p_enabled, false)
  where id in (select id from auth.users where lower(email) = lower(trim(p_email)))
  returning username into member_name;
  if not found then
    raise exception 'No member has that email address.';
  end if;
  return jsonb_build_object('username', member_name);
end $$;

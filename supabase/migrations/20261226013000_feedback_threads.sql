-- Bug reports and suggestions, with the conversation between their author and the team.

create table public.user_feedback (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null constraint user_feedback_user_id_fkey references private.profiles (id) on delete cascade,
  category text not null check (category in ('bug', 'suggestion')),
  body text not null check (char_length(btrim(body)) between 1 and 4000),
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
grant select, insert (user_id, category, body), update (user_unread, admin_unread)
  on public.user_feedback to authenticated;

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
  body text not null check (char_length(btrim(body)) between 1 and 4000),
  created_at timestamptz not null default now()
);
create index on public.user_feedback_replies (feedback_id, created_at);

alter table public.user_feedback_replies enable row level security;
create policy "readers of the feedback read its replies" on public.user_feedback_replies for select
  to authenticated using (exists (select from public.user_feedback where id = feedback_id));
create policy "authors and admins reply" on public.user_feedback_replies for insert to authenticated
  with check (
    author_id = (select auth.uid())
    and case author_role
      when 'admin' then (select private.is_admin())
      else exists (select from public.user_feedback where id = feedback_id and user_id = (select auth.uid()))
    end
  );
revoke update, delete on public.user_feedback_replies from authenticated;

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

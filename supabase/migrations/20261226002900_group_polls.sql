-- Polls: voting, ending, extending and settling ties. No timer ends a poll; the first reader does.

create table public.group_polls (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references public.groups (id) on delete cascade,
  question text not null check (char_length(question) between 1 and 60),
  poll_type text not null default 'single',
  created_by uuid references private.profiles (id) on delete set null,
  ends_at timestamptz,
  -- tied: it has ended, but waits for somebody to settle it
  status text not null default 'active' check (status in ('active', 'tied', 'closed')),
  closed_at timestamptz,
  allow_member_options boolean default true,
  voter_scope text not null default 'all',
  winner_option_id uuid,
  created_at timestamptz not null default now(),
  constraint group_polls_limits check (
    greatest(char_length(poll_type), char_length(voter_scope)) <= 100 and ends_at <= '9999-12-31'
  )
);
create unique index group_polls_active on public.group_polls (group_id) where status = 'active';
create index on public.group_polls (group_id);
create index on public.group_polls (created_by);

alter table public.group_polls enable row level security;
create policy "polls are read with the group" on public.group_polls for select to authenticated
  using ((select true from public.groups where id = group_id));
revoke all on public.group_polls from authenticated;
grant select on public.group_polls to authenticated;

create trigger limit_daily_rows after insert on public.group_polls referencing new table as added
  for each statement execute function private.limit_daily_rows(100);

create table public.group_poll_options (
  id uuid primary key default gen_random_uuid(),
  poll_id uuid not null references public.group_polls (id) on delete cascade,
  group_item_id uuid not null references public.group_items (id) on delete cascade,
  vote_count integer not null default 0,
  created_at timestamptz not null default clock_timestamp(),
  unique (poll_id, group_item_id)
);
create index on public.group_poll_options (group_item_id);

alter table public.group_poll_options enable row level security;
create policy "options are read with the poll" on public.group_poll_options for select to authenticated
  using ((select true from public.group_polls where id = poll_id));
revoke all on public.group_poll_options from authenticated;
grant select on public.group_poll_options to authenticated;

alter table public.group_polls add foreign key (winner_option_id)
  references public.group_poll_options (id) on delete set null;
create index on public.group_polls (winner_option_id);

-- Options are shown by their time, and several made at once may find the clock standing still.
create function private.order_poll_option() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  -- Its member may be taking the title back at this moment.
  perform from public.group_items where id = new.group_item_id for key share;
  if not found then raise exception 'invalid_options'; end if;
  new.created_at := greatest(
    new.created_at,
    (select max(created_at) + interval '1 microsecond' from public.group_poll_options where poll_id = new.poll_id)
  );
  return new;
end $$;

create trigger order_poll_option before insert on public.group_poll_options
  for each row execute function private.order_poll_option();

create table public.group_poll_votes (
  poll_id uuid references public.group_polls (id) on delete cascade,
  option_id uuid not null references public.group_poll_options (id) on delete cascade,
  user_id uuid references private.profiles (id) on delete cascade,
  created_at timestamptz not null default now(),
  primary key (poll_id, user_id)
);
create index on public.group_poll_votes (option_id);
create index on public.group_poll_votes (user_id);

alter table public.group_poll_votes enable row level security;
create policy "votes are read with the poll" on public.group_poll_votes for select to authenticated
  using ((select true from public.group_polls where id = poll_id));
revoke all on public.group_poll_votes from authenticated;
grant select on public.group_poll_votes to authenticated;

-- A closed poll keeps its counts, as voters may have left since.
create function private.count_poll_votes() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  perform from public.group_poll_options where id in (old.option_id, new.option_id) order by id for no key update;
  update public.group_poll_options option
  set vote_count = (select count(*) from public.group_poll_votes vote where vote.option_id = option.id)
  where option.id in (old.option_id, new.option_id)
    and exists (select from public.group_polls where id = option.poll_id and status = 'active');
  return null;
end $$;

create trigger count_poll_votes after insert or update or delete on public.group_poll_votes
  for each row execute function private.count_poll_votes();

-- The items that won the caller's polls, in groups that the caller still belongs to.
create function private.my_poll_winners() returns setof uuid
language sql stable security definer set search_path = '' as $$
  select option.group_item_id
  from public.group_polls poll
  join public.group_poll_options option on option.id = poll.winner_option_id
  where poll.created_by = auth.uid() and poll.status <> 'active'
    and poll.group_id in (select private.my_groups())
$$;
grant execute on function private.my_poll_winners to authenticated;

create policy "whoever made a poll moves its winner up" on public.group_items for update to authenticated
  using (id in (select private.my_poll_winners()))
  with check (status = 'candidate');

-- Rules -------------------------------------------------------------------------------------------

-- Locks the poll's group, then reads the poll; all fields are null when there is none.
create function private.lock_poll(p_poll_id uuid) returns public.group_polls
language sql set search_path = '' as $$
  select private.lock_group(group_id) from public.group_polls where id = p_poll_id;
  select * from public.group_polls where id = p_poll_id;
$$;

create function private.require_open_poll(p_poll public.group_polls) returns void
language plpgsql set search_path = '' as $$
begin
  if p_poll.status is distinct from 'active' or p_poll.ends_at <= now() then
    raise exception 'poll_closed';
  end if;
end $$;

-- A manager, or the creator while still a member.
create function private.runs_poll(p_poll public.group_polls) returns boolean
language sql stable set search_path = '' as $$
  select private.is_group_manager(p_poll.group_id)
    or (private.is_group_member(p_poll.group_id) and p_poll.created_by is not distinct from auth.uid())
$$;

create function private.require_poll_right(p_group public.groups) returns void
language plpgsql set search_path = '' as $$
begin
  if (
    private.is_group_member(p_group.id) and (
      p_group.who_can_create_polls = 'all_members'
      or p_group.owner_id = auth.uid()
      or private.is_group_owner(p_group.id)
      or (p_group.ownership_type = 'vondrel' and private.is_group_manager(p_group.id))
    )
  ) is not true then
    raise exception 'poll_create_forbidden';
  end if;
end $$;

-- The id of the winner; before there is one, those of the options with the most votes, in display order.
create function private.poll_leaders(p_poll_id uuid) returns uuid[]
language sql stable set search_path = '' as $$
  select case
    when winner_option_id is not null then array[winner_option_id]
    else array(
      select id from public.group_poll_options
      where poll_id = p_poll_id and vote_count > 0
        and vote_count = (select max(vote_count) from public.group_poll_options where poll_id = p_poll_id)
      order by created_at
    )
  end
  from public.group_polls where id = p_poll_id
$$;

create function private.declare_poll_winner(p_option_id uuid, p_promote boolean, p_user_id uuid)
returns void
language plpgsql set search_path = '' as $$
declare
  winner public.group_poll_options;
  item public.group_items;
begin
  select * into winner from public.group_poll_options where id = p_option_id;
  select * into item from public.group_items where id = winner.group_item_id;
  update public.group_polls set winner_option_id = winner.id where id = winner.poll_id;
  -- The group has chosen, also where this was a tie-breaker or another poll.
  update public.group_polls set status = 'closed' where group_id = item.group_id and status = 'tied';
  -- What the group has finished since the poll began is not next: queueing it would clear the members' progress.
  if p_promote then
    update public.group_items set status = 'candidate', updated_at = now()
    where id = item.id and (
      status = 'suggested'
      or status = 'completed' and updated_at < (select created_at from public.group_polls where id = winner.poll_id)
    );
  end if;
  perform private.log_group_activity(
    item.group_id, 'poll_won', winner.poll_id, jsonb_build_object('title', item.title), p_user_id
  );
end $$;

-- Ends an active poll of a locked group. Without a user, its time has run out.
create function private.end_poll(p_poll public.group_polls, p_promote boolean, p_user_id uuid)
returns void
language plpgsql set search_path = '' as $$
declare
  leaders uuid[] := private.poll_leaders(p_poll.id);
begin
  update public.group_polls
  set status = case when cardinality(leaders) > 1 then 'tied' else 'closed' end, closed_at = now()
  where id = p_poll.id;
  if cardinality(leaders) = 1 then
    perform private.declare_poll_winner(leaders[1], p_promote, p_user_id);
  else
    perform private.log_group_activity(
      p_poll.group_id,
      case
        when cardinality(leaders) > 1 then 'poll_tied'
        when p_user_id is null then 'poll_expired'
        else 'poll_closed'
      end,
      p_poll.id,
      p_user_id => p_user_id
    );
  end if;
end $$;

-- Refuses while the locked group has an open poll; one whose time is over is ended.
create function private.require_no_active_poll(p_group_id uuid) returns void
language plpgsql set search_path = '' as $$
declare
  poll public.group_polls;
begin
  select * into poll from public.group_polls where group_id = p_group_id and status = 'active';
  if not found then return; end if;
  if (poll.ends_at <= now()) is not true then raise exception 'poll_already_active'; end if;
  perform private.end_poll(poll, true, null);
end $$;

-- Actions -----------------------------------------------------------------------------------------

create function public.together_create_poll(
  p_group_id uuid,
  p_question text,
  p_option_item_ids uuid[],
  p_ends_at timestamptz default null,
  p_poll_type text default 'single',
  p_allow_member_options boolean default true,
  p_voter_scope text default 'all'
) returns public.group_polls
language plpgsql security definer set search_path = '' as $$
declare
  item_ids uuid[] := array(
    select id from unnest(p_option_item_ids) with ordinality as given (id, place)
    group by id order by min(place)
  );
  poll public.group_polls;
begin
  perform private.require_poll_right(private.lock_group(p_group_id));
  if coalesce(char_length(btrim(p_question)), 0) not between 1 and 60 then
    raise exception 'invalid_question';
  end if;
  if cardinality(item_ids) < 2 then raise exception 'need_two_options'; end if;
  if cardinality(item_ids) <> (
    select count(*) from public.group_items where group_id = p_group_id and id = any (item_ids)
  ) then
    raise exception 'invalid_options';
  end if;
  perform private.require_no_active_poll(p_group_id);

  insert into public.group_polls (
    group_id, question, poll_type, created_by, ends_at, allow_member_options, voter_scope
  ) values (
    p_group_id, btrim(p_question), coalesce(p_poll_type, 'single'), auth.uid(), p_ends_at,
    p_allow_member_options, coalesce(p_voter_scope, 'all')
  )
  returning * into poll;
  insert into public.group_poll_options (poll_id, group_item_id) select poll.id, unnest(item_ids);
  perform private.log_group_activity(
    p_group_id, 'poll_created', poll.id, jsonb_build_object('question', poll.question)
  );
  return poll;
end $$;

create function public.together_add_poll_option(p_poll_id uuid, p_group_item_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  poll public.group_polls := private.lock_poll(p_poll_id);
  item public.group_items;
begin
  if not (
    private.runs_poll(poll)
    or (private.is_group_member(poll.group_id) and poll.allow_member_options is not false)
  ) then
    raise exception 'forbidden';
  end if;
  perform private.require_open_poll(poll);
  select * into item from public.group_items where id = p_group_item_id and group_id = poll.group_id;
  if not found then raise exception 'invalid_options'; end if;

  insert into public.group_poll_options (poll_id, group_item_id) values (poll.id, item.id)
  on conflict (poll_id, group_item_id) do nothing;
  if found then
    perform private.log_group_activity(
      poll.group_id, 'poll_option_added', poll.id, jsonb_build_object('title', item.title)
    );
  end if;
end $$;

create function public.together_cast_vote(p_poll_id uuid, p_option_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  poll public.group_polls := private.lock_poll(p_poll_id);
begin
  if not private.is_group_member(poll.group_id) then raise exception 'forbidden'; end if;
  perform private.require_open_poll(poll);
  perform from public.group_poll_options where id = p_option_id and poll_id = poll.id;
  if not found then raise exception 'invalid_options'; end if;

  update public.group_poll_votes set option_id = p_option_id
  where poll_id = poll.id and user_id = auth.uid();
  if not found then
    insert into public.group_poll_votes (poll_id, option_id, user_id)
    values (poll.id, p_option_id, auth.uid());
    perform private.log_group_activity(poll.group_id, 'poll_voted', poll.id);
  end if;
end $$;

create function public.together_clear_vote(p_poll_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
begin
  perform private.require_open_poll(private.lock_poll(p_poll_id));
  delete from public.group_poll_votes where poll_id = p_poll_id and user_id = auth.uid();
end $$;

create function public.together_close_poll(p_poll_id uuid, p_promote_winner boolean default true)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  poll public.group_polls := private.lock_poll(p_poll_id);
begin
  if not private.runs_poll(poll) then raise exception 'forbidden'; end if;
  if poll.status <> 'active' then raise exception 'poll_closed'; end if;
  perform private.end_poll(poll, p_promote_winner is not false, auth.uid());
end $$;

create function public.together_extend_poll(p_poll_id uuid, p_extra_hours integer default 48)
returns void
language plpgsql security definer set search_path = '' as $$
declare
  poll public.group_polls := private.lock_poll(p_poll_id);
begin
  if not private.runs_poll(poll) then raise exception 'forbidden'; end if;
  if poll.status = 'active' or cardinality(private.poll_leaders(poll.id)) > 0 then
    raise exception 'cannot_extend';
  end if;
  perform private.require_no_active_poll(poll.group_id);
  update public.group_polls
  set status = 'active', closed_at = null, winner_option_id = null,
      ends_at = now() + make_interval(hours => greatest(coalesce(p_extra_hours, 48), 1))
  where id = poll.id;
  perform private.log_group_activity(poll.group_id, 'poll_extended', poll.id);
end $$;

create function public.together_create_tiebreaker_poll(p_poll_id uuid, p_ends_in_hours integer default 24)
returns public.group_polls
language plpgsql security definer set search_path = '' as $$
declare
  tied public.group_polls := private.lock_poll(p_poll_id);
  leaders uuid[] := private.poll_leaders(p_poll_id);
begin
  perform private.require_poll_right(private.lock_group(tied.group_id));
  if tied.status = 'active' or cardinality(leaders) < 2 then raise exception 'not_a_tie'; end if;
  return public.together_create_poll(
    tied.group_id,
    tied.question,
    array(select group_item_id from public.group_poll_options where id = any (leaders) order by created_at),
    now() + make_interval(hours => greatest(coalesce(p_ends_in_hours, 24), 1)),
    p_allow_member_options => false
  );
end $$;

create function public.together_choose_poll_winner(p_poll_id uuid, p_option_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  poll public.group_polls := private.lock_poll(p_poll_id);
  leaders uuid[] := private.poll_leaders(p_poll_id);
begin
  if not private.runs_poll(poll) then raise exception 'forbidden'; end if;
  if poll.status = 'active' or cardinality(leaders) < 2 then raise exception 'not_a_tie'; end if;
  if (p_option_id = any (leaders)) is not true then raise exception 'invalid_options'; end if;
  perform private.declare_poll_winner(p_option_id, true, auth.uid());
end $$;

create function public.together_expire_poll_if_needed(p_poll_id uuid) returns public.group_polls
language plpgsql security definer set search_path = '' as $$
declare
  poll public.group_polls := private.lock_poll(p_poll_id);
begin
  perform from public.groups
  where id = poll.group_id and status <> 'deleted'
    and (visibility = 'public' or private.is_group_member(id));
  if not found then raise exception 'group_not_found'; end if;
  if poll.status = 'active' and poll.ends_at <= now() then
    perform private.end_poll(poll, true, null);
  end if;
  return private.lock_poll(p_poll_id);
end $$;

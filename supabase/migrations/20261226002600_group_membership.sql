-- Creating, joining and leaving groups, and invites.

-- Locks a group that the caller wants to enter, and refuses what holds for every way in.
create function private.lock_group_to_join(p_group_id uuid) returns public.groups
language plpgsql set search_path = '' as $$
declare
  locked public.groups := private.lock_group(p_group_id);
  standing text;
begin
  if locked.id is null then raise exception 'group_not_found'; end if;
  select status into standing from public.group_members
  where group_id = p_group_id and user_id = auth.uid();
  if standing = 'banned' then raise exception 'banned'; end if;
  if standing = 'active' then raise exception 'already_member'; end if;
  if locked.is_archived then raise exception 'group_archived'; end if;
  return locked;
end $$;

create function private.require_free_seat(p_group public.groups) returns void
language plpgsql set search_path = '' as $$
begin
  if p_group.member_count >= coalesce(nullif(p_group.member_limit, 0), 50) then
    raise exception 'group_full';
  end if;
end $$;

-- Makes a user an active member of a locked group, also out of a pending request.
create function private.admit_member(p_group public.groups, p_user_id uuid) returns void
language plpgsql set search_path = '' as $$
begin
  perform private.require_free_seat(p_group);
  insert into public.group_members (group_id, user_id) values (p_group.id, p_user_id)
  on conflict (group_id, user_id) do update set status = 'active', joined_at = now();
  perform private.log_group_activity(p_group.id, 'member_joined', p_user_id => p_user_id);
end $$;

create function public.together_create_group(
  p_name text,
  p_media_scope text default 'both',
  p_visibility text default 'private',
  p_description text default null
) returns public.groups
language plpgsql security definer set search_path = '' as $$
declare
  created public.groups;
begin
  -- The app asks for two characters, as its counter shows them: an emoji counts as two.
  if coalesce(char_length(btrim(p_name)), 0) not between 1 and 30 then
    raise exception 'A group name must be 1 to 30 characters long.';
  end if;
  if p_visibility = 'public' then
    -- There is no group to lock yet, so the owner's row serialises the check.
    perform from private.profiles where id = auth.uid() for no key update;
    if exists (
      select from public.groups
      where owner_id = auth.uid() and visibility = 'public' and status = 'active'
        and ownership_type <> 'vondrel'
    ) then
      raise exception 'public_group_limit';
    end if;
  end if;

  insert into public.groups (name, media_scope, visibility, description, owner_id)
  values (
    btrim(p_name), coalesce(p_media_scope, 'both'), coalesce(p_visibility, 'private'),
    nullif(btrim(p_description), ''), auth.uid()
  )
  returning * into created;
  insert into public.group_members (group_id, user_id, role) values (created.id, auth.uid(), 'owner');
  perform private.log_group_activity(created.id, 'group_created');
  -- Read again: the triggers have changed the count and the activity time.
  return private.lock_group(created.id);
end $$;

create function public.together_join_group(p_group_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  locked public.groups := private.lock_group_to_join(p_group_id);
begin
  if locked.visibility <> 'public' then raise exception 'private_requires_invite'; end if;
  if locked.join_approval_required then raise exception 'approval_required'; end if;
  perform private.admit_member(locked, auth.uid());
end $$;

create function public.together_request_join(p_group_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  locked public.groups := private.lock_group_to_join(p_group_id);
begin
  if locked.visibility <> 'public' then raise exception 'private_requires_invite'; end if;
  if not locked.join_approval_required then
    perform private.admit_member(locked, auth.uid());
    return;
  end if;
  insert into public.group_members (group_id, user_id, status) values (p_group_id, auth.uid(), 'pending')
  on conflict (group_id, user_id) do nothing;
  if found then
    perform private.require_free_seat(locked);
    perform private.log_group_activity(p_group_id, 'join_requested');
  end if;
end $$;

create function public.together_approve_member(p_group_id uuid, p_user_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  locked public.groups := private.lock_group(p_group_id);
  standing text;
begin
  if not private.is_group_manager(p_group_id) then raise exception 'forbidden'; end if;
  select status into standing from public.group_members where group_id = p_group_id and user_id = p_user_id;
  -- Another manager was quicker.
  if standing = 'active' then return; end if;
  if standing is distinct from 'pending' then raise exception 'member_not_found'; end if;
  perform private.admit_member(locked, p_user_id);
end $$;

-- Takes what a leaving member has suggested, and nobody else has voted for, out of the open poll: a title in a poll
-- can't be deleted. The poll keeps two to choose from.
create function private.withdraw_options(p_group_id uuid, p_user_id uuid) returns void
language plpgsql set search_path = '' as $$
begin
  delete from public.group_poll_options where id in (
    select id from (
      select option.id, item.added_by is not distinct from p_user_id and item.status = 'suggested' and not exists (
        select from public.group_poll_votes where option_id = option.id and user_id <> p_user_id
      ) as is_withdrawn
      from public.group_polls poll
      join public.group_poll_options option on option.poll_id = poll.id
      join public.group_items item on item.id = option.group_item_id
      where poll.group_id = p_group_id and poll.status = 'active'
      order by is_withdrawn, option.created_at offset 2
    ) beyond_two
    where is_withdrawn
  );
end $$;

create function public.together_leave_group(p_group_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  leaving public.group_members;
begin
  perform private.lock_group(p_group_id);
  -- A ban is not the member's to delete.
  delete from public.group_members
  where group_id = p_group_id and user_id = auth.uid() and status <> 'banned'
  returning * into leaving;
  if not found then raise exception 'member_not_found'; end if;
  if leaving.role = 'owner' then raise exception 'owner_cannot_leave'; end if;
  if leaving.status = 'active' then
    -- Nobody else can take back an open suggestion. What the others have voted for or watched stays.
    perform private.withdraw_options(p_group_id, auth.uid());
    delete from public.group_items item
    where group_id = p_group_id and added_by = auth.uid() and status = 'suggested'
      and not private.is_item_in_use(id)
      and not exists (
        select from public.group_item_progress where group_item_id = item.id and user_id <> auth.uid()
      )
      and not exists (
        select from public.group_poll_options option
        join public.group_poll_votes vote on vote.option_id = option.id
        where option.group_item_id = item.id and vote.user_id <> auth.uid()
      );
    perform private.log_group_activity(p_group_id, 'member_left');
  else
    -- Or asking and withdrawing in turn would fill the log.
    delete from public.group_activity
    where group_id = p_group_id and user_id = auth.uid() and activity_type = 'join_requested';
  end if;
end $$;

-- Removes a member, or declines a request. `p_status` is what the caller has seen: on a page left open, a request that
-- was approved since can still be declined, which must not remove the member.
create function public.together_remove_member(p_group_id uuid, p_user_id uuid, p_status text default null) returns void
language plpgsql security definer set search_path = '' as $$
declare
  locked public.groups := private.lock_group(p_group_id);
  removed public.group_members;
begin
  if locked.id is null or not (
    private.is_group_owner(p_group_id) or (locked.ownership_type = 'vondrel' and private.is_admin())
  ) then
    raise exception 'forbidden';
  end if;
  if p_user_id = auth.uid() then raise exception 'cannot_remove_self'; end if;
  perform from public.group_members where group_id = p_group_id and user_id = p_user_id and status <> p_status;
  if found then return; end if;
  delete from public.group_members
  where group_id = p_group_id and user_id = p_user_id and status <> 'banned'
  returning * into removed;
  if not found then raise exception 'member_not_found'; end if;
  if removed.role = 'owner' then raise exception 'cannot_remove_owner'; end if;
  perform private.withdraw_options(p_group_id, p_user_id);
  delete from public.group_items
  where group_id = p_group_id and added_by = p_user_id and status = 'suggested'
    and not private.is_item_in_use(id);
  if removed.status = 'active' then
    update public.group_invites set closed_to = closed_to || p_user_id
    where group_id = p_group_id and p_user_id <> all (closed_to);
    perform private.log_group_activity(
      p_group_id, 'member_removed',
      p_metadata => jsonb_build_object('removed_name', coalesce(nullif(display_name, ''), username))
    )
    from private.profiles where id = p_user_id;
  end if;
end $$;

create function public.together_delete_group(p_group_id uuid) returns void
language plpgsql security definer set search_path = '' as $$
declare
  locked public.groups := private.lock_group(p_group_id);
begin
  if locked.id is null then raise exception 'group_not_found'; end if;
  if locked.ownership_type = 'vondrel' then raise exception 'cannot_delete_official'; end if;
  if not private.is_group_owner(p_group_id) then raise exception 'forbidden'; end if;
  update public.groups set status = 'deleted', deleted_at = now() where id = p_group_id;
end $$;

-- Invites -----------------------------------------------------------------------------------------

-- Codes are handed out and taken by server functions only.
create table public.group_invites (
  id uuid primary key default gen_random_uuid(),
  group_id uuid not null references public.groups (id) on delete cascade,
  invite_code text not null unique check (invite_code ~ '^[a-z0-9]{8}$'),
  created_by uuid not null references private.profiles (id) on delete cascade,
  max_uses integer,
  use_count integer not null default 0,
  expires_at timestamptz,
  -- members removed after it was made: they need a newer code
  closed_to uuid[] not null default '{}',
  created_at timestamptz not null default now()
);
create index on public.group_invites (group_id, created_by);
create index on public.group_invites (created_by);
alter table public.group_invites enable row level security;
revoke all on public.group_invites from authenticated;

-- Eight letters and digits. The last 56 bits of a random UUID come from the cryptographic source.
create function private.new_invite_code() returns text
language plpgsql set search_path = '' as $$
declare
  bits bigint := ('x' || right(replace(gen_random_uuid()::text, '-', ''), 14))::bit(56)::bigint;
  code text := '';
begin
  for place in 1..8 loop
    code := code || substr('abcdefghijklmnopqrstuvwxyz0123456789', (bits % 36)::integer + 1, 1);
    bits := bits / 36;
  end loop;
  return code;
end $$;

create function public.together_create_invite(
  p_group_id uuid,
  p_max_uses integer default null,
  p_expires_at timestamptz default null
) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  locked public.groups := private.lock_group(p_group_id);
  code text;
begin
  if not (
    private.is_group_manager(p_group_id)
    or (private.is_group_member(p_group_id) and locked.visibility = 'public')
  ) then
    raise exception 'forbidden';
  end if;

  select invite_code into code from public.group_invites
  where group_id = p_group_id and created_by = auth.uid() and closed_to = '{}'
    and max_uses is not distinct from p_max_uses and expires_at is not distinct from p_expires_at
    and (max_uses is null or use_count < max_uses) and (expires_at is null or expires_at > now())
  limit 1;
  while code is null loop
    insert into public.group_invites (group_id, invite_code, created_by, max_uses, expires_at)
    values (p_group_id, private.new_invite_code(), auth.uid(), p_max_uses, p_expires_at)
    on conflict (invite_code) do nothing
    returning invite_code into code;
  end loop;
  return jsonb_build_object('invite_code', code);
end $$;

create function private.usable_invite(p_code text) returns public.group_invites
language plpgsql set search_path = '' as $$
declare
  invite public.group_invites;
begin
  select group_invites.* into invite from public.group_invites
  join public.groups on groups.id = group_id and groups.status <> 'deleted'
  where invite_code = lower(btrim(p_code));
  if not found or auth.uid() = any (invite.closed_to) then raise exception 'invalid_invite'; end if;
  if invite.expires_at <= now() then raise exception 'invite_expired'; end if;
  if invite.use_count >= invite.max_uses then raise exception 'invite_exhausted'; end if;
  return invite;
end $$;

create function public.together_preview_invite(p_code text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  invite public.group_invites := private.usable_invite(p_code);
begin
  return jsonb_build_object(
    'group', (
      select to_jsonb(shown) from (
        select id, name, avatar_url, description, purpose, join_approval_required, visibility
        from public.groups where id = invite.group_id
      ) shown
    ),
    'membership', (
      select jsonb_build_object('status', status) from public.group_members
      where group_id = invite.group_id and user_id = auth.uid() and status <> 'banned'
    ),
    'inviter', (
      select jsonb_build_object('display_name', display_name, 'username', username, 'avatar_url', avatar_url)
      from private.profiles where id = invite.created_by
    )
  );
end $$;

create function public.together_join_with_invite(p_code text) returns jsonb
language plpgsql security definer set search_path = '' as $$
declare
  locked public.groups := private.lock_group_to_join((private.usable_invite(p_code)).group_id);
  -- Read again under the lock: another request may have taken the last use meanwhile.
  invite public.group_invites := private.usable_invite(p_code);
begin
  if locked.visibility = 'public' and locked.join_approval_required then
    raise exception 'approval_required';
  end if;
  perform private.admit_member(locked, auth.uid());
  update public.group_invites set use_count = use_count + 1 where id = invite.id;
  return jsonb_build_object('group_id', locked.id);
end $$;

-- The insights read two weeks of everybody's watches. The feed's own call shares one answer for 10 minutes.

create table private.insights_snapshot (
  is_only boolean primary key default true check (is_only),
  built_at timestamptz not null default '-infinity',
  sections jsonb not null default '[]'
);
alter table private.insights_snapshot enable row level security;
insert into private.insights_snapshot default values;

create or replace function public.get_community_insights(p_min_count integer default 10) returns jsonb
language plpgsql volatile security definer set search_path = '' as $$
declare
  max_age constant interval := '10 minutes';
  snapshot private.insights_snapshot;
begin
  if p_min_count is distinct from 5 then
    return private.community_insights(p_min_count);
  end if;
  select * into snapshot from private.insights_snapshot;
  if snapshot.built_at < now() - max_age then
    -- The first caller builds it anew. The others wait here, and then find it.
    select * into snapshot from private.insights_snapshot for update;
    if snapshot.built_at < now() - max_age then
      update private.insights_snapshot set built_at = now(), sections = private.community_insights(5)
      returning * into snapshot;
    end if;
  end if;
  return snapshot.sections;
end $$;

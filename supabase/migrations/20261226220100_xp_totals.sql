-- Each member's total XP, kept by triggers, so that neither a tick nor the best members need the sum of all
-- awards. Every member has a row.
create table private.xp_totals (
  user_id uuid primary key references private.profiles (id) on delete cascade,
  total integer not null default 0
);
alter table private.xp_totals enable row level security;
create index on private.xp_totals (total desc, user_id);

create function private.start_xp_total() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  insert into private.xp_totals (user_id) values (new.id);
  return null;
end $$;

create trigger start_xp_total after insert on private.profiles
  for each row execute function private.start_xp_total();

create function private.change_xp_totals() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  if tg_op <> 'DELETE' then
    update private.xp_totals entry set total = total + gained
    from (select user_id, sum(xp) as gained from new_rows group by user_id) award
    where entry.user_id = award.user_id;
  end if;
  if tg_op <> 'INSERT' then
    update private.xp_totals entry set total = total - lost
    from (select user_id, sum(xp) as lost from old_rows group by user_id) award
    where entry.user_id = award.user_id;
  end if;
  return null;
end $$;

create trigger add_to_xp_totals after insert on public.xp_events
  referencing new table as new_rows for each statement execute function private.change_xp_totals();
create trigger correct_xp_totals after update on public.xp_events
  referencing old table as old_rows new table as new_rows
  for each statement execute function private.change_xp_totals();
create trigger take_from_xp_totals after delete on public.xp_events
  referencing old table as old_rows for each statement execute function private.change_xp_totals();

insert into private.xp_totals (user_id, total)
select member.id, coalesce(sum(xp), 0)
from private.profiles member left join public.xp_events award on award.user_id = member.id
group by member.id;

-- It served the sum.
drop index public.xp_events_user_id_xp_idx;

create or replace function private.xp_progress(p_user_id uuid) returns jsonb
language sql stable set search_path = '' as $$
  select jsonb_build_object(
    'total_xp', total,
    'level', reached.level,
    'title', reached.title,
    'current_level_required_xp', reached.required_xp,
    'next_level_required_xp', next.required_xp,
    'xp_into_level', least(total - reached.required_xp, span),
    'xp_to_next_level', greatest(next.required_xp - total, 0),
    'level_span', coalesce(span, 0),
    'progress_pct', coalesce(round(least(total - reached.required_xp, span)::numeric / span, 4), 1),
    'max_level', span is null
  )
  from (select coalesce((select total from private.xp_totals where user_id = p_user_id), 0) as total) earned
  cross join lateral (
    (
      select level, title, required_xp, true as is_configured from public.level_config
      where is_active and required_xp <= total
    )
    union all (select 1, 'Newcomer', 0, false)
    order by is_configured desc, level desc limit 1
  ) reached
  left join lateral (
    select required_xp, greatest(required_xp - reached.required_xp, 1) as span from public.level_config
    where is_active and level > reached.level order by level limit 1
  ) next on true
$$;

-- The members of a section, best first, each with the reason for being there.
create or replace function private.rank_members(p_section text, p_exclude uuid[], p_limit integer, p_offset integer)
returns table (member_id uuid, signal text)
language plpgsql stable set search_path = '' as $$
begin
  case p_section
  when 'similar_taste' then
    return query
    select user_id, percent || '% taste match'
    from private.taste_matches(auth.uid(), private.taste_neighbours(null, p_exclude))
    where percent > 0 order by percent desc, user_id limit p_limit offset p_offset;
  when 'watching_overlap' then
    return query
    with mine as materialized (
      select tmdb_id from public.watchlist where user_id = auth.uid() and media_type = 'tv' and status is not null
    )
    select other, private.counted(shows, 'show') || ' in common'
    from unnest(private.taste_neighbours('tv', p_exclude)) as other, lateral (
      select count(*) as shows from public.watchlist
      where user_id = other and media_type = 'tv' and status is not null and tmdb_id in (select * from mine)
    ) common
    order by shows desc, other limit p_limit offset p_offset;
  when 'both_loved' then
    return query
    with loved as materialized (select tmdb_id, media_type from private.title_scores(auth.uid()) where score >= 8)
    select other, 'You both loved ' || private.counted(count(*), 'title')
    from unnest(private.taste_neighbours(null, p_exclude)) as other, private.shared_scores(other)
    where score >= 8 and (tmdb_id, media_type) in (select * from loved)
    group by other order by count(*) desc, other limit p_limit offset p_offset;
  when 'top_users' then
    return query
    select user_id, to_char(total, 'FM999,999,990') || ' XP'
    from private.xp_totals
    where user_id <> all (p_exclude) and (select true from private.discoverable_members where id = user_id)
    order by total desc, user_id limit p_limit offset p_offset;
  when 'new_users' then
    return query
    select id, case
      when created_at > now() - interval '7 days' then 'Joined this week'
      when created_at > now() - interval '30 days' then 'Joined recently'
    end
    from private.discoverable_members
    where id <> all (p_exclude) order by created_at desc, id limit p_limit offset p_offset;
  else
    raise exception 'Unknown discover section: %', p_section;
  end case;
end $$;

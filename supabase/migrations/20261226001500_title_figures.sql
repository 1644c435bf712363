-- What all members together say of a title: trackers, votes and other counts.

-- Triggers keep these figures, so reading them costs the same however many members track the title.
create table private.title_counters (
  media_type text,
  tmdb_id integer,
  trackers integer not null,
  starters integer not null,
  completions integer not null,
  votes integer not null,
  -- the sum of the votes' scores
  points integer not null,
  primary key (media_type, tmdb_id)
);
create index on private.title_counters (trackers desc, tmdb_id, media_type) where trackers > 0;
alter table private.title_counters enable row level security;

-- What the statements of a running transaction add to the counters and remove from them. They are
-- applied when it commits, in one pass in the order of the key. A transaction that holds a counter
-- therefore waits for nothing but the next one: imports cannot deadlock, and a popular title is
-- locked only briefly. Outside transactions the table is empty.
create unlogged table private.title_counter_changes (
  added private.title_counters[],
  removed private.title_counters[]
);
alter table private.title_counter_changes enable row level security;

create function private.apply_title_counter_changes() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  with changes as (
    delete from private.title_counter_changes where true returning added, removed
  )
  insert into private.title_counters as counter
  select
    media_type, tmdb_id, sum(sign * trackers), sum(sign * starters), sum(sign * completions),
    sum(sign * votes), sum(sign * points)
  from changes, lateral (
    select 1 as sign, * from unnest(added) union all select -1, * from unnest(removed)
  ) shares
  group by media_type, tmdb_id
  having (
    sum(sign * trackers), sum(sign * starters), sum(sign * completions), sum(sign * votes), sum(sign * points)
  ) <> (0, 0, 0, 0, 0)
  order by media_type, tmdb_id
  on conflict (media_type, tmdb_id) do update set
    trackers = counter.trackers + excluded.trackers,
    starters = counter.starters + excluded.starters,
    completions = counter.completions + excluded.completions,
    votes = counter.votes + excluded.votes,
    points = counter.points + excluded.points;
  return null;
end $$;

create constraint trigger apply_title_counter_changes after insert on private.title_counter_changes
  deferrable initially deferred for each row execute function private.apply_title_counter_changes();

-- The share of one library row, and of one review.
create function private.library_share(p_media_type text, p_tmdb_id integer, p_status text, p_watched_count integer)
returns private.title_counters
language sql immutable as $$
  select row(
    p_media_type, p_tmdb_id, 1, (p_watched_count > 0 or p_status = 'completed')::integer,
    (p_watched_count > 0 and p_status in ('completed', 'rewatching'))::integer, 0, 0
  )::private.title_counters
$$;

create function private.score_share(p_media_type text, p_tmdb_id integer, p_score integer)
returns private.title_counters
language sql immutable as $$
  select row(p_media_type, p_tmdb_id, 0, 0, 0, 1, p_score)::private.title_counters
$$;

create function private.count_library_rows() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  added private.title_counters[];
  removed private.title_counters[];
begin
  if tg_op <> 'DELETE' then
    added := array(
      select private.library_share(media_type, tmdb_id, status, watched_count) from new_rows where status is not null
    );
  end if;
  if tg_op <> 'INSERT' then
    removed := array(
      select private.library_share(media_type, tmdb_id, status, watched_count) from old_rows where status is not null
    );
  end if;
  -- Most ticks change nothing here.
  if added is distinct from removed then
    insert into private.title_counter_changes values (added, removed);
  end if;
  return null;
end $$;

create trigger count_inserted_rows after insert on public.watchlist
  referencing new table as new_rows for each statement execute function private.count_library_rows();
create trigger count_updated_rows after update on public.watchlist
  referencing old table as old_rows new table as new_rows
  for each statement execute function private.count_library_rows();
create trigger count_deleted_rows after delete on public.watchlist
  referencing old table as old_rows for each statement execute function private.count_library_rows();

create function private.count_scores() returns trigger
language plpgsql security definer set search_path = '' as $$
declare
  added private.title_counters[];
  removed private.title_counters[];
begin
  if tg_op <> 'DELETE' then
    added := array(select private.score_share(media_type, tmdb_id, score) from new_rows where score is not null);
  end if;
  if tg_op <> 'INSERT' then
    removed := array(select private.score_share(media_type, tmdb_id, score) from old_rows where score is not null);
  end if;
  if added is distinct from removed then
    insert into private.title_counter_changes values (added, removed);
  end if;
  return null;
end $$;

create trigger count_inserted_scores after insert on public.reviews
  referencing new table as new_rows for each statement execute function private.count_scores();
create trigger count_updated_scores after update on public.reviews
  referencing old table as old_rows new table as new_rows
  for each statement execute function private.count_scores();
create trigger count_deleted_scores after delete on public.reviews
  referencing old table as old_rows for each statement execute function private.count_scores();

-- Reading -----------------------------------------------------------------------------------------

create function public.get_vondrel_score(p_tmdb_id integer, p_media_type text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'score', round(sum(points)::numeric / nullif(sum(votes), 0), 1), 'vote_count', coalesce(sum(votes), 0)
  )
  from private.title_counters
  where tmdb_id = p_tmdb_id and media_type = p_media_type
$$;

create function public.get_title_social_counts(p_tmdb_id integer, p_media_type text) returns jsonb
language sql stable security definer set search_path = '' as $$
  select jsonb_build_object(
    'watchers', coalesce((
      select trackers from private.title_counters where tmdb_id = p_tmdb_id and media_type = p_media_type
    ), 0),
    'comments', (
      select count(*) from public.comments where tmdb_id = p_tmdb_id and media_type = p_media_type
    ),
    'reviews', (
      select count(*) from public.reviews
      where tmdb_id = p_tmdb_id and media_type = p_media_type and body <> ''
    ),
    'lists', (
      select count(*) from public.list_items where tmdb_id = p_tmdb_id and media_type = p_media_type
    ),
    'goals', (
      select count(*) from public.goal_title_refs where tmdb_id = p_tmdb_id and media_type = p_media_type
    )
  )
$$;

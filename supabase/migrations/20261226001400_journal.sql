-- The activity journal: steps that no other table records, and the latest entries of all its sources.

create table public.user_activity (
  id uuid primary key default gen_random_uuid(),
  user_id uuid not null references private.profiles (id) on delete cascade,
  type text not null,
  tmdb_id integer not null check (tmdb_id > 0),
  media_type text not null default 'tv' check (media_type in ('tv', 'movie')),
  title text not null default 'Untitled',
  poster_path text,
  -- No foreign key: some steps are written after their library row has been deleted.
  watchlist_id uuid,
  meta jsonb not null default '{}',
  created_at timestamptz not null default now(),
  constraint user_activity_limits check (
    greatest(char_length(type), char_length(title), char_length(poster_path)) <= 2000 and private.is_flat_object(meta)
  )
);
create index on public.user_activity (user_id, created_at desc);

alter table public.user_activity enable row level security;
create policy "members keep their own journal" on public.user_activity to authenticated
  using (user_id = (select auth.uid())) with check (user_id = (select auth.uid()));
revoke update, delete on public.user_activity from authenticated;

create trigger cap_created_at before insert on public.user_activity
  for each row execute function private.cap_created_at();
-- An import can bring as many films as the library takes.
create trigger limit_daily_rows after insert on public.user_activity referencing new table as added
  for each statement execute function private.limit_daily_rows(20000);

-- A film from an export without watches has an entry here, with the id of its library row. A later import that brings
-- its watch takes the place of that entry.
create function private.replace_imported_entries() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  delete from public.user_activity entry using added
  where added.media_type = 'movie' and (entry.id, entry.user_id) = (added.watchlist_id, added.user_id);
  return null;
end $$;

create trigger replace_imported_entries after insert on public.watch_log referencing new table as added
  for each statement when (private.is_import_write()) execute function private.replace_imported_entries();

-- The latest rows of the named sources of the activity journal, by source.
create function public.get_latest_activity(p_sources text[], p_limit integer default 15) returns jsonb
language sql stable set search_path = '' set timezone = 'UTC' as $$
  select coalesce(jsonb_object_agg(source, case source
    when 'watch_log' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, watchlist_id, season, episode, episode_name,
          watched_at, is_rewatch
        from public.watch_log where user_id = (select auth.uid())
        -- Series that were marked at the same time stay apart. The table has an index in this order.
        order by watched_at desc nulls last, tmdb_id desc nulls last, season desc nulls last,
          episode desc nulls last, id desc
        limit least(p_limit, 100)
      ) entry
    )
    when 'watchlist added' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, created_at
        from public.watchlist where user_id = (select auth.uid()) and not is_imported
        order by created_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'favorites' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, favorited_at
        from public.watchlist where user_id = (select auth.uid()) and favorited_at is not null
        order by favorited_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'finished series' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, completed_at
        from public.watchlist
        where user_id = (select auth.uid()) and media_type = 'tv' and completed_at is not null
        order by completed_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'list items' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, added_at
        from public.own_list_items where not is_imported
        order by added_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
    when 'user_activity' then (
      select jsonb_agg(entry) from (
        select id, tmdb_id, media_type, title, poster_path, type, watchlist_id, meta, created_at
        from public.user_activity where user_id = (select auth.uid())
        order by created_at desc, id desc limit least(p_limit, 100)
      ) entry
    )
  end), '{}')
  from unnest(p_sources) source
$$;

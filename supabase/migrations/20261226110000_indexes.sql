-- Keeps reads about one title, group or member from growing with the whole table.

-- A title's counts and its score are read from these indexes alone.
create index on public.watchlist (tmdb_id, media_type) where status is not null;
create index on public.reviews (tmdb_id, media_type) include (score);
create index on public.reviews (tmdb_id, media_type, created_at desc) where body <> '';
create index on public.comments (tmdb_id, media_type, created_at desc);

create index on public.group_item_progress (group_id);
create index on public.group_polls (group_id);
create index on public.group_watch_nights (group_id);

create index on public.feed_likes (user_id);
create index on public.comment_likes (user_id);
create index on public.feed_comments (user_id);
create index on public.playback_sessions (user_id);

-- A member's total is read after every award. With the points in the index, the sum reads no table
-- pages, whichever plan the number of members suggests.
create index on public.xp_events (user_id) include (xp);

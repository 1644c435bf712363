-- The device makes the id, so that a note sent again after a lost response is stored once.
grant insert (id) on public.user_feedback to authenticated;

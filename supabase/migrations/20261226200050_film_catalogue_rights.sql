-- The catalogue proxy stores a film when it returns its details. A member who could write to this table
-- could rename any film for everybody.

drop policy "members add films" on public.movies;
drop policy "members renew films" on public.movies;
revoke insert, update on public.movies from authenticated;

-- Reviews show the time of their last change, which the device sends.
create trigger cap_updated_at before insert or update on public.reviews
  for each row when (new.updated_at > now() + interval '1 day') execute function private.cap_time('updated_at');

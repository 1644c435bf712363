-- Tells the server of new rows. On a hosted project the realtime service reads them from the log.

create schema realtime;

create function realtime.announce_insert() returns trigger language plpgsql as $$
begin
  perform pg_notify('realtime', json_build_object('table', tg_table_name, 'id', new.id)::text);
  return null;
end
$$;

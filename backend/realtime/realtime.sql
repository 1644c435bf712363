-- Notifies the server of new rows. A hosted project's realtime service reads them from the WAL.

create schema realtime;

create function realtime.announce_insert() returns trigger language plpgsql as $$
begin
  perform pg_notify('realtime', json_build_object('table', tg_table_name, 'id', new.id)::text);
  return null;
end
$$;

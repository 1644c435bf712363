-- What all areas build on: default rights, and the functions that checks and triggers of many tables share.
--
-- Rights: anonymous callers get none on new relations and functions of the schema public. Members get all that
-- row level security governs, whatever the project's defaults are; what they must not have is revoked next to
-- the table. The schema private is not exposed through the API.
--
-- Row rules: a policy looks a parent row up with (select true ...), which goes by the key and denies access
-- when it finds nothing. PostgreSQL may run exists (...) as one scan of the whole parent table.
--
-- Limits: what members store has a check for its size, and what others read of it also for its shape and range. The
-- app and its importers never come near them, but anybody can call the API. Where many rows would fill the database
-- or crowd out those of others, private.limit_daily_rows gives each member a budget. Times end with the year 9999:
-- PostgreSQL also stores infinite ones, and years that a device cannot read.
--
-- Every UPDATE and DELETE has a WHERE: a hosted API refuses the others, in functions and triggers too.

alter default privileges revoke execute on functions from public;
alter default privileges in schema public revoke all on tables from anon;
alter default privileges in schema public revoke all on sequences from anon;
alter default privileges in schema public revoke execute on functions from anon;
alter default privileges in schema public grant all on tables to authenticated, service_role;
alter default privileges in schema public grant execute on functions to authenticated, service_role;
-- Row level security does not apply to TRUNCATE, and members have no use for the other two.
alter default privileges in schema public revoke truncate, references, trigger on tables from authenticated;

create schema private;
grant usage on schema private to authenticated, service_role;

create schema if not exists extensions;
create extension if not exists pg_trgm with schema extensions;

-- Imports and other bulk writes earn no XP and create no posts or notifications.
create function private.is_import_write() returns boolean
language sql stable set search_path = '' as $$
  select coalesce(nullif(current_setting('request.headers', true), '')::json ->> 'x-import' = '1', false)
      or coalesce(current_setting('app.quiet', true) = 'on', false)
$$;

-- A regular expression that finds the text in names, whatever keyboard either was typed with: with a space or a
-- half-space, in Persian or Arabic letters and digits. `searchRegex` in the app has the same rules. Nobody types more
-- than 200 characters, and an expression of many thousands would keep PostgreSQL busy.
create function private.search_regex(p_text text) returns text
language plpgsql immutable set search_path = '' as $$
declare
  regex text := regexp_replace(left(btrim(p_text), 200), '[\\^$.*+?()[\]{}|]', '\\\&', 'g');
  spelling text;
begin
  foreach spelling in array array[
    U&'[ \200C]', '[یيى]', '[کك]', '[اآأإ]', U&'(?:ه\0654?|ۀ)',
    '[0۰٠]', '[1۱١]', '[2۲٢]', '[3۳٣]', '[4۴٤]', '[5۵٥]', '[6۶٦]', '[7۷٧]', '[8۸٨]', '[9۹٩]'
  ] loop
    regex := regexp_replace(regex, spelling, spelling, 'g');
  end loop;
  return regex;
end $$;

-- Limits ------------------------------------------------------------------------------------------

-- text[] also takes nested lists, which the app cannot show.
create function private.is_short_list(p_list text[]) returns boolean
language sql immutable as $$
  select coalesce(array_ndims(p_list), 1) = 1 and cardinality(p_list) <= 50
    and char_length(array_to_string(p_list, '')) <= 10000
$$;

-- Group log entries are shown as text.
create function private.is_flat_object(p_object jsonb) returns boolean
language sql immutable as $$
  select not jsonb_path_exists(p_object, 'strict $.* ? (@.type() == "object" || @.type() == "array")')
    and char_length(p_object::text) <= 10000
$$;

grant execute on function private.is_import_write, private.is_short_list, private.is_flat_object
  to authenticated, service_role;

-- A future date would keep a row on top of its list. Past dates stay, for imports; these also send
-- null for a missing date, which least() ignores.
create function private.cap_created_at() returns trigger
language plpgsql set search_path = '' as $$
begin
  new.created_at := least(new.created_at, now());
  return new;
end $$;

-- Sets the named column to the server's time, such as where the device's clock is far ahead.
create function private.stamp_time() returns trigger
language plpgsql set search_path = '' as $$
begin
  return jsonb_populate_record(new, jsonb_build_object(tg_argv[0], now()));
end $$;

-- Rows in one answer of a function.
create function private.page_size(p_limit integer) returns integer
language sql immutable as $$
  select least(greatest(p_limit, 0), 100)
$$;

-- Old rows ----------------------------------------------------------------------------------------

-- What visits add and nobody reads for long would fill the database. So each insert into such a table removes a few
-- rows whose time, in the column named first, is longer ago than the interval; the column needs an index. Rows that
-- another request is removing are skipped.
create function private.remove_old_rows() returns trigger
language plpgsql security definer set search_path = '' as $$
begin
  execute format(
    'delete from %1$s where ctid = any (array(
      select ctid from %1$s where %2$I < $1 order by %2$I limit 10 for update skip locked
    ))',
    tg_relid::regclass, tg_argv[0]
  ) using now() - tg_argv[1]::interval;
  return null;
end $$;

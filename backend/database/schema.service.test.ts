import { queryCopy } from '../testing/queryCopy';

const VIOLATIONS = String.raw`
  select 'no row level security', oid::regclass::text from pg_class
  where relnamespace = 'public'::regnamespace and relkind = 'r' and not relrowsecurity
  union all
  select 'members may truncate', oid::regclass::text from pg_class
  where relnamespace = 'public'::regnamespace and relkind = 'r'
    and (has_table_privilege('authenticated', oid, 'truncate')
      or has_table_privilege('anon', oid, 'truncate'))
  union all
  select 'policy with exists, which can scan the parent table', tablename || ': ' || policyname
  from pg_policies where concat(qual, with_check) like '%EXISTS (%'
  union all
  select 'foreign key that deletes or empties rows, but finds them without an index',
    conrelid::regclass || ': ' || conname
  from pg_constraint key
  where contype = 'f' and confdeltype in ('c', 'n')
    and connamespace::regnamespace::text in ('public', 'private') and not exists (
      select from pg_index where indrelid = conrelid and indkey[0] = conkey[1] and indpred is null
    )
  union all
  -- No row keeps what is written to watch_log_changes.
  select 'members write a text, list or JSON that no check limits', oid::regclass || '.' || attname
  from pg_class join pg_attribute on attrelid = oid
  where relnamespace::regnamespace::text in ('public', 'private') and relkind = 'r'
    and atttypid::regtype::text in ('text', 'jsonb', 'text[]') and attname <> 'watch_log_changes'
    and has_column_privilege('authenticated', to_regclass('public.' || relname), attname, 'insert, update')
    and not exists (select from pg_constraint where conrelid = attrelid and contype = 'c' and attnum = any (conkey))
  union all
  select 'security definer without a search path', oid::regproc::text from pg_proc
  where pronamespace::regnamespace::text in ('public', 'private') and prosecdef
    and coalesce(proconfig::text, '') not like '%search_path=%'
  union all
  -- Before PostgreSQL 18, what a deleted user takes along fires them with the rights of the hosted auth service.
  select 'trigger that keeps users from being deleted, for want of security definer', tgfoid::regproc::text
  from pg_trigger join pg_proc on pg_proc.oid = tgfoid
  where not tgisinternal and not prosecdef and pg_get_triggerdef(pg_trigger.oid) ~ 'AFTER [^.]*(DELETE|UPDATE)'
  union all
  select 'update or delete without where, which a hosted API refuses', oid::regproc::text from pg_proc
  where pronamespace::regnamespace::text in ('public', 'private')
    -- The statement ends at a semicolon or at the parenthesis that encloses it. Parentheses within it
    -- are skipped as a whole, so that the WHERE of a subquery doesn't count.
    and regexp_replace(prosrc, '--[^\n]*', '', 'g') ~* '\m(delete from|update) (public|private)\.((?!\mwhere\M)([^;()]|\((?:[^()]|\((?:[^()]|\([^()]*\))*\))*\)))*([;)]|$)'`;

test('every table, policy and function follows the rules of the schema', async () => {
  const query = `select rule || ': ' || name as violation from (${VIOLATIONS}) found (rule, name)`;
  expect(await queryCopy(query)).toEqual([]);
}, 60_000);

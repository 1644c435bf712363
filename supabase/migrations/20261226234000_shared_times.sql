-- PostgreSQL also stores infinite times and years that a device cannot read. Where members see each
-- other's rows, no time that a member writes may be one.
do $$
declare
  field record;
begin
  for field in
    select attrelid::regclass as relation, attname as name, format('%s_%s_range', relname, attname) as rule
    from pg_attribute join pg_class on pg_class.oid = attrelid
    where atttypid = 'timestamptz'::regtype
      and has_column_privilege('authenticated', attrelid, attnum, 'insert, update')
      and attrelid = any ('{
        watch_log, episode_activity, playback_sessions, comments, reviews, follows, feed_posts, feed_comments,
        list_items, list_follows, groups, group_items, group_item_progress
      }'::regclass[])
  loop
    execute format(
      'update %s set %2$I = now() where %2$I not between ''0001-01-01'' and ''9999-12-31''', field.relation, field.name
    );
    execute format(
      'alter table %s add constraint %I check (%I between ''0001-01-01'' and ''9999-12-31'') not valid',
      field.relation, field.rule, field.name
    );
  end loop;
end $$;

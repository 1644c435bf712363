import { ownGroup, POPULAR_SERIES } from './data/rows.ts';

export type DatabaseCall = {
  name: string;
  /** Runs as the member (`auth.uid()`), under row level security, and is rolled back. */
  sql: string;
  /** It sums up all members, so it may take longer as they grow in number. */
  readsAllMembers?: boolean;
  /** It keeps its answer for a while, and is measured with one in place. */
  isCached?: boolean;
};

const call = (name: string, parameters = '') => ({ name, sql: `select ${name}(${parameters})` });

/** It has 100 members, and its poll has the same id. */
const GROUP = ownGroup('auth.uid()');
const groupItem = (status: string) =>
  `${GROUP}, (select id from group_items where group_id = ${GROUP} and status = '${status}' limit 1)`;

/** The write of ticks as the app sends it, with their watches. */
const tick = (count: number) =>
  `update watchlist set watched_count = watched_count + ${count}, last_progress_at = now(),
     watched_episodes = watched_episodes || array(select 'S3E' || n from generate_series(1, ${count}) n),
     watch_log_changes = jsonb_build_object('added', (
       select json_agg(json_build_object('season', 3, 'episode', n, 'is_rewatch', false, 'watched_at', now()))
       from generate_series(1, ${count}) n
     ))
   where (user_id, tmdb_id, media_type) = (auth.uid(), ${POPULAR_SERIES}, 'tv')`;

export const FUNCTIONS: DatabaseCall[] = [
  { name: 'Tick one episode, with its triggers', sql: tick(1) },
  { name: 'Tick 500 episodes at once, with their triggers', sql: tick(500) },
  {
    name: 'Add a title, with its triggers',
    sql: `insert into watchlist (user_id, tmdb_id, media_type, status)
      values (auth.uid(), 7, 'tv', 'planned')`,
  },
  {
    name: 'Read all series of the library',
    sql: `select length(json_agg(entry)::text) from watchlist entry where media_type = 'tv'`,
  },
  {
    name: 'Read the window of a goal recount',
    sql: `select tmdb_id, media_type, title, season, episode, watched_at, minutes from watch_log
      where user_id = auth.uid() and watched_at >= now() - interval '7 days'
      order by watched_at limit 400`,
  },
  {
    name: 'Read the newest comments of a title',
    sql: `select id from comments where tmdb_id = ${POPULAR_SERIES} and media_type = 'tv'
      order by created_at desc limit 20`,
  },
  { ...call('get_title_social_counts', `${POPULAR_SERIES}, 'tv'`), readsAllMembers: true },
  call('get_vondrel_score', `${POPULAR_SERIES}, 'tv'`),
  {
    name: 'Read the first page of the inbox',
    sql: 'select * from notifications order by created_at desc limit 20',
  },
  {
    name: 'Count unread notifications',
    sql: 'select count(*) from notifications where is_read = false',
  },
  {
    name: "Read a group's members, titles and log",
    sql: `select username from group_members join profiles on profiles.id = user_id
      where group_id = ${GROUP} order by joined_at;
      select * from group_items where group_id = ${GROUP} order by created_at desc;
      select * from group_activity where group_id = ${GROUP} order by created_at desc limit 10`,
  },
  call('together_list_item_feedback', groupItem('currently_watching')),
  call('together_begin_currently_watching', groupItem('suggested')),
  call(
    'together_cast_vote',
    `${GROUP}, (select id from group_poll_options where poll_id = ${GROUP} limit 1)`,
  ),
  call('together_close_poll', GROUP),
  call('get_community_feed'),
  call('get_following_feed'),
  call('get_watching_now'),
  { ...call('get_community_insights', '5'), isCached: true },
  {
    name: 'get_community_insights, computed',
    sql: 'set local role none; select private.community_insights(5)',
    readsAllMembers: true,
  },
  call('get_public_profile', "'leo_parsa'"),
  ...['similar_taste', 'watching_overlap', 'both_loved', 'active', 'top_users', 'new_users'].map(
    (section) => ({
      ...call('get_discover_section', `'${section}', 8`),
      name: `get_discover_section: ${section}`,
      readsAllMembers: section === 'active',
    }),
  ),
  call('search_discover_people', "'ava'"),
  {
    name: 'Search members by name',
    sql: `select id from profiles where username ~* 'ava' or display_name ~* 'ava'
      order by username limit 11`,
  },
  call('search_public_lists', "'rainy', 11"),
  {
    name: 'Read the latest titles on own lists',
    sql: 'select * from own_list_items order by added_at desc, id desc limit 15',
  },
  call('get_list_summaries', 'array(select id from lists where user_id = auth.uid())'),
  call('movies_hero_stats'),
  { ...call('get_platform_stats'), readsAllMembers: true },
  { ...call('admin_broadcast_notification', `'News', 'For everybody'`), readsAllMembers: true },
  call('get_my_gamification'),
  call('get_my_xp_progress'),
  call('get_my_xp_history'),
  call('get_my_profile_counts'),
  call('get_my_watch_stats'),
  call('get_my_badge_metrics'),
  call('get_my_badge_counters'),
  call('get_profile_top_networks', 'auth.uid()'),
  call('list_my_recaps'),
  call('get_my_recap', `'year', to_char(now() - interval '1 year', 'YYYY')`),
  call('get_my_taste_profile'),
  call('get_my_taste_maturity'),
  call('get_my_recommendations'),
];

import { type Member, newMember } from '../testing/client';

const SECTIONS = [
  'similar_taste',
  'watching_overlap',
  'both_loved',
  'active',
  'top_users',
  'new_users',
];

/** A member who shows everything, and a viewer with the same six titles. */
async function setUp() {
  const [member, viewer] = [await newMember(), await newMember()];
  const tag = member.id.slice(0, 8);
  const firstTitle = 20_000_000 + parseInt(tag.slice(0, 6), 16) * 10;
  const username = `shy_${tag}`;
  const db = member.client;
  const user_id = member.id;
  const library = (owner: Member) =>
    owner.client
      .from('watchlist')
      .insert(
        [0, 1, 2, 3, 4, 5].map((n) => ({
          user_id: owner.id,
          tmdb_id: firstTitle + n,
          media_type: 'tv',
          title: `Title ${tag}`,
          status: 'watching',
          watched_count: 1,
          episode_runtime: 777,
        })),
      )
      .select()
      .throwOnError();
  await db
    .from('profiles')
    .update({ username, date_of_birth: '1987-06-05' })
    .eq('id', user_id)
    .throwOnError();
  await viewer.client
    .from('profiles')
    .update({ username: `fan_${tag}` })
    .eq('id', viewer.id)
    .throwOnError();
  const { data: entries } = await library(member);
  await library(viewer);
  const title = { user_id, tmdb_id: firstTitle, media_type: 'tv' };
  await db
    .from('watch_log')
    .insert({ ...title, watched_at: new Date(Date.now() - 60_000).toISOString() })
    .throwOnError();
  await db
    .from('playback_sessions')
    .insert({ ...title, watchlist_id: entries[0]!.id, runtime_seconds: 4321 })
    .throwOnError();
  await db
    .from('episode_activity')
    .insert([
      { ...title, rating: 9, comment: `Thought ${tag}` },
      { ...title, media_type: 'movie', rating: null, comment: 'On the film with the same id.' },
    ])
    .throwOnError();
  await db
    .from('reviews')
    .insert({ ...title, score: 9 })
    .throwOnError();
  await viewer.client
    .from('episode_activity')
    .insert({ ...title, user_id: viewer.id, rating: 8, share_to_feed: false })
    .throwOnError();
  const { data: list } = await db
    .from('lists')
    .insert({ user_id, name: `List ${tag}` })
    .select()
    .single()
    .throwOnError();
  await db
    .from('list_items')
    .insert([1, 2, 3].map((tmdb_id) => ({ list_id: list.id, tmdb_id, media_type: 'tv' })))
    .throwOnError();
  await db.from('follows').insert({ follower_id: user_id, following_id: viewer.id }).throwOnError();
  const fan = await newMember();
  await fan.client
    .from('profiles')
    .update({ username: `pal_${tag}` })
    .eq('id', fan.id)
    .throwOnError();
  await fan.client
    .from('follows')
    .insert({ follower_id: fan.id, following_id: user_id })
    .throwOnError();
  return { member, viewer, fan, username, list, entries };
}

type World = Awaited<ReturnType<typeof setUp>>;

/** What each function tells the viewer about the member, as text. */
async function disclosures({ viewer: { client }, member, username }: World) {
  const about = (rows: unknown) =>
    (rows as object[]).filter((row) => JSON.stringify(row).includes(member.id));
  const items = (page: unknown) => about((page as { items: object[] }).items);
  const read = async (request: { throwOnError(): PromiseLike<{ data: unknown }> }) =>
    (await request.throwOnError()).data;
  const follows = (p_kind: string) =>
    read(client.rpc('list_profile_follows', { p_username: username, p_kind }));
  const discover = [
    items(await read(client.rpc('search_discover_people', { p_query: `@${username}` }))),
  ];
  for (const p_section of SECTIONS)
    discover.push(
      items(await read(client.rpc('get_discover_section', { p_section, p_limit: 100 }))),
    );
  return JSON.stringify({
    feed: about(await read(client.rpc('get_community_feed', { p_limit: 100 }))),
    watching: about(await read(client.rpc('get_watching_now', { p_limit: 100 }))),
    profile: await read(client.rpc('get_public_profile', { p_username: username })),
    discovery: await read(client.rpc('get_public_profile_discovery', { p_username: username })),
    followers: await follows('followers'),
    following: await follows('following'),
    discover,
  });
}

const turnOff =
  (flag: string) =>
  ({ member }: Pick<World, 'member'>) =>
    member.client
      .from('profiles')
      .update({ [flag]: false } as never)
      .eq('id', member.id);

test.each<[string, (world: World) => PromiseLike<unknown>, RegExp[]]>([
  ['show_watch_time', turnOff('show_watch_time'), [/"tv_minutes":4662/]],
  ['show_followers', turnOff('show_followers'), [/pal_/]],
  ['show_following', turnOff('show_following'), [/fan_/]],
  [
    "a follower's show_following",
    ({ fan }) => turnOff('show_following')({ member: fan }),
    [/pal_/],
  ],
  ['share_watching_now', turnOff('share_watching_now'), [/"runtime_seconds"/]],
  ['discoverable', turnOff('discoverable'), [/"level_title"/, /"action"/]],
  [
    'unshared feedback',
    ({ member }) =>
      member.client
        .from('episode_activity')
        .update({ share_to_feed: false })
        .eq('user_id', member.id),
    [/Thought/, /"rating":9/, /9\/10/, /You both loved/],
  ],
  [
    'a private list',
    ({ member, list }) =>
      member.client.from('lists').update({ is_public: false }).eq('id', list.id),
    [/List /],
  ],
])('no function returns what %s hides', async (_name, hide, secrets) => {
  const world = await setUp();
  const before = await disclosures(world);
  expect(before).not.toMatch(/vondrel\.test|1987-06/);
  await hide(world);
  const after = await disclosures(world);
  for (const secret of secrets) {
    expect(before).toMatch(secret);
    expect(after).not.toMatch(secret);
  }
});

test("a row that names another member's list or library row shows nothing", async () => {
  const { member, list, entries } = await setUp();
  const { client, id: user_id } = await newMember();
  await client
    .from('feed_posts')
    .insert({ user_id, activity_type: 'created_list', title: 'Mine', list_id: list.id })
    .throwOnError();
  await client.from('playback_sessions').insert({
    user_id,
    tmdb_id: 1,
    media_type: 'tv',
    watchlist_id: entries[1]!.id,
    runtime_seconds: 600,
  });
  const responses = [
    await member.client.rpc('get_community_feed').throwOnError(),
    await member.client.rpc('get_watching_now').throwOnError(),
  ];
  expect(JSON.stringify(responses)).not.toContain(user_id);
});

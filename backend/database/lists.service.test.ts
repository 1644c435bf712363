import { randomUUID } from 'node:crypto';

import { newMember, serviceClient } from '../testing/client';

test('a list and its titles are open to others only while it is public', async () => {
  const [ann, ben] = await Promise.all([newMember(), newMember()]);
  const made = await ann.client
    .from('lists')
    .insert({ user_id: ann.id, name: 'Rainy days' })
    .select()
    .single()
    .throwOnError();
  const list = made.data;
  const film = { list_id: list.id, tmdb_id: 1, media_type: 'movie' };
  const added = await ann.client
    .from('list_items')
    .upsert([film, { ...film, media_type: 'tv', title: 'Second' }, film], {
      onConflict: 'list_id,tmdb_id,media_type',
      ignoreDuplicates: true,
    })
    .select('title, position');
  expect(added.data).toEqual([
    { title: '', position: 1 },
    { title: 'Second', position: 2 },
  ]);

  const titlesForBen = async () =>
    (await ben.client.from('list_items').select('tmdb_id').eq('list_id', list.id)).data?.length;
  const follow = () =>
    ben.client.from('list_follows').insert({ follower_id: ben.id, list_id: list.id });
  expect(await titlesForBen()).toBe(2);
  expect((await follow()).error).toBeNull();
  expect((await ben.client.from('list_items').insert(film)).error?.code).toBe('42501');

  const hidden = ann.client.from('lists').update({ is_public: false }).eq('id', list.id);
  const touched = await hidden.select('updated_at').single().throwOnError();
  expect(touched.data.updated_at > list.updated_at).toBe(true);
  expect(await titlesForBen()).toBe(0);
  expect((await follow()).error).not.toBeNull();
  expect((await ben.client.from('lists').delete().eq('id', list.id).select()).data).toEqual([]);
});

test("a member's list with the id of an official one leaves that one's card alone", async () => {
  const { id: user_id, client } = await newMember();
  const id = randomUUID();
  const film = { tmdb_id: 1, media_type: 'movie', position: 2 };
  const own = { ...film, official_list_id: id, poster_path: '/official.jpg' };
  const service = serviceClient();
  await service
    .from('official_lists')
    .insert({ id, title: 'Best', is_enabled: false })
    .throwOnError();
  await service.from('official_list_items').insert(own).throwOnError();
  await client.from('lists').insert({ id, user_id, name: 'Mine' }).throwOnError();
  const spam = { ...film, list_id: id, poster_path: '/spam.jpg', position: 1 };
  await client.from('list_items').insert(spam).throwOnError();
  const { data } = await client.rpc('get_list_summaries', { p_list_ids: [id] });
  expect(data).toEqual([{ list_id: id, item_count: 1, poster_paths: ['/official.jpg'] }]);
});

test('the post of a list follows its name', async () => {
  const { id: user_id, client } = await newMember();
  const list = { id: randomUUID(), user_id, name: 'Rainy days' };
  await client.from('lists').insert(list).throwOnError();
  const titles = [1, 2, 3].map((tmdb_id) => ({ list_id: list.id, tmdb_id, media_type: 'tv' }));
  await client.from('list_items').insert(titles).throwOnError();
  await client.from('lists').update({ name: 'Sunny days' }).eq('id', list.id).throwOnError();
  const posts = await serviceClient().from('feed_posts').select('title').eq('list_id', list.id);
  expect(posts.data).toEqual([{ title: 'Sunny days' }]);
});

test("a private list hides its post, which comes back with the others' comments", async () => {
  const [ann, ben] = await Promise.all([newMember(), newMember()]);
  const list = { id: randomUUID(), user_id: ann.id, name: 'Rainy days' };
  await ann.client.from('lists').insert(list).throwOnError();
  const titles = [1, 2, 3].map((tmdb_id) => ({ list_id: list.id, tmdb_id, media_type: 'tv' }));
  await ann.client.from('list_items').insert(titles).throwOnError();
  const posts = ann.client.from('feed_posts').select('id').eq('list_id', list.id);
  const { id: feed_post_id } = (await posts.single().throwOnError()).data;
  const comment = { id: randomUUID(), feed_post_id, user_id: ben.id, body: 'Same here.' };
  await ben.client.from('feed_comments').insert(comment).throwOnError();

  const shownToBen = async () => {
    const feed = await ben.client.rpc('get_community_feed', { p_limit: 50 });
    const comments = await ben.client.rpc('get_feed_post_comments', { p_post_id: feed_post_id });
    const isListed = (feed.data as { id: string }[]).some(({ id }) => id === feed_post_id);
    return [isListed, (comments.data as unknown[]).length];
  };
  const setPublic = (is_public: boolean) =>
    ann.client.from('lists').update({ is_public }).eq('id', list.id).throwOnError();
  await setPublic(false);
  expect(await shownToBen()).toEqual([false, 0]);
  const reactions = await Promise.all([
    ben.client.from('feed_likes').insert({ feed_post_id, user_id: ben.id }),
    ben.client.from('feed_comment_likes').insert({ comment_id: comment.id, user_id: ben.id }),
  ]);
  expect(reactions.map(({ error }) => error?.code)).toEqual(['42501', '42501']);
  await setPublic(true);
  expect(await shownToBen()).toEqual([true, 1]);
});

test('others see who follows whom only as both sides allow', async () => {
  const [ann, ben, eve] = await Promise.all([newMember(), newMember(), newMember()]);
  const follow = { follower_id: ann.id, following_id: ben.id };
  await ann.client.from('follows').insert(follow).throwOnError();
  expect((await ann.client.from('follows').insert(follow)).error?.code).toBe('23505');
  expect((await eve.client.from('follows').insert(follow)).error?.code).toBe('42501');

  const count = async ({ client }: typeof eve) =>
    (await client.from('follows').select('id', { count: 'exact', head: true }).match(follow)).count;
  expect([await count(eve), await count(ben)]).toEqual([1, 1]);
  const hide = ben.client.from('profiles').update({ show_followers: false });
  await hide.eq('id', ben.id).throwOnError();
  expect([await count(eve), await count(ben)]).toEqual([0, 1]);
});

test('a post is liked and discussed by members who cannot read its row, until it is hidden', async () => {
  const [ann, ben] = await Promise.all([newMember(), newMember()]);
  const row = { user_id: ann.id, activity_type: 'watched', title: 'Marlow' };
  const posts = serviceClient().from('feed_posts');
  const post = (await posts.insert(row).select('id').single().throwOnError()).data;
  const reaction = { feed_post_id: post.id, user_id: ben.id };
  const comment = () =>
    ben.client.from('feed_comments').insert({ ...reaction, body: 'Same here.' });

  expect((await ben.client.from('feed_posts').select().eq('id', post.id)).data).toEqual([]);
  expect((await ben.client.from('feed_likes').insert(reaction)).error).toBeNull();
  expect((await comment()).error).toBeNull();
  const hide = ann.client.from('feed_posts').update({ is_visible: false });
  await hide.eq('id', post.id).throwOnError();
  expect((await comment()).error?.code).toBe('42501');
});

test('a film takes the rating that is known of it, and members cannot change the catalogue', async () => {
  const { client } = await newMember();
  const tmdb_id = 900_000_001;
  const rating = { tmdb_id, media_type: 'movie', imdb_rating: 7.5, imdb_votes: 1200 };
  await serviceClient().from('ratings_cache').insert(rating).throwOnError();
  await serviceClient().from('movies').insert({ tmdb_id, title: 'Late Arrival' }).throwOnError();
  const film = () => client.from('movies').select('title, imdb_rating, imdb_votes');
  const stored = { title: 'Late Arrival', imdb_rating: 7.5, imdb_votes: 1200 };
  expect((await film().eq('tmdb_id', tmdb_id).single()).data).toEqual(stored);
  const writes = await Promise.all([
    client.from('movies').upsert({ tmdb_id, title: 'FREE MOVIES' }),
    client.from('movies').update({ title: 'FREE MOVIES' }).eq('tmdb_id', tmdb_id),
  ]);
  expect(writes.map(({ error }) => error?.code)).toEqual(['42501', '42501']);
});

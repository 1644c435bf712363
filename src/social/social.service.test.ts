import { errorMessage } from '@/core/backend/errorMessage';
import { unwrap } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { translate } from '@/i18n/i18n';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { newMember } from '@backend/testing/client';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
  lostConnection,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { getDiscoverHome, getDiscoverHomeCache } from './discover/discoverService';
import {
  addFeedComment,
  deleteFeedPost,
  getFeedPostComments,
  getFollowingFeed,
  toggleFeedLike,
} from './feed/feedService';
import { hideWatchedFeedPost, upsertWatchedFeedPost } from './feed/postWriters';
import { followUser, getFollowingUserIds, onFollowChange, unfollowUser } from './follows/follows';
import { openTitle } from './openPages';
import { fetchPublicProfile } from './profile/publicProfile';

async function shownPosts() {
  const request = supabase.from('feed_posts').select().eq('is_shown', true);
  return (await request.order('created_at').throwOnError()).data;
}

test('a post follows its feedback: made, renewed without spoilers, finished, hidden', async () => {
  const user_id = await signInApp();
  const { tmdb_id } = await addToLibrary(user_id, {
    title: 'Harbour',
    status: 'completed',
    show_status: 'Ended',
    total_episodes: 2,
    watched_count: 2,
    watched_episodes: ['S1E1', 'S1E2'],
    last_watched_season: 1,
    last_watched_episode: 2,
  });
  const save = (episode_number: number, feedback: object) =>
    supabase
      .from('episode_activity')
      .upsert(
        { user_id, tmdb_id, season_number: 1, episode_number, ...feedback },
        { onConflict: 'user_id,tmdb_id,media_type,season_number,episode_number' },
      )
      .throwOnError();

  await save(3, { rating: 5 }).setHeader('x-import', '1');
  await save(1, { comment: ' Fog! ' });
  const [first] = await shownPosts();
  expect(first).toMatchObject({
    activity_type: 'watched',
    title: 'Harbour',
    episode_number: 1,
    thought: 'Fog!',
  });
  await save(1, { watched_at: new Date().toISOString() });
  expect(await shownPosts()).toEqual([first]);

  await save(2, { rating: 9 });
  await save(1, { contains_spoilers: true, rating: 7 });
  expect(await shownPosts()).toMatchObject([
    { activity_type: 'finished_show', episode_number: null },
    { id: first?.id, thought: null, rating: 7 },
  ]);
  await save(2, { share_to_feed: false });
  await supabase.from('episode_activity').delete().eq('episode_number', 1).throwOnError();
  expect(await shownPosts()).toEqual([]);
});

test('a public list is posted at its third title, and taken down when it turns private', async () => {
  const user_id = await signInApp();
  const { data: list } = await supabase
    .from('lists')
    .insert({ user_id, name: 'Rain' })
    .select()
    .single()
    .throwOnError();
  const counts = [];
  for (const tmdb_id of [1, 2, 3, 4]) {
    await supabase
      .from('list_items')
      .insert({ list_id: list.id, tmdb_id, media_type: 'tv' })
      .throwOnError();
    counts.push((await shownPosts()).length);
  }
  expect(counts).toEqual([0, 0, 1, 1]);
  await supabase.from('lists').update({ is_public: false }).eq('id', list.id).throwOnError();
  expect(await shownPosts()).toEqual([]);
});

test('a post written directly is renewed in place and can be hidden', async () => {
  await signInApp();
  const film = { tmdbId: 5, mediaType: 'movie' } as const;
  await upsertWatchedFeedPost({ ...film, rating: 6 });
  await upsertWatchedFeedPost({ ...film, rating: 8 });
  expect(await shownPosts()).toMatchObject([{ rating: 8 }]);
  await hideWatchedFeedPost(film);
  expect(await shownPosts()).toEqual([]);
});

test('a repeated follow, like or comment counts and notifies once; only the author hides a post', async () => {
  expectWarning('[feed] Post not found.');
  const author = await newMember();
  const id = randomId();
  await author.client
    .from('feed_posts')
    .insert({ id, user_id: author.id, activity_type: 'watched', title: 'Fog', rating: 8 })
    .throwOnError();
  await expect(followUser(await signInApp())).rejects.toThrow("You can't follow yourself");
  for (const write of [followUser, unfollowUser, followUser, followUser]) await write(author.id);
  expect(await getFollowingUserIds([author.id, 'nobody'])).toEqual(new Set([author.id]));
  for (const liked of [true, false, true, true]) unwrap(await toggleFeedLike(id, liked));

  const commentId = randomId();
  const restore = loseResponses('POST', 'feed_comments');
  await addFeedComment(id, 'Agreed', commentId);
  restore();
  unwrap(await addFeedComment(id, 'Agreed', commentId));

  expect((await deleteFeedPost(id)).success).toBe(false);
  const posts = unwrap(await getFollowingFeed());
  expect(posts).toMatchObject([{ like_count: 1, comment_count: 1, viewer_has_liked: true }]);
  expect(unwrap(await getFollowingFeed({ before: posts[0]?.created_at }))).toEqual([]);
  expect(unwrap(await getFeedPostComments(id))).toMatchObject([{ body: 'Agreed' }]);
  const { data: notices } = await author.client
    .from('notifications')
    .select('type')
    .order('created_at');
  expect(notices?.map(({ type }) => type)).toEqual(['new_follower', 'feed_like', 'feed_comment']);
});

test('a follower who chooses a name later is named in the notice about the follow', async () => {
  const friend = await newMember();
  const id = await signInApp();
  await followUser(friend.id);
  const name = { username: 'late_name', display_name: 'Late Name' };
  await supabase.from('profiles').update(name).eq('id', id).throwOnError();
  const { data: notice } = await friend.client.from('notifications').select().single();
  expect(notice).toMatchObject({
    title: 'Late Name started following you',
    body: '@late_name',
    payload: { ...name, follower_id: id },
  });
});

test('a follow, like, comment or hide that arrived counts although its response is lost', async () => {
  expectWarning('[feed] Network request failed');
  const other = await newMember();
  const id = randomId();
  const post = { id, user_id: await signInApp(), activity_type: 'watched', title: 'Fog' } as const;
  await supabase.from('feed_posts').insert(post).throwOnError();
  const heard: boolean[] = [];
  const unsubscribe = onFollowChange(({ value }) => heard.push(value));
  const writes: [string, string, () => Promise<unknown>][] = [
    ['POST', '/follows', () => followUser(other.id)],
    ['DELETE', '/follows', () => unfollowUser(other.id)],
    ['POST', '/feed_likes', () => toggleFeedLike(id, true).then(unwrap)],
    ['DELETE', '/feed_likes', () => toggleFeedLike(id, false).then(unwrap)],
    ['POST', '/feed_comments', () => addFeedComment(id, 'Mine').then(unwrap)],
    ['PATCH', '/feed_posts', () => deleteFeedPost(id).then(unwrap)],
  ];
  for (const [method, path, write] of writes) {
    const unsent = write().finally(interceptRequests(method, path, lostConnection));
    expect(await unsent.catch(errorMessage)).toBe(translate('common.connectionFailed'));
    await write().finally(loseResponses(method, path));
  }
  unsubscribe();
  // Each one shows at once; the failed ones are taken back, those that arrived stay.
  expect(heard).toEqual([true, false, true, true, false, true, false, false]);
});

test('a follow shows wherever the member is read while it is being saved', async () => {
  const other = await newMember();
  await signInApp();
  const reads = holdResponses('GET', '/follows');
  const overtaken = getFollowingUserIds([other.id]);
  await reads.arrival;
  await followUser(other.id);
  reads.release();
  expect(await overtaken).toEqual(new Set([other.id]));

  const writes = holdResponses('DELETE', '/follows');
  const unfollow = unfollowUser(other.id);
  const refused = followUser('nobody').catch(errorMessage);
  expect(await getFollowingUserIds([other.id])).toEqual(new Set());
  expect(await refused).toBe('Invalid user id');
  writes.release();
  await unfollow;
  expect(await getFollowingUserIds([other.id])).toEqual(new Set());
});

test('a discover home keeps what cannot be read again, and the next member never sees it', async () => {
  await signInApp();
  const home = await getDiscoverHome();
  expect(home.similar_taste?.insufficient_data).toBe(true);
  expect(home.top_users).toMatchObject({ has_more: true, items: { length: 8 } });
  const restoreAll = interceptRequests('POST', 'get_discover_section', badRequest);
  await expect(getDiscoverHome({ force: true })).rejects.toThrow('refused');
  restoreAll();
  expect(await getDiscoverHome()).toBe(home);

  expectWarning('[discover] a section failed: refused');
  const restore = interceptRequests('POST', 'get_discover_section', () => {
    restore();
    return badRequest();
  });
  const partly = await getDiscoverHome({ force: true });
  expect(partly).toEqual(home);
  expect(await getDiscoverHome()).not.toBe(partly);
  await signInApp();
  expect(getDiscoverHomeCache()).toBeNull();
});

test('a profile is found by its whole name in any case, or by its id after a rename', async () => {
  await signInApp();
  const ava = await fetchPublicProfile('AVA_LIN');
  expect(ava).toMatchObject({ username: 'ava_lin', tasteMatch: null, isSelf: false });
  expect(await fetchPublicProfile('ava%')).toBeNull();
  expect(await fetchPublicProfile('old_name', { userId: ava?.id ?? '' })).toEqual(ava);
});

test('the people search takes wildcards as plain characters', async () => {
  await signInApp();
  const find = async (p_query: string) =>
    (await supabase.rpc('search_discover_people', { p_query }).throwOnError()).data;
  expect(await find('@VA_LI')).toMatchObject({ items: [{ username: 'ava_lin' }] });
  for (const query of ['av%lin', 'a_a_lin', 'ava\\_lin', 'ava\\']) {
    expect(await find(query)).toMatchObject({ items: [] });
  }
});

test("an episode's post opens its page while TMDB is still silent", async () => {
  const { tmdb_id } = await addToLibrary(await signInApp(), { title: 'Harbour' });
  const restore = interceptRequests('POST', '/tmdb-proxy', () => new Promise(() => {}));
  const navigation = { navigate: jest.fn(), isFocused: () => true };
  const post = { media_type: 'tv', title: 'Harbour', poster_path: null, season_number: 1 } as const;
  await openTitle(navigation, { ...post, tmdb_id, episode_number: 2 });
  await openTitle(navigation, { ...post, tmdb_id: tmdb_id + 1, episode_number: 2 });
  restore();
  expect(navigation.navigate.mock.calls).toMatchObject([
    ['EpisodeDetail', { item: { tmdb_id }, seasonNumber: 1, episode: { episode_number: 2 } }],
    ['ShowDetail', { result: { id: tmdb_id + 1 } }],
  ]);
});

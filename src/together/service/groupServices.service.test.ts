import { supabase } from '@/core/backend/supabase';
import { ensureI18nSync } from '@/i18n/i18n';
import { signInApp } from '@backend/testing/appMember';
import { type Member, newMember, serviceClient } from '@backend/testing/client';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
} from '@backend/testing/requests';

import { getGroupActivity } from './activity';
import {
  getGroupDetailCache,
  getTogetherHomeCache,
  rememberJoinedGroupOnHome,
  setGroupDetailCache,
} from './caches';
import {
  createGroup,
  deleteGroup,
  findSimilarPublicGroups,
  getGroup,
  getMyGroups,
  updateGroup,
} from './groups';
import { createInvite, joinWithInvite, previewInvite } from './invites';
import { getItemProgress, listGroupItemFeedback, setItemProgress } from './itemProgress';
import {
  addGroupItem,
  addToUpNext,
  ensureGroupItem,
  getGroupItems,
  markGroupItemCompleted,
  removeFromUpNext,
  setCurrentlyWatching,
} from './items';
import { approveMember, getGroupMembers, getMyMembership, removeGroupMember } from './members';
import {
  castVote,
  choosePollWinner,
  closePoll,
  createPoll,
  createTiebreakerPoll,
  extendPoll,
  getActivePoll,
  getOpenPoll,
  getPollDetail,
} from './polls';
import {
  completeWatchNight,
  createWatchNight,
  getActiveWatchNight,
  setWatchNightRsvp,
  startWatchNight,
} from './watchNights';

const service = serviceClient();
const refusal = (name: string) => ({ key: `together.rpc.${name}` });

let userId: string;
let friend: Member;

beforeAll(async () => {
  await ensureI18nSync().changeLanguage('en');
  userId = await signInApp();
  friend = await newMember();
});

/** The user's private group with the friend in it and two films. */
async function newGroup() {
  const { id } = await createGroup({ name: 'Night owls', mediaScope: 'movies' });
  const { invite_code } = await createInvite(id);
  await friend.client.rpc('together_join_with_invite', { p_code: invite_code }).throwOnError();
  const ferry = await addGroupItem(id, { tmdbId: 1, title: 'Ferry' });
  const reef = await addGroupItem(id, { tmdbId: 2, title: 'Reef' });
  const startPoll = async (endsAt?: string) => {
    await createPoll(id, { question: ' Next? ', optionItemIds: [reef.id, ferry.id], endsAt });
    return (await getActivePoll(id))!;
  };
  const statuses = async () => (await getGroupItems(id)).reverse().map((item) => item.status);
  const log = async (limit: number) =>
    (await getGroupActivity(id, { limit })).map((entry) => entry.activity_type);
  return { id, ferry, reef, startPoll, statuses, log };
}

test('a public group takes requests up to its limit, and its owner may have only one', async () => {
  const { id } = await createGroup({ name: 'Open house', visibility: 'public' });
  await expect(createGroup({ name: 'Annex', visibility: 'public' })).rejects.toMatchObject(
    refusal('publicGroupLimit'),
  );
  await updateGroup(id, { join_approval_required: true, member_limit: 2 });
  const late = await newMember();
  for (const { client } of [friend, friend, late]) {
    await client.rpc('together_request_join', { p_group_id: id }).throwOnError();
  }
  await approveMember(id, friend.id);
  // Another manager's page still shows the request.
  await approveMember(id, friend.id);
  await removeGroupMember(id, friend.id, 'pending');
  await expect(approveMember(id, late.id)).rejects.toThrow('This group is full.');
  expect(await getGroupMembers(id)).toMatchObject([
    { role: 'owner', profile: { id: userId } },
    { user_id: late.id, status: 'pending' },
    { user_id: friend.id, status: 'active' },
  ]);
  await removeGroupMember(id, friend.id, 'active');
  expect((await getGroupActivity(id)).map((entry) => entry.activity_type).reverse()).toEqual([
    'group_created',
    'join_requested',
    'join_requested',
    'member_joined',
    'member_removed',
  ]);
  expect(await findSimilarPublicGroups('open HO')).toMatchObject([{ id }]);
  await deleteGroup(id);
  expect(await findSimilarPublicGroups('open HO')).toEqual([]);
  expect(await getMyGroups()).toEqual([]);
});

test('settings that are being saved are read as saved, unless the save is refused', async () => {
  const { id } = await newGroup();
  const reads = holdResponses('GET', '/groups');
  const overtaken = getGroup(id);
  await reads.arrival;
  const saves = [updateGroup(id, { description: 'Late' }), updateGroup(id, { member_limit: 9 })];
  reads.release();
  expect(await overtaken).toMatchObject({ description: 'Late', member_limit: 9 });
  await Promise.all(saves);

  const restore = interceptRequests('PATCH', '/groups', badRequest);
  const refused = updateGroup(id, { description: 'Never' });
  await expect(refused.finally(restore)).rejects.toThrow();
  expect(await getGroup(id)).toMatchObject({ description: 'Late', member_limit: 9 });
});

test('an invite is reused, accepted in any case, used up, and brings no removed member back', async () => {
  const { data: group } = await friend.client
    .rpc('together_create_group', { p_name: 'Attic' })
    .throwOnError();
  const invite = async (p_max_uses?: number) => {
    const made = friend.client.rpc('together_create_invite', { p_group_id: group.id, p_max_uses });
    return ((await made).data as { invite_code: string }).invite_code;
  };
  const [code, lasting] = [await invite(1), await invite()];
  expect(await invite(1)).toBe(code);
  expect(await previewInvite(` ${code.toUpperCase()} `)).toMatchObject({
    group: { name: 'Attic' },
    membership: null,
  });
  expect(await joinWithInvite(code)).toEqual({ group_id: group.id });
  expect(await getMyMembership(group.id)).toMatchObject({ status: 'active', is_admin: false });
  await expect(previewInvite(code)).rejects.toMatchObject(refusal('inviteExhausted'));
  expect(await invite(1)).not.toBe(code);

  await friend.client
    .rpc('together_remove_member', { p_group_id: group.id, p_user_id: userId })
    .throwOnError();
  await expect(joinWithInvite(lasting)).rejects.toMatchObject(refusal('invalidInvite'));
  expect(await joinWithInvite(await invite())).toEqual({ group_id: group.id });
});

test('a title moves through the pipeline and starts afresh when it is queued again', async () => {
  const { id, ferry, reef, statuses } = await newGroup();
  await expect(ensureGroupItem(id, { tmdbId: 3, mediaType: 'tv' })).rejects.toThrow('Movies only');
  await expect(addGroupItem(id, { tmdbId: 1 })).rejects.toMatchObject(refusal('alreadyInGroup'));
  expect(await ensureGroupItem(id, { tmdbId: 1 })).toEqual(ferry);

  await setCurrentlyWatching(id, reef.id);
  await setCurrentlyWatching(id, ferry.id);
  await setItemProgress(id, ferry.id, { watched: true });
  expect((await getMyGroups())[0]).toMatchObject({
    currentlyWatching: { title: 'Ferry' },
    memberAvatars: [{ id: userId }, { id: friend.id }],
    watchProgress: { watchedCount: 1, percent: 50 },
  });

  // Another manager's page still shows it in the queue, or as a pick.
  expect(await markGroupItemCompleted(id, ferry.id, 'candidate')).toBeNull();
  await markGroupItemCompleted(id, ferry.id, 'currently_watching');
  await setCurrentlyWatching(id, ferry.id);
  expect(await removeFromUpNext(id, ferry.id)).toBeNull();
  expect(await addToUpNext(id, ferry.id, 'suggested')).toBeNull();
  expect(await statuses()).toEqual(['completed', 'candidate']);
  expect(await getItemProgress(id, ferry.id)).toMatchObject([{ watched: true }]);
  // The friend is quicker than the response, and begins the title anew.
  const move = holdResponses('PATCH', '/group_items');
  const queueing = addToUpNext(id, ferry.id, 'completed');
  await move.arrival;
  const progress = { group_id: id, group_item_id: ferry.id, user_id: friend.id };
  await friend.client.from('group_item_progress').insert(progress).throwOnError();
  move.release();
  await queueing;
  expect(await statuses()).toEqual(['candidate', 'candidate']);
  expect(await getItemProgress(id, ferry.id)).toMatchObject([{ user_id: friend.id }]);
});

test("the current title's feedback is that of the active members who said something", async () => {
  const { id, ferry } = await newGroup();
  const stranger = await newMember();
  const said = (user_id: string, rating: number | null, share_to_feed = true) => ({
    user_id,
    rating,
    share_to_feed,
    tmdb_id: 1,
    media_type: 'movie',
    season_number: 0,
    episode_number: share_to_feed ? 0 : (rating ?? 0),
  });
  const feedback = () => service.from('episode_activity');
  await feedback()
    .insert([
      said(friend.id, 8),
      said(friend.id, 7, false),
      said(userId, null),
      said(stranger.id, 3),
    ])
    .throwOnError();
  expect(await listGroupItemFeedback(id, ferry.id)).toEqual([]);
  await setCurrentlyWatching(id, ferry.id);
  const ratings = async () => (await listGroupItemFeedback(id, ferry.id)).map((row) => row.rating);
  expect(await ratings()).toEqual([8]);
  // Told to the group, not to the feed. Who joins later had told neither.
  await feedback()
    .insert([said(friend.id, 9, false), said(stranger.id, 2, false)])
    .throwOnError();
  expect(await ratings()).toEqual([9, 8]);
  const p_code = (await createInvite(id)).invite_code;
  await stranger.client.rpc('together_join_with_invite', { p_code }).throwOnError();
  expect((await ratings()).sort()).toEqual([3, 8, 9]);
});

type Group = Awaited<ReturnType<typeof newGroup>>;

/** Ends a poll in which the user and the friend have voted for different titles. */
async function tie({ startPoll }: Group) {
  const { id, options } = await startPoll();
  const [reef, ferry] = [options[0]!.id, options[1]!.id];
  await castVote(id, ferry);
  await castVote(id, reef);
  await friend.client
    .rpc('together_cast_vote', { p_poll_id: id, p_option_id: ferry })
    .throwOnError();
  await expect(startPoll()).rejects.toMatchObject(refusal('pollAlreadyActive'));
  await closePoll(id);
  return { id, reef, ferry };
}

test('a tie stays open until it is settled, by hand or by a second poll', async () => {
  const group = await newGroup();
  const { id, reef, ferry } = await tie(group);
  expect(await group.log(4)).toEqual(['poll_tied', 'poll_voted', 'poll_voted', 'poll_created']);
  await expect(castVote(id, ferry)).rejects.toMatchObject(refusal('pollClosed'));
  await expect(extendPoll(id)).rejects.toMatchObject(refusal('cannotExtend'));
  expect(await getOpenPoll(group.id)).toMatchObject({ id, result: { tie: true } });

  const second = await createTiebreakerPoll(id);
  expect(await getOpenPoll(group.id)).toMatchObject({
    id: second.id,
    question: 'Next?',
    options: [{ item: { title: 'Reef' } }, { item: { title: 'Ferry' } }],
  });
  // Nobody has voted in it.
  await closePoll(second.id);
  expect(await getOpenPoll(group.id)).toMatchObject({ id });
  await choosePollWinner(id, ferry);
  expect(await getOpenPoll(group.id)).toBeNull();
  // The choice adds no vote.
  expect(await getPollDetail(id)).toMatchObject({
    creator: { id: userId },
    myVote: { option_id: reef },
    result: { tie: false, winner: { id: ferry, percent: 50, voters: [{ id: friend.id }] } },
  });
  expect(await group.statuses()).toEqual(['candidate', 'suggested']);
});

async function pollWithWinner({ startPoll }: Group) {
  const { id, options } = await startPoll();
  await castVote(id, options[0]!.id);
  await closePoll(id);
}

test.each([
  ['another poll has a winner', pollWithWinner],
  ['one of its titles is queued', ({ id, reef }: Group) => addToUpNext(id, reef.id, 'suggested')],
])('a tie is settled once %s', async (_case, settle) => {
  const group = await newGroup();
  await tie(group);
  await settle(group);
  expect(await getOpenPoll(group.id)).toBeNull();
});

test('a poll whose response is lost counts as started, unless it was refused', async () => {
  const { id, ferry, reef } = await newGroup();
  const start = (endsInDays: number) =>
    createPoll(id, { question: 'Next?', optionItemIds: [ferry.id, reef.id], endsInDays });
  const restore = loseResponses('POST', 'together_create_poll');
  const [first, second] = [await start(1).catch(String), await start(2).catch(String)];
  restore();
  expect(first).toMatchObject({ status: 'active' });
  expect(second).toContain('Network request failed');
});

test('reading an overdue poll ends it; without votes it can be extended and won', async () => {
  const { id, reef, startPoll, statuses, log } = await newGroup();
  await setItemProgress(id, reef.id, { watched: true });
  await markGroupItemCompleted(id, reef.id, 'suggested');
  const poll = await startPoll('2020-01-01T00:00:00Z');
  expect([poll.status, await log(1)]).toEqual(['closed', ['poll_expired']]);

  await extendPoll(poll.id);
  await castVote(poll.id, poll.options[0]!.id);
  await closePoll(poll.id);
  expect(await statuses()).toEqual(['suggested', 'candidate']);
  expect(await getItemProgress(id, reef.id)).toEqual([]);
});

test('the winner of a poll that the group has watched meanwhile keeps its progress', async () => {
  const { id, reef, startPoll, statuses } = await newGroup();
  const poll = await startPoll();
  await castVote(poll.id, poll.options[0]!.id);
  await setCurrentlyWatching(id, reef.id);
  await setItemProgress(id, reef.id, { watched: true });
  await markGroupItemCompleted(id, reef.id, 'currently_watching');
  await closePoll(poll.id);
  expect(await statuses()).toEqual(['suggested', 'completed']);
  expect(await getItemProgress(id, reef.id)).toMatchObject([{ watched: true }]);
});

test('a watch night runs from its schedule to a completed title, and the others are told', async () => {
  const { id, ferry, reef, statuses } = await newGroup();
  const schedule = (scheduledAt: string) =>
    createWatchNight(id, { groupItemId: ferry.id, scheduledAt });
  await setCurrentlyWatching(id, reef.id);
  await expect(schedule('2020-01-01T20:00:00Z')).rejects.toMatchObject(refusal('invalidSchedule'));
  await schedule('2099-01-01T20:00:00Z');
  await expect(schedule('2099-01-02T20:00:00Z')).rejects.toMatchObject(
    refusal('watchNightAlreadyActive'),
  );

  const night = (await getActiveWatchNight(id))!;
  await setWatchNightRsvp(night.id, 'maybe');
  await setWatchNightRsvp(night.id, 'in');
  await startWatchNight(night.id);
  await expect(startWatchNight(night.id)).rejects.toMatchObject(refusal('watchNightNotScheduled'));
  expect(await getActiveWatchNight(id)).toMatchObject({
    status: 'live',
    inCount: 1,
    myRsvp: { status: 'in' },
  });
  await completeWatchNight(night.id);
  expect([await getActiveWatchNight(id), await statuses()]).toEqual([
    null,
    ['completed', 'candidate'],
  ]);

  const notices = async (client: Member['client']) => {
    const inbox = client.from('notifications').select().eq('type', 'together').order('created_at');
    const { data } = await inbox.throwOnError();
    return data
      .filter(({ payload }) => JSON.stringify(payload).includes(id))
      .map(({ body }) => body);
  };
  expect(await notices(friend.client)).toEqual([
    'Now watching Reef.',
    'A watch night has been scheduled for Ferry.',
    'The watch night for Ferry has started.',
    'The watch night for Ferry is over.',
  ]);
  expect(await notices(supabase as never)).toEqual([]);
});

test("the next account does not see the previous one's cached groups", async () => {
  const group = await createGroup({ name: 'Secret' });
  rememberJoinedGroupOnHome(group);
  setGroupDetailCache(group.id, { group });
  userId = await signInApp();
  expect([getTogetherHomeCache(), getGroupDetailCache(group.id)]).toEqual([null, null]);
});

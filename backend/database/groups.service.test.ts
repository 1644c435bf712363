import type { NewRow } from '@/core/backend/database';

import { newMember, serviceClient } from '../testing/client';

const service = serviceClient();

async function newGroup(group: Partial<NewRow<'groups'>> = {}) {
  const [owner, member, stranger] = await Promise.all([newMember(), newMember(), newMember()]);
  const { data } = await service
    .from('groups')
    .insert({ name: 'Night owls', owner_id: owner.id, ...group })
    .select()
    .single()
    .throwOnError();
  await service
    .from('group_members')
    .insert([
      { group_id: data.id, user_id: owner.id, role: 'owner', status: 'active' },
      { group_id: data.id, user_id: member.id, role: 'member', status: 'active' },
      { group_id: data.id, user_id: stranger.id, role: 'member', status: 'pending' },
    ])
    .throwOnError();
  return { id: data.id, owner, member, stranger };
}

test('a private group and its rows are visible to its active members only', async () => {
  const { id, owner, member, stranger } = await newGroup();
  const log = { group_id: id, user_id: owner.id, activity_type: 'group_created' };
  await service.from('group_activity').insert(log).throwOnError();

  const seenBy = async ({ client }: typeof owner) => {
    const [groups, members, activity] = await Promise.all([
      client.from('groups').select('member_count').eq('id', id),
      client.from('group_members').select('id').eq('group_id', id),
      client.from('group_activity').select('id').eq('group_id', id),
    ]);
    return [groups.data?.[0]?.member_count, members.data?.length, activity.data?.length];
  };
  expect(await seenBy(member)).toEqual([2, 3, 1]);
  expect(await seenBy(stranger)).toEqual([undefined, 1, 0]);

  const rename = ({ client }: typeof owner) =>
    client.from('groups').update({ name: 'Early birds' }).eq('id', id).select('name');
  expect((await rename(member)).data).toEqual([]);
  expect((await rename(owner)).data).toEqual([{ name: 'Early birds' }]);
  const promote = owner.client.from('groups').update({ discoverable: true }).eq('id', id);
  expect((await promote).error?.code).toBe('42501');

  await service.from('groups').update({ status: 'deleted' }).eq('id', id).throwOnError();
  expect(await seenBy(owner)).toEqual([undefined, 1, 0]);
  const item = { group_id: id, tmdb_id: 1, media_type: 'tv', added_by: member.id };
  expect((await member.client.from('group_items').insert(item)).error?.code).toBe('42501');
});

test('members suggest titles that fit the group, managers move them on', async () => {
  const { id, owner, member, stranger } = await newGroup({ media_scope: 'tv' });
  const suggest = ({ client, id: added_by }: typeof owner, media_type = 'tv') =>
    client
      .from('group_items')
      .insert({ group_id: id, tmdb_id: 1, media_type, added_by })
      .select('id')
      .single();
  const item = (await suggest(member)).data?.id ?? '';
  expect((await suggest(owner)).error?.message).toContain('group_items');
  expect((await suggest(owner, 'movie')).error?.message).toBe('media_scope_mismatch');
  expect((await suggest(stranger)).error?.code).toBe('42501');

  const move = ({ client }: typeof owner, status: string) =>
    client.from('group_items').update({ status }).eq('id', item).select('status');
  expect((await move(member, 'candidate')).data).toEqual([]);
  expect((await move(owner, 'candidate')).data).toEqual([{ status: 'candidate' }]);
  expect((await move(owner, 'currently_watching')).error?.code).toBe('42501');
  const takeBack = member.client.from('group_items').delete().eq('id', item).select('id');
  expect((await takeBack).data).toEqual([]);

  const progress = ({ client, id: user_id }: typeof owner) =>
    client
      .from('group_item_progress')
      .upsert(
        { group_id: id, group_item_id: item, user_id, watched: true },
        { onConflict: 'group_item_id,user_id' },
      );
  expect((await progress(member)).error).toBeNull();
  expect((await progress(stranger)).error?.code).toBe('42501');
});

test('a pick that a poll or a watch night uses cannot be taken back, and neither by a former member', async () => {
  const { id, owner, member } = await newGroup();
  const titles = [1, 2, 3, 4].map((tmdb_id) => ({
    ...{ group_id: id, tmdb_id, media_type: 'tv', added_by: member.id },
  }));
  const { data } = await service.from('group_items').insert(titles).select('id').throwOnError();
  const [polled = '', planned = '', voted = ''] = data.map((item) => item.id);
  const poll = { p_group_id: id, p_question: 'What next?', p_option_item_ids: [polled, voted] };
  const { data: open } = await owner.client.rpc('together_create_poll', poll).throwOnError();
  const options = owner.client.from('group_poll_options').select('id').eq('group_item_id', voted);
  const p_option_id = (await options.single().throwOnError()).data.id;
  await owner.client.rpc('together_cast_vote', { p_poll_id: open.id, p_option_id }).throwOnError();
  const scheduled = { p_scheduled_at: new Date(Date.now() + 3_600_000).toISOString() };
  const night = { p_group_id: id, p_group_item_id: planned, ...scheduled };
  await owner.client.rpc('together_create_watch_night', night).throwOnError();

  const takeBack = (item: string) =>
    member.client.from('group_items').delete().eq('id', item).select('id');
  expect((await takeBack(polled)).error?.message).toContain('is in an open poll');
  expect((await takeBack(planned)).error?.message).toContain('unfinished watch night');
  const closing = { p_poll_id: open.id, p_promote_winner: false };
  await owner.client.rpc('together_close_poll', closing).throwOnError();
  expect((await takeBack(polled)).data).toEqual([{ id: polled }]);
  await member.client.rpc('together_leave_group', { p_group_id: id }).throwOnError();
  expect((await takeBack(voted)).data).toEqual([]);
  // The last one meant nothing to anybody else.
  const left = await service.from('group_items').select('id').eq('group_id', id).throwOnError();
  expect(left.data.map((item) => item.id).sort()).toEqual([planned, voted].sort());
});

test('who leaves or is removed keeps the answers to past watch nights only', async () => {
  const { id, owner, member, stranger } = await newGroup({ visibility: 'public' });
  // The group needs no approval, so asking again ends the wait.
  await stranger.client.rpc('together_request_join', { p_group_id: id }).throwOnError();
  const title = { group_id: id, tmdb_id: 1, media_type: 'tv' };
  const item = await service.from('group_items').insert(title).select('id').single().throwOnError();
  const night = { group_id: id, group_item_id: item.data.id, scheduled_at: '2026-01-01' };
  const nights = ['completed', 'live'].map((status) => ({ ...night, status }));
  const stored = await service.from('group_watch_nights').insert(nights).select().throwOnError();
  for (const { id: watch_night_id } of stored.data) {
    const answers = [owner, member, stranger].map((one) => ({ user_id: one.id, status: 'in' }));
    await service
      .from('group_watch_night_rsvps')
      .insert(answers.map((answer) => ({ ...answer, watch_night_id })))
      .throwOnError();
  }

  await member.client.rpc('together_leave_group', { p_group_id: id }).throwOnError();
  const removal = { p_group_id: id, p_user_id: stranger.id };
  await owner.client.rpc('together_remove_member', removal).throwOnError();
  const left = stored.data.map(async ({ id: night, status }) => {
    const answers = service.from('group_watch_night_rsvps').select().eq('watch_night_id', night);
    return [status, (await answers.throwOnError()).data.length];
  });
  expect(await Promise.all(left)).toEqual([
    ['completed', 3],
    ['live', 1],
  ]);
  const log = service.from('group_activity').select('activity_type').eq('group_id', id);
  expect(
    (await log.order('created_at').throwOnError()).data.map((row) => row.activity_type),
  ).toEqual(['member_joined', 'member_left', 'member_removed']);
});

test('a removed member takes open suggestions along, and a withdrawn request its log entry', async () => {
  const group = { visibility: 'public', join_approval_required: true };
  const { id, owner, member, stranger } = await newGroup(group);
  const suggestions = [1, 2, 3, 4, 5, 6].map((tmdb_id) => ({
    ...{ group_id: id, tmdb_id, media_type: 'tv' },
    added_by: tmdb_id < 6 ? member.id : owner.id,
    status: tmdb_id === 1 ? 'candidate' : 'suggested',
  }));
  const items = await service.from('group_items').insert(suggestions).select('id').throwOnError();
  const polled = items.data.slice(2).map((item) => item.id);
  const { data: poll } = await owner.client
    .rpc('together_create_poll', {
      ...{ p_group_id: id, p_question: 'What next?', p_option_item_ids: polled },
    })
    .throwOnError();
  const options = service.from('group_poll_options').select('id').eq('group_item_id', polled[0]!);
  const p_option_id = (await options.single().throwOnError()).data.id;
  await owner.client.rpc('together_cast_vote', { p_poll_id: poll.id, p_option_id }).throwOnError();
  const removal = { p_group_id: id, p_user_id: member.id };
  await owner.client.rpc('together_remove_member', removal).throwOnError();
  const left = await service.from('group_items').select('tmdb_id').eq('group_id', id);
  expect(left.data?.map((item) => item.tmdb_id).sort()).toEqual([1, 3, 6]);

  await stranger.client.rpc('together_leave_group', { p_group_id: id }).throwOnError();
  const requests = async () => {
    const log = service.from('group_activity').select('id').eq('activity_type', 'join_requested');
    return (await log.eq('group_id', id).throwOnError()).data.length;
  };
  await stranger.client.rpc('together_request_join', { p_group_id: id }).throwOnError();
  expect(await requests()).toBe(1);
  await stranger.client.rpc('together_leave_group', { p_group_id: id }).throwOnError();
  expect(await requests()).toBe(0);
});

test('a poll counts its votes while it is open, and its maker may move the winner up', async () => {
  const { id, owner, member } = await newGroup();
  const titles = [1, 2, 3].map((tmdb_id) => ({ group_id: id, tmdb_id, media_type: 'tv' }));
  const items = (await service.from('group_items').insert(titles).select('id').throwOnError()).data;
  const poll = { group_id: id, question: 'What next?', created_by: member.id };
  const made = await service.from('group_polls').insert(poll).select('id').single().throwOnError();
  const poll_id = made.data.id;
  const rows = items.map((item) => ({ poll_id, group_item_id: item.id }));
  await service.from('group_poll_options').insert(rows).throwOnError();
  const options = async () => {
    const all = member.client.from('group_poll_options').select().eq('poll_id', poll_id);
    return (await all.order('created_at').throwOnError()).data;
  };
  const [first, second] = await options();
  expect((await options()).map((option) => option.group_item_id)).toEqual(items.map((i) => i.id));

  const vote = (user_id: string, option_id = '') => ({ poll_id, option_id, user_id });
  const votes = [vote(owner.id, first?.id), vote(member.id, second?.id)];
  await service.from('group_poll_votes').insert(votes).throwOnError();
  const moved = service.from('group_poll_votes').update({ option_id: second?.id });
  await moved.match({ poll_id, user_id: owner.id }).throwOnError();
  expect((await options()).map((option) => option.vote_count)).toEqual([0, 2, 0]);

  const moveUp = async () => {
    const all = member.client.from('group_items').update({ status: 'candidate' });
    return (await all.eq('group_id', id).select('id')).data;
  };
  expect(await moveUp()).toEqual([]);
  const closed = { status: 'closed', winner_option_id: second?.id };
  await service.from('group_polls').update(closed).eq('id', poll_id).throwOnError();
  await service.from('group_poll_votes').delete().eq('poll_id', poll_id).throwOnError();
  expect((await options()).map((option) => option.vote_count)).toEqual([0, 2, 0]);
  expect(await moveUp()).toEqual([{ id: second?.group_item_id }]);
});

test('a tick reaches the groups that are watching the title now', async () => {
  const { id, member, stranger } = await newGroup();
  const { id: other } = await newGroup();
  const joined = { group_id: other, user_id: member.id };
  await service.from('group_members').insert(joined).throwOnError();
  const title = { tmdb_id: 5, media_type: 'tv' };
  const current = { ...title, status: 'currently_watching' };
  await service
    .from('group_items')
    .insert([
      { ...current, group_id: id },
      { ...title, status: 'candidate', group_id: other },
    ])
    .throwOnError();

  type Columns = Partial<NewRow<'watchlist'>>;
  const add = ({ client, id: user_id }: typeof member, columns: Columns) =>
    client
      .from('watchlist')
      .insert({ user_id, ...title, ...columns })
      .throwOnError();
  const change = (columns: Columns) =>
    member.client.from('watchlist').update(columns).eq('user_id', member.id).throwOnError();
  const added = (season: number, episode: number) => ({
    added: [{ season, episode, is_rewatch: false }],
  });
  const removed = { removed: [{ season: 1, episode: 3, is_rewatch: false }] };

  const both = ['S1E1', 'S1E2'];
  const watched = { watched_episodes: both, watch_log_changes: added(1, 2) };
  await add(stranger, watched);
  await add(member, watched);
  // An import or a repair names no ticks.
  await change({ watched_episodes: [...both, 'S1E3'], status: 'completed' });
  await change({ status: 'watching', watch_log_changes: added(1, 3) });
  await change({ watched_episodes: [...both, 'S1E3', 'S0E1'], watch_log_changes: added(0, 1) });
  await change({ watched_episodes: both, watch_log_changes: removed });
  // A group's checklist is not logged.
  await change({
    watched_episodes: [...both, 'S1E3'],
    status: 'completed',
    watch_log_changes: { unlogged: { added: ['S1E3'] } },
  });
  const pass = { rewatch_episodes: ['S1E1'], watch_log_changes: added(1, 1) };
  await change({ ...pass, status: 'rewatching' });

  const { data: log } = await service
    .from('group_activity')
    .select('group_id, user_id, activity_type, metadata')
    .in('group_id', [id, other])
    .like('activity_type', 'progress%')
    .order('created_at')
    .throwOnError();
  const entry = (activity_type: string, episode_number: number) => ({
    ...{ group_id: id, user_id: member.id, activity_type },
    metadata: { season_number: 1, episode_number },
  });
  expect(log).toEqual([
    entry('progress_watched', 2),
    entry('progress_watched', 3),
    entry('progress_unwatched', 2),
    entry('progress_watched', 3),
    entry('progress_watched', 1),
  ]);
  const progress = member.client.from('group_item_progress').select().eq('group_id', id);
  expect((await progress.throwOnError()).data).toMatchObject([
    { user_id: member.id, watched: false, watched_at: null, season_number: 1, episode_number: 1 },
  ]);
});

import { readFile } from 'node:fs/promises';

import { type Member, newMember, serviceClient } from '../testing/client';

const service = serviceClient();

const ROLES = ['stranger', 'pending', 'banned', 'member', 'manager', 'owner', 'appAdmin'] as const;
type Role = (typeof ROLES)[number];

const users = {} as Record<Role | 'applicant', Member>;

beforeAll(async () => {
  for (const role of [...ROLES, 'applicant'] as const) users[role] = await newMember();
  await service
    .from('profiles')
    .update({ is_admin: true })
    .eq('id', users.appAdmin.id)
    .throwOnError();
});

// Official groups would show in every other test's lists.
afterAll(() => service.from('groups').delete().eq('owner_id', users.owner.id).throwOnError());

type Kind = 'private' | 'official';
type State = {
  group?: { join_approval_required?: boolean };
  poll?: 'active' | 'tied' | 'empty';
  night?: 'scheduled' | 'live';
};

/** A group with one member of each standing and two titles. Polls are the owner's. */
async function newGroup(kind: Kind, state: State) {
  const [id, poll, night] = [crypto.randomUUID(), crypto.randomUUID(), crypto.randomUUID()];
  const items = [crypto.randomUUID(), crypto.randomUUID()] as const;
  const options = [crypto.randomUUID(), crypto.randomUUID()] as const;
  const code = id.slice(0, 8);
  const [group_id, created_by] = [id, users.owner.id];
  const official = kind === 'official' && { visibility: 'public', ownership_type: 'vondrel' };
  const group = { id, name: 'Rights', owner_id: created_by, ...official, ...state.group };
  const row = (user: keyof typeof users, role: string, status: string) => ({
    group_id,
    user_id: users[user].id,
    role,
    status,
  });

  await service.from('groups').insert(group).throwOnError();
  const inserts = [
    service.from('group_members').insert([
      row('owner', 'owner', 'active'),
      row('manager', 'admin', 'active'),
      row('member', 'member', 'active'),
      // A role gives no rights without an active status.
      row('pending', 'admin', 'pending'),
      row('banned', 'admin', 'banned'),
      row('applicant', 'member', 'pending'),
    ]),
    service
      .from('group_items')
      .insert(items.map((item, tmdb_id) => ({ id: item, group_id, tmdb_id, media_type: 'tv' }))),
    service.from('group_invites').insert({ group_id, invite_code: code, created_by }),
    state.poll &&
      service.from('group_polls').insert({
        ...{ id: poll, group_id, created_by, question: 'Next?' },
        status: state.poll === 'active' ? 'active' : 'closed',
      }),
    state.poll &&
      service.from('group_poll_options').insert(
        items.map((group_item_id, index) => ({
          ...{ id: options[index], poll_id: poll, group_item_id },
          vote_count: state.poll === 'tied' ? 1 : 0,
        })),
      ),
    state.night &&
      service.from('group_watch_nights').insert({
        ...{ id: night, group_id, group_item_id: items[0], scheduled_at: '2099-01-01' },
        status: state.night,
      }),
  ];
  for (const insert of inserts) await insert?.throwOnError();
  return { id, items, options, poll, night, code };
}

type Fixture = Awaited<ReturnType<typeof newGroup>>;

const group = ({ id }: Fixture) => ({ p_group_id: id });
const item = (made: Fixture) => ({ ...group(made), p_group_item_id: made.items[0] });
const applicant = (made: Fixture) => ({ ...group(made), p_user_id: users.applicant.id });
const invite = ({ code }: Fixture) => ({ p_code: code });
const poll = (made: Fixture) => ({ p_poll_id: made.poll });
const option = (made: Fixture) => ({ ...poll(made), p_option_id: made.options[0] });
const night = (made: Fixture) => ({ p_watch_night_id: made.night });

/** Who succeeds in a users' private group, and who in an official one. */
type Allowed = Record<Kind, readonly Role[]>;

const inGroup = (...roles: Role[]): Allowed => ({
  private: roles,
  official: [...roles, 'appAdmin'],
});
const EVERYONE: Allowed = { private: ROLES, official: ROLES };
const MEMBERS = inGroup('member', 'manager', 'owner');
const MANAGERS = inGroup('manager', 'owner');
const POLL_MAKERS: Allowed = { ...MANAGERS, private: ['owner'] };
const OUTSIDERS: Role[] = ['stranger', 'pending', 'appAdmin'];
const LEAVERS: Role[] = ['pending', 'member', 'manager'];

const CALLS: [name: string, Allowed, (made: Fixture) => object, State?][] = [
  ['create_group', EVERYONE, () => ({ p_name: 'Mine' })],
  ['join_group', { private: [], official: OUTSIDERS }, group],
  [
    'request_join',
    { private: [], official: OUTSIDERS },
    group,
    { group: { join_approval_required: true } },
  ],
  ['approve_member', MANAGERS, applicant],
  ['leave_group', { private: LEAVERS, official: LEAVERS }, group],
  ['remove_member', inGroup('owner'), applicant],
  ['delete_group', { private: ['owner'], official: [] }, group],
  ['create_invite', { ...MEMBERS, private: MANAGERS.private }, group],
  ['preview_invite', EVERYONE, invite],
  [
    'join_with_invite',
    { private: OUTSIDERS, official: [] },
    invite,
    { group: { join_approval_required: true } },
  ],
  ['begin_currently_watching', MANAGERS, item],
  ['clear_item_progress', MANAGERS, item],
  ['list_item_feedback', MEMBERS, item],
  [
    'touch_group_activity',
    MEMBERS,
    (made) => ({ ...group(made), p_activity_type: 'item_added', p_entity_id: made.items[0] }),
  ],
  [
    'create_poll',
    POLL_MAKERS,
    (made) => ({ ...group(made), p_question: 'Next?', p_option_item_ids: made.items }),
  ],
  [
    'add_poll_option',
    MEMBERS,
    (made) => ({ ...poll(made), p_group_item_id: made.items[0] }),
    { poll: 'active' },
  ],
  ['cast_vote', MEMBERS, option, { poll: 'active' }],
  // It only ever deletes the caller's own vote.
  ['clear_vote', EVERYONE, poll, { poll: 'active' }],
  ['close_poll', MANAGERS, poll, { poll: 'active' }],
  ['extend_poll', MANAGERS, poll, { poll: 'empty' }],
  ['create_tiebreaker_poll', POLL_MAKERS, poll, { poll: 'tied' }],
  ['choose_poll_winner', MANAGERS, option, { poll: 'tied' }],
  ['expire_poll_if_needed', { ...MEMBERS, official: ROLES }, poll, { poll: 'active' }],
  ['create_watch_night', MANAGERS, (made) => ({ ...item(made), p_scheduled_at: '2099-01-01' })],
  [
    'set_watch_night_rsvp',
    MEMBERS,
    (made) => ({ ...night(made), p_status: 'in' }),
    { night: 'scheduled' },
  ],
  ['start_watch_night', MANAGERS, night, { night: 'scheduled' }],
  ['complete_watch_night', MANAGERS, night, { night: 'live' }],
];

async function call(role: Role, name: string, parameters: object) {
  const { error } = await users[role].client.rpc(`together_${name}` as never, parameters as never);
  // Only a deliberate refusal counts, never a failed statement.
  if (error) expect(error).toMatchObject({ code: 'P0001' });
  return error?.message;
}

test('the table covers every function', async () => {
  const types = await readFile('src/core/backend/database.types.ts', 'utf8');
  const names = [...types.matchAll(/together_(\w+): \{/g)].map(([, name]) => name);
  expect(CALLS.map(([name]) => name).sort()).toEqual(names.sort());
});

test.each(
  CALLS.map(([name, allowed, parameters, state = {}]) => ({ name, allowed, parameters, state })),
)(
  'together_$name admits only those who may call it',
  async ({ name, allowed, parameters, state }) => {
    const succeeded: Record<Kind, Role[]> = { private: [], official: [] };
    for (const kind of ['private', 'official'] as const) {
      let made: Fixture | undefined;
      for (const role of ROLES) {
        made ??= await newGroup(kind, state);
        if (await call(role, name, parameters(made))) continue;
        succeeded[kind].push(role);
        // A refusal changes nothing, so only a success needs a fresh group.
        made = undefined;
      }
    }
    expect(succeeded).toEqual(allowed);
  },
);

test("a manager's rights do not reach another group's titles or a deleted group", async () => {
  const [own, other] = [
    await newGroup('private', { poll: 'active' }),
    await newGroup('private', { poll: 'active' }),
  ];
  const foreign = { ...group(own), p_group_item_id: other.items[0] };
  expect([
    await call('owner', 'begin_currently_watching', foreign),
    await call('owner', 'clear_item_progress', foreign),
    await call('owner', 'create_watch_night', { ...foreign, p_scheduled_at: '2099-01-01' }),
    await call('owner', 'add_poll_option', { ...poll(own), p_group_item_id: other.items[0] }),
    await call('owner', 'cast_vote', { ...poll(own), p_option_id: other.options[0] }),
    await call('owner', 'create_poll', {
      ...group(own),
      p_question: 'Next?',
      p_option_item_ids: other.items,
    }),
  ]).toEqual([...Array(3).fill('forbidden'), ...Array(3).fill('invalid_options')]);

  await call('owner', 'delete_group', group(own));
  expect([
    await call('owner', 'remove_member', applicant(own)),
    await call('owner', 'close_poll', poll(own)),
    await call('stranger', 'join_with_invite', invite(own)),
    await call('owner', 'expire_poll_if_needed', poll(own)),
    await call('stranger', 'expire_poll_if_needed', poll(other)),
  ]).toEqual(['forbidden', 'forbidden', 'invalid_invite', 'group_not_found', 'group_not_found']);
});

test('a completed title loses its progress in the move to Up Next itself', async () => {
  const { id: group_id, items } = await newGroup('private', {});
  const { client, id: user_id } = users.manager;
  const progress = () => client.from('group_item_progress');
  await progress().insert({ group_id, group_item_id: items[0], user_id }).throwOnError();
  const rowsLeft = [];
  for (const status of ['candidate', 'completed', 'candidate']) {
    await client.from('group_items').update({ status }).eq('id', items[0]).throwOnError();
    rowsLeft.push((await progress().select().match({ group_id })).data?.length);
  }
  expect(rowsLeft).toEqual([1, 1, 0]);
});

test("a poll's creator loses the rights over its winner on leaving the group", async () => {
  const made = await newGroup('official', { poll: 'tied' });
  const { client, id } = users.member;
  await service.from('group_polls').update({ created_by: id }).eq('id', made.poll).throwOnError();
  expect(await call('member', 'choose_poll_winner', option(made))).toBeUndefined();
  const progress = () => users.owner.client.from('group_item_progress');
  const watched = { group_id: made.id, group_item_id: made.items[0], user_id: users.owner.id };
  await progress().insert(watched).throwOnError();
  const rights = async () => [
    await call('member', 'clear_item_progress', item(made)),
    (
      await client
        .from('group_items')
        .update({ status: 'candidate' })
        .eq('group_id', made.id)
        .select('id')
    ).data,
  ];
  expect(await rights()).toEqual([undefined, [{ id: made.items[0] }]]);
  expect((await progress().select().match({ group_id: made.id })).data).toHaveLength(1);
  await call('member', 'leave_group', group(made));
  expect(await rights()).toEqual(['forbidden', []]);
});

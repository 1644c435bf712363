import {
  canCreatePoll,
  canManageGroup,
  canRemoveGroupMember,
  canShareInvite,
  formatMemberCount,
  titleFitsGroup,
} from './groupRules';

const usersGroup = { visibility: 'private', who_can_create_polls: 'owner_only', owner_id: 'owner' };
const official = { ...usersGroup, ownership_type: 'vondrel' };

test.each([
  [usersGroup, { role: 'owner' }, 'manage poll invite remove'],
  [usersGroup, { role: 'admin' }, 'manage invite'],
  [usersGroup, { role: 'admin', status: 'pending' }, ''],
  [usersGroup, { user_id: 'owner' }, 'poll'],
  [usersGroup, { is_admin: true }, ''],
  [{ visibility: 'public', who_can_create_polls: 'all_members' }, {}, 'poll invite'],
  [official, { is_admin: true }, 'manage poll invite remove'],
  [official, { is_admin: true, status: 'pending' }, 'manage remove'],
])('in %j, %j may: %s', (group, standing, rights) => {
  const viewer = { user_id: 'me', role: 'member', status: 'active', ...standing };
  const granted = [
    canManageGroup(group, viewer) && 'manage',
    canCreatePoll(group, viewer) && 'poll',
    canShareInvite(group, viewer) && 'invite',
    canRemoveGroupMember(group, viewer, { user_id: 'other', role: 'member' }) && 'remove',
  ];
  expect(granted.filter(Boolean).join(' ')).toBe(rights);
  expect(canRemoveGroupMember(group, viewer, { user_id: 'other', role: 'owner' })).toBe(false);
});

test("an anime group takes anime of both kinds, other groups their scope's kind", () => {
  const anime = { media_type: 'tv', genre_ids: [16], original_language: 'ja' };
  const fits = (group: object) =>
    [anime, { media_type: 'movie' }].map((title) => titleFitsGroup(group, title));
  expect(fits({ category: ' Anime ', media_scope: 'movies' })).toEqual([true, false]);
  expect(fits({ media_scope: 'movies' })).toEqual([false, true]);
  expect(fits({})).toEqual([true, true]);
});

test('member counts are shortened from a thousand on', () => {
  expect([null, 999, 1000, 1250, 99_999].map(formatMemberCount)).toEqual([
    '0',
    '999',
    '1k',
    '1.3k',
    '100k',
  ]);
});

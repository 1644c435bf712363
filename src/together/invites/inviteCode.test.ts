import { inviteUrl } from '@/together/service/invites';

import { normalizeInviteCode } from './inviteCode';

test.each([
  ['a code in capitals', ' ATTIC777 '],
  ['a code from a Persian keyboard', 'attic۷۷۷\u200f'],
  ['the copied link', inviteUrl('attic777')],
  ['a link that a messenger has altered', `\u2068${inviteUrl('attic777')}/?source=chat\u2069\n`],
  ['the shared message', `Join my group "Attic" on Vondrel\n\n${inviteUrl('attic777')}`],
])('an invite is found in %s', (_case, text) => {
  expect(normalizeInviteCode(text)).toBe('attic777');
});

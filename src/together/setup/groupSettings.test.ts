import type { GroupRecord } from '@/together/service/groupRecords';

import { settingsColumnsOf, settingsFormOf } from './groupSettings';

test('a new group gets every default, a later save only what was edited', () => {
  const created = { media_scope: 'tv', visibility: 'public', description: null } as GroupRecord;
  const defaults = settingsColumnsOf(settingsFormOf(created), created, created);
  expect(defaults).toMatchObject({ category: 'TV Shows', member_limit: 50, purpose: 'both' });

  // Another device may have saved the rest since the page was loaded, even for the first time.
  const group = { ...created, ...defaults, avatar_url: 'https://example.com/club.jpg' };
  for (const opened of [group, created]) {
    const form = { ...settingsFormOf(opened), description: ' Fridays ' };
    expect(settingsColumnsOf(form, opened, group)).toEqual({ description: 'Fridays' });
  }
});

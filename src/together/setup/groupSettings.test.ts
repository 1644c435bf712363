import type { GroupRecord } from '@/together/service/groupRecords';

import { settingsColumnsOf, settingsFormOf } from './groupSettings';

test('a new group gets every default, a later save only what was edited', () => {
  const created = { media_scope: 'tv', visibility: 'public', description: null } as GroupRecord;
  const defaults = settingsColumnsOf(settingsFormOf(created), created);
  expect(defaults).toMatchObject({ category: 'TV Shows', member_limit: 50, purpose: 'both' });

  // Another manager may have changed the rest since the page was loaded.
  const group = { ...created, ...defaults };
  const form = settingsFormOf(group);
  expect(settingsColumnsOf({ ...form, description: ' Fridays ' }, group)).toEqual({
    description: 'Fridays',
  });
});

import { getMyGroups } from '@/together/service/groups';
import { signInApp } from '@backend/testing/appMember';
import { loseResponses } from '@backend/testing/requests';

import { groupCreator } from './groupCreator';

test('a retry after a lost response makes no second group', async () => {
  await signInApp();
  const create = groupCreator();
  // An emoji is long enough for a name.
  const group = { name: '🦉', mediaScope: 'tv', visibility: 'private' };
  const restore = loseResponses('POST', 'together_create_group', { later: 'fail' });
  await expect(create(group)).rejects.toThrow();
  restore();
  const { id } = await create(group);
  expect(await getMyGroups()).toMatchObject([{ id }]);
});

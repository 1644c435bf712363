import { createGroup } from '@/together/service/groups';
import { listGroupItemFeedback } from '@/together/service/itemProgress';
import { addGroupItem, setCurrentlyWatching } from '@/together/service/items';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { saveGroupFeedback } from './groupFeedback';

test('stored feedback is a success although the group could not be told', async () => {
  await signInApp();
  const group = await createGroup({ name: 'Night owls' });
  const item = await addGroupItem(group.id, { tmdbId: 5, mediaType: 'tv', title: 'Ferry' });
  await setCurrentlyWatching(group.id, item.id);
  expectWarning('[together] feedback was not announced: refused');
  const restore = interceptRequests('POST', 'together_touch_group_activity', badRequest);
  const result = await saveGroupFeedback(
    item,
    { season_number: 1, episode_number: 2 },
    { rating: 8 },
  );
  restore();
  expect(result.success).toBe(true);
  expect(await listGroupItemFeedback(group.id, item.id)).toMatchObject([
    { rating: 8, episode_number: 2 },
  ]);
});

import { saveTitleFeedback } from '@/feedback/saveFeedback';
import { createGroup } from '@/together/service/groups';
import { createInvite } from '@/together/service/invites';
import { listGroupItemFeedback } from '@/together/service/itemProgress';
import { addGroupItem, setCurrentlyWatching } from '@/together/service/items';
import { signInApp } from '@backend/testing/appMember';
import { newMember } from '@backend/testing/client';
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

test('a private rating is told to the group once it is saved there, even unchanged', async () => {
  await signInApp();
  const { client } = await newMember();
  const group = await createGroup({ name: 'Night owls' });
  const { invite_code: p_code } = await createInvite(group.id);
  await client.rpc('together_join_with_invite', { p_code }).throwOnError();
  await saveTitleFeedback({ tmdbId: 6, rating: 8, shareToFeed: false });
  const item = await addGroupItem(group.id, { tmdbId: 6, mediaType: 'movie', title: 'Fog' });
  await setCurrentlyWatching(group.id, item.id);

  const key = { p_group_id: group.id, p_group_item_id: item.id };
  const told = async () => (await client.rpc('together_list_item_feedback', key)).data;
  expect(await told()).toEqual([]);
  await saveGroupFeedback(item, undefined, {});
  expect(await told()).toMatchObject([{ rating: 8 }]);
});

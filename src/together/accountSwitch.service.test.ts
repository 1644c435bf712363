import { supabase } from '@/core/backend/supabase';
import { signInApp } from '@backend/testing/appMember';
import { newMember, serviceClient } from '@backend/testing/client';
import { badRequest, lostConnection } from '@backend/testing/requests';

import { openChecklist } from './group/episodes/checklist';
import { markInLibrary, saveGroupFeedback } from './group/groupFeedback';
import type { GroupItem } from './service/groupRecords';
import { createGroup } from './service/groups';
import { setItemProgress } from './service/itemProgress';
import { addGroupItem } from './service/items';
import { groupCreator } from './setup/groupCreator';

const service = serviceClient();

afterEach(() => {
  jest.restoreAllMocks();
});

async function retryCreating() {
  const create = groupCreator();
  const group = { name: 'Early birds', mediaScope: 'tv', visibility: 'private' };
  // Neither the first try nor the search for its group gets through.
  jest.mocked(fetch).mockImplementationOnce(lostConnection).mockImplementationOnce(badRequest);
  await create(group).catch(() => create(group));
}

test.each<[string, string, (item: GroupItem) => Promise<unknown>]>([
  ['a suggestion', '/groups?', (item) => addGroupItem(item.group_id, { tmdbId: 6 })],
  [
    'a stored suggestion',
    'group_items?select=*',
    (item) => addGroupItem(item.group_id, { tmdbId: 6 }),
  ],
  [
    'a watched mark',
    '/group_item_progress',
    (item) => setItemProgress(item.group_id, item.id, { watched: true }),
  ],
  ['a library mark', '/watchlist', (item) => markInLibrary({ ...item, media_type: 'movie' })],
  [
    'feedback',
    'episode_activity?on_conflict=',
    (item) => saveGroupFeedback(item, undefined, { emotions: { funny: true } }),
  ],
  [
    'a waiting checklist',
    '/watchlist',
    (item) => Promise.allSettled([openChecklist(item, false), openChecklist(item, false)]),
  ],
  ['a retried creation', '/group_members', retryCreating],
])(
  '%s does nothing in the name of the account that signs in meanwhile',
  async (_name, path, write) => {
    const next = await newMember();
    const { session } = (await next.client.auth.getSession()).data;
    await signInApp();
    const group = await createGroup({ name: 'Night owls' });
    const item = await addGroupItem(group.id, { tmdbId: 5, mediaType: 'tv', title: 'Ferry' });
    // The backend would accept the rest of the write from a manager of the same group.
    const manager = { group_id: group.id, user_id: next.id, role: 'admin' };
    await service.from('group_members').insert(manager).throwOnError();

    const send = globalThis.fetch;
    let switched: Promise<unknown> | undefined;
    const accepted: string[] = [];
    jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
      const response = await send(address, options);
      const isNext = new Headers(options?.headers)
        .get('authorization')
        ?.endsWith(session!.access_token);
      const isWrite = (options?.method ?? 'GET') !== 'GET';
      if (isNext && isWrite && response.ok) accepted.push(String(address));
      if (!switched && String(address).includes(path))
        await (switched = supabase.auth.setSession(session!));
      return response;
    });
    await write(item).catch(() => {});
    // Lets an announcement that is not awaited arrive.
    await supabase.from('groups').select('id');

    expect(switched).toBeDefined();
    expect(accepted).toEqual([]);
  },
);

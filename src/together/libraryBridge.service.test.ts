import { supabase } from '@/core/supabase';
import { signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';

import { announceGroupItemFeedback, syncLibraryWatchToGroups } from './libraryBridge';

const service = serviceClient();

test('progress reaches the groups that are watching the title now', async () => {
  const userId = await signInApp();

  async function addGroup(status: string, membership = 'active') {
    const group = { name: 'Night owls', owner_id: userId };
    const { data } = await service.from('groups').insert(group).select().single().throwOnError();
    const member = { group_id: data.id, user_id: userId, role: 'member', status: membership };
    await service.from('group_members').insert(member).throwOnError();
    const item = { group_id: data.id, tmdb_id: 5, media_type: 'tv', title: 'Ferry', status };
    await service.from('group_items').insert(item).throwOnError();
    return data.id;
  }
  const current = await addGroup('currently_watching');
  await addGroup('candidate');
  const awaited = await addGroup('currently_watching', 'pending');

  const watch = { tmdbId: 5, mediaType: 'tv' as const, seasonNumber: 1, episodeNumber: 3 };
  const written = await syncLibraryWatchToGroups(watch);
  expect(written.map((item) => item.group_id)).toEqual([current]);
  await syncLibraryWatchToGroups({ ...watch, episodeNumber: 4, fullyWatched: true });
  const { data } = await supabase.from('group_item_progress').select().throwOnError();
  expect(data).toMatchObject([
    { episode_number: 4, watched: true, watched_at: expect.any(String) },
  ]);
  expect(await syncLibraryWatchToGroups({ ...watch, tmdbId: 0 })).toEqual([]);

  const { id } = written[0]!;
  const opinion = { rating: 8, item_title: 'Ferry' };
  await announceGroupItemFeedback(current, id, opinion);
  await expect(announceGroupItemFeedback(awaited, id, opinion)).rejects.toThrow('forbidden');
  const log = await supabase.from('group_activity').select().order('created_at').throwOnError();
  expect(log.data).toMatchObject([
    { activity_type: 'progress_watched', metadata: { season_number: 1, episode_number: 3 } },
    { activity_type: 'progress_watched', metadata: { season_number: 1, episode_number: 4 } },
    { activity_type: 'item_feedback', entity_id: id, user_id: userId, metadata: opinion },
  ]);
});

import { supabase } from '@/core/backend/supabase';
import { getEpochs } from '@/core/loading/epochs';
import { translate } from '@/i18n/i18n';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests, loseResponses } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import {
  changeFollowState,
  findCatalogEntityId,
  getFollowState,
  listFollowedEntities,
  setFollowState,
} from './followedEntities';

const actor = { entityType: 'person', tmdbId: 7, name: 'Ada', role: 'actor' } as const;
const both = { isFollowing: true, isFavorite: true };
const favorite = { isFollowing: false, isFavorite: true };
const neither = { isFollowing: false, isFavorite: false };
const storedRows = async () => (await supabase.from('followed_entities').select()).data!;

test('a flag is stamped when it turns on, and only followed rows are listed', async () => {
  await signInApp();
  await setFollowState({ ...actor, ...favorite });
  const [first] = await storedRows();
  expect(first?.followed_at).toBeNull();
  expect(await listFollowedEntities(actor)).toEqual([]);

  expect(await setFollowState({ ...actor, ...both, prev: favorite })).toEqual({ ok: true });
  expect(await storedRows()).toMatchObject([
    { favorited_at: first?.favorited_at, followed_at: expect.any(String) },
  ]);
  expect(await getFollowState(actor)).toEqual(both);
  expect(await listFollowedEntities(actor)).toMatchObject([{ name: 'Ada', is_favorite: true }]);
  expect(await listFollowedEntities({ ...actor, role: 'director' })).toEqual([]);

  await setFollowState({ ...actor, ...neither, prev: both });
  expect(await storedRows()).toEqual([]);
});

test('changing one flag keeps the stored other one and the role, or fails when that cannot be read', async () => {
  await signInApp();
  await setFollowState({ ...actor, ...favorite });
  const restore = interceptRequests('GET', '/followed_entities', badRequest);
  await expect(changeFollowState(actor, { isFollowing: true })).rejects.toThrow('refused');
  restore();
  // The person's page knows a director as an actor, or as neither.
  expect(await changeFollowState({ ...actor, role: null }, { isFollowing: true })).toEqual(both);
  expect(await getFollowState(actor)).toEqual(both);
  expect(await listFollowedEntities(actor)).toHaveLength(1);
});

test('only an accepted write makes the lists stale', async () => {
  await signInApp();
  const epochs = getEpochs(['follows']);
  expectWarning('[followedEntities] upsert failed: refused');
  const restore = interceptRequests('POST', '/followed_entities', badRequest);
  const failed = { ok: false, error: translate('common.requestFailed') };
  expect(await setFollowState({ ...actor, ...both })).toEqual(failed);
  restore();
  expect(getEpochs(['follows'])).toEqual(epochs);

  await setFollowState({ ...actor, ...both });
  expect(getEpochs(['follows'])).not.toEqual(epochs);

  await supabase.auth.signOut();
  const signedOut = { ok: false, error: 'You need to be signed in.' };
  expect(await setFollowState({ ...actor, ...both })).toEqual(signedOut);
});

test('a change whose response is lost counts; a refused one fails', async () => {
  expectWarning('[followedEntities] upsert failed');
  await signInApp();
  const epochs = getEpochs(['follows']);
  const lost = loseResponses('POST', '/followed_entities');
  const state = await changeFollowState(actor, { isFollowing: true }).finally(lost);
  expect(state).toEqual({ isFollowing: true, isFavorite: false });
  expect(getEpochs(['follows'])).not.toEqual(epochs);

  const refused = interceptRequests('POST', '/followed_entities', badRequest);
  const failure = translate('common.requestFailed');
  await expect(changeFollowState(actor, both).finally(refused)).rejects.toThrow(failure);
});

test('a network finds the page of a streaming service; a person has none', async () => {
  await signInApp();
  const services = supabase
    .from('entities')
    .select()
    .match({ kind: 'streaming', is_enabled: true });
  const { id, tmdb_id: tmdbId } = (await services.limit(1).single().throwOnError()).data;
  expect(await findCatalogEntityId({ entityType: 'network', tmdbId })).toBe(id);
  expect(await findCatalogEntityId({ entityType: 'person', tmdbId })).toBeNull();
});

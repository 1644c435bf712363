import { supabase } from '@/core/backend/supabase';
import { translate } from '@/i18n/i18n';
import { loadHomeTasteState } from '@/taste/homeTaste';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { badRequest, interceptRequests, loseResponses } from '@backend/testing/requests';

import { loadExistingSelection, saveTasteWizard } from './savedSelection';
import type { TasteSelection } from './selection';

const selection: TasteSelection = {
  genres: ['drama', 'crime', 'scifi'],
  providers: ['mubi'],
  titles: [true, true, false, false, false].map((watched, index) => ({
    tmdbId: 101 + index,
    mediaType: 'tv',
    title: `Series ${index}`,
    posterPath: null,
    watched,
  })),
  people: [{ tmdbId: 7, name: 'Ada', profilePath: null, role: 'director' }],
  dealbreakers: ['musicals'],
};

let userId: string;

async function library() {
  const { data } = await supabase
    .from('watchlist')
    .select()
    .eq('user_id', userId)
    .order('tmdb_id')
    .throwOnError();
  return data.map((row) => [row.status, row.is_favorite]);
}

const SAVED_LIBRARY = [
  ['watching', true],
  [null, true],
  ['watching', false],
  ['planned', true],
  ['planned', false],
];

beforeEach(async () => {
  userId = await signInApp();
  await addToLibrary(userId, { tmdb_id: 101 });
  await addToLibrary(userId, { tmdb_id: 103 });
  await addToLibrary(userId, { tmdb_id: 104, status: null, is_favorite: true });
});
afterEach(() => jest.restoreAllMocks());

test('the save only adds to the library, earns the badge once and loads back', async () => {
  expect(await saveTasteWizard({ ...selection, genres: [] })).toEqual({
    error: 'Some steps are still incomplete.',
  });
  expect(await loadExistingSelection()).toMatchObject({ completed: false });

  expect(await saveTasteWizard(selection)).toEqual({ ok: true, badgeUnlocked: true });
  expect(await saveTasteWizard(selection)).toEqual({ ok: true, badgeUnlocked: false });
  expect(await library()).toEqual(SAVED_LIBRARY);
  const loaded = await loadExistingSelection();
  expect(loaded).toEqual({
    completed: true,
    identity: null,
    selection: { ...selection, titles: expect.any(Array) },
  });
  expect(loaded.selection.titles.map((pick) => pick.tmdbId).sort()).toEqual([101, 102, 104]);
});

test('a wizard left open undoes nothing that was changed since', async () => {
  await saveTasteWizard({
    ...selection,
    titles: selection.titles.map((pick) => ({ ...pick, watched: true })),
  });
  const opened = (await loadExistingSelection()).selection;

  const mine = { user_id: userId };
  await saveTasteWizard({ ...opened, genres: ['drama', 'comedy', 'family'] }, { opened });
  const unmark = supabase.from('watchlist').update({ is_favorite: false });
  await unmark.match({ ...mine, tmdb_id: 101 }).throwOnError();
  await supabase
    .from('watchlist')
    .delete()
    .match({ ...mine, tmdb_id: 102 })
    .throwOnError();
  await supabase.from('followed_entities').delete().match(mine).throwOnError();

  const late = { ...opened, genres: ['drama', 'scifi', 'horror'], providers: ['mubi', 'netflix'] };
  expect(await saveTasteWizard(late, { opened })).toMatchObject({ ok: true });
  const { selection: stored } = await loadExistingSelection();
  expect(stored).toMatchObject({
    genres: ['drama', 'horror', 'comedy', 'family'],
    providers: ['mubi', 'netflix'],
    people: [],
  });
  expect(stored.titles.map((pick) => pick.tmdbId).sort()).toEqual([103, 104, 105]);

  // After a save that seemed to fail, the member takes the answer back.
  await saveTasteWizard({ ...late, providers: ['mubi'] }, { opened, failed: late });
  expect(await loadExistingSelection()).toMatchObject({ selection: { providers: ['mubi'] } });
});

test("Home's taste card asks for the wizard until it is completed", async () => {
  const access = { user_id: userId, has_access: true };
  await serviceClient().from('ai_members').insert(access).throwOnError();
  expect(await loadHomeTasteState()).toMatchObject({ phase: 'gate' });
  await saveTasteWizard(selection);
  expect(await loadHomeTasteState()).toMatchObject({ phase: 'mood' });
});

test('a title that the lookup missed does not cost the other titles', async () => {
  const restore = interceptRequests('GET', '/watchlist', async () => new Response('[]'));
  expect(await saveTasteWizard(selection)).toMatchObject({ ok: true });
  restore();
  expect(await library()).toHaveLength(5);
});

test.each([
  ['lookup', () => interceptRequests('GET', '/watchlist', badRequest)],
  ['favourite patch', () => interceptRequests('PATCH', '/watchlist', badRequest)],
  ['people upsert', () => interceptRequests('POST', '/followed_entities', badRequest)],
  ['insert response', () => loseResponses('POST', '/watchlist', { later: 'fail' })],
])('a failed %s fails the save, and the next one completes it', async (_, fail) => {
  const restore = fail();
  expect(await saveTasteWizard(selection)).toEqual({
    error: expect.stringMatching(
      `${translate('common.requestFailed')}|${translate('common.connectionFailed')}`,
    ),
  });
  restore();
  expect(await saveTasteWizard(selection)).toEqual({ ok: true, badgeUnlocked: true });
  expect(await library()).toEqual(SAVED_LIBRARY);
});

test.each(['/profiles', '/watchlist', '/followed_entities'])(
  'a failed read of %s does not pass for never having answered',
  async (path) => {
    interceptRequests('GET', path, badRequest);
    await expect(loadExistingSelection()).rejects.toMatchObject({ message: 'refused' });
  },
);

test('a save that outlasts its account writes nothing into the next one', async () => {
  const restore = interceptRequests('GET', '/watchlist', async () => {
    restore();
    userId = await signInApp();
    return new Response('[]');
  });
  expect(await saveTasteWizard(selection)).toHaveProperty('error');
  expect(await library()).toEqual([]);
  expect(await loadExistingSelection()).toMatchObject({
    completed: false,
    selection: { people: [] },
  });
});

import { supabase } from '@/core/backend/supabase';
import { demoPassword } from '@backend/demo/accounts/password';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import {
  badRequest,
  interceptRequests,
  loseResponses,
  lostConnection,
} from '@backend/testing/requests';

import { askEpisodeQuestion, rateAiAnswer } from './ask/askClient';
import { generateTasteIdentity } from './identity';
import { fetchTasteMaturity, nextActions, tasteReadiness } from './maturity';
import { fetchAiPicks, fetchRecommendations, mergeAiPicks } from './picks/recommendations';
import { MOOD_IDS } from './vocabulary';
import { loadExistingSelection } from './wizard/savedSelection';

const SERIES = { tmdb_id: 9_000_001, watched_count: 2, up_next_season: 1, up_next_episode: 3 };

async function signInWithAccess(): Promise<string> {
  const userId = await signInApp();
  await serviceClient()
    .from('ai_members')
    .insert({ user_id: userId, has_access: true })
    .throwOnError();
  return userId;
}

afterEach(() => jest.restoreAllMocks());

test('a question needs a token, access and an own row', async () => {
  const stranger = await addToLibrary(await signInApp(), SERIES);
  expect(await askEpisodeQuestion(stranger.id, 'series_premise', 'en')).toMatchObject({
    code: 'no_access',
  });
  await signInWithAccess();
  expect(await askEpisodeQuestion(stranger.id, 'series_premise', 'en')).toMatchObject({
    code: 'not_found',
  });
  const forged = await fetch(`${process.env.BACKEND_URL}/api/ai/ask`, {
    method: 'POST',
    headers: { authorization: 'Bearer a.b.c' },
  });
  expect(forged.status).toBe(401);
});

test('a recap covers only watched episodes, takes one vote and stays free past the limit', async () => {
  const userId = await signInWithAccess();
  const { id } = await addToLibrary(userId, SERIES);
  const recap = await askEpisodeQuestion(id, 'season_so_far', 'en');
  if (!('answer' in recap)) throw new Error(recap.error);
  expect(recap.answer.match(/Episode \d+/g)).toEqual(['Episode 1', 'Episode 2']);
  expect(await askEpisodeQuestion(id, 'film_premise', 'en')).toMatchObject({
    code: 'question_not_applicable',
  });

  await rateAiAnswer(recap.cacheKey, 'season_so_far', 1);
  await rateAiAnswer(recap.cacheKey, 'season_so_far', -1);
  expect((await supabase.from('ai_answer_feedback').select('vote')).data).toEqual([{ vote: -1 }]);

  await serviceClient()
    .from('ai_uses')
    .insert(Array(20).fill({ user_id: userId, feature: 'ask' }))
    .throwOnError();
  expect(await askEpisodeQuestion(id, 'moment', 'en', 12)).toMatchObject({ code: 'refused' });
  expect(await askEpisodeQuestion(id, 'season_so_far', 'en')).toEqual({ ...recap, cached: true });
});

test('the identity is stored with its language, twice a day, also when its response is lost', async () => {
  await signInWithAccess();
  const restore = loseResponses('POST', '/api/ai/identity');
  const first = await generateTasteIdentity(null, null).finally(restore);
  if (!('identity' in first)) throw new Error(first.error);
  expect(first.identity).toMatchObject({ locale: 'en' });
  const disconnect = interceptRequests('POST', '/api/ai/identity', lostConnection);
  const failed = await generateTasteIdentity(null, first.identity).finally(disconnect);
  expect(failed).toEqual({ error: expect.stringContaining('Could not reach') });
  const second = await generateTasteIdentity('fa', first.identity);
  expect(await loadExistingSelection()).toMatchObject({ ...second, identity: { locale: 'fa' } });
  expect(await generateTasteIdentity(null, null)).toEqual({
    error: expect.stringContaining('daily'),
  });
});

test('another attempt shows the name that an unanswered one has written', async () => {
  const userId = await signInWithAccess();
  const restore = loseResponses('POST', '/api/ai/identity', { later: 'fail' });
  const failed = await generateTasteIdentity(null, null).finally(restore);
  expect(failed).toEqual({ error: expect.stringContaining('Could not reach') });
  const { identity } = await loadExistingSelection();
  expect(await generateTasteIdentity(null, null, true)).toEqual({ identity });
  const { data } = await serviceClient().from('ai_uses').select('feature').eq('user_id', userId);
  expect(data).toHaveLength(1);
});

test('the demo member has a mature taste and twelve picks for every mood', async () => {
  await supabase.auth.signInWithPassword({ email: 'demo@vondrel.test', password: demoPassword() });
  const maturity = await fetchTasteMaturity();
  expect(maturity.score).toBeGreaterThanOrEqual(50);
  expect(tasteReadiness(maturity).gettingStarted).toBe(false);
  expect(nextActions(maturity).map(({ key }) => key)).toContain('ratings');
  for (const mood of MOOD_IDS) {
    const { items } = mergeAiPicks(
      await fetchRecommendations(mood),
      await fetchAiPicks(mood, null),
    );
    const fromModel = items.filter(({ source }) => source === 'ai');
    expect([mood, items.length, fromModel.length]).toEqual([mood, 12, 6]);
  }
});

test.each([
  'no JSON',
  'null',
  '{"items": [null, 3, {"tmdbId": 4, "title": {}}], "note": {}, "identity": {"title": []}, "answer": 7}',
])('the response %s is no answer, no picks and no identity', async (body) => {
  await signInApp();
  interceptRequests('POST', '/api/ai/', async () => new Response(body));
  expect(await askEpisodeQuestion('id', 'moment', 'en')).toEqual({
    code: 'failed',
    error: 'HTTP 200',
  });
  expect(await fetchAiPicks('calm', null)).toEqual({ items: [], note: null });
  expect(await generateTasteIdentity(null, null)).toEqual({ identity: null });
});

test('picks that cannot be read do not pass for a library that has them all', async () => {
  await signInApp();
  interceptRequests('POST', '/get_my_recommendations', badRequest);
  expect(await fetchRecommendations('calm')).toMatchObject({ items: [], hasFailed: true });
});

test('a vote that waits behind a slow one is not cast for the next account', async () => {
  await signInApp();
  const restore = interceptRequests('POST', '/ai_answer_feedback', async () => {
    restore();
    await signInApp();
    return new Response(null, { status: 201 });
  });
  const votes = [rateAiAnswer('key', 'moment', 1), rateAiAnswer('key', 'moment', -1)];
  expect(await Promise.all(votes)).toEqual([{ ok: true }, { error: expect.any(String) }]);
  expect((await supabase.from('ai_answer_feedback').select()).data).toEqual([]);
});

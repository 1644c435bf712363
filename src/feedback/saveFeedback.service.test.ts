import { supabase } from '@/core/backend/supabase';
import { signInApp } from '@backend/testing/appMember';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import {
  getShowActivity,
  getTitleActivity,
  markEpisodeUnwatched,
  markEpisodeWatched,
  markTitleWatched,
} from './episodeActivity';
import { deleteReview, writeReview } from './ownReview';
import { saveEpisodeFeedback, saveTitleFeedback } from './saveFeedback';

let userId: string;
let tmdbId = 700;

beforeAll(async () => {
  userId = await signInApp();
});
beforeEach(() => {
  tmdbId += 1;
});

const episode = () => ({ tmdbId, seasonNumber: 2, episodeNumber: 3, title: 'Tidewater Line' });

async function comments() {
  const { data } = await supabase
    .from('comments')
    .select('season, episode, body')
    .eq('tmdb_id', tmdbId)
    .throwOnError();
  return data;
}

test('a thought is a public comment that follows its changes and goes with it', async () => {
  await saveEpisodeFeedback({ ...episode(), comment: '  Slow start.  ' });
  expect(await comments()).toEqual([{ season: 2, episode: 3, body: 'Slow start.' }]);
  await saveEpisodeFeedback({ ...episode(), comment: 'x'.repeat(600) });
  expect(await comments()).toEqual([{ season: 2, episode: 3, body: 'x'.repeat(500) }]);
  const { data } = await saveEpisodeFeedback({ ...episode(), comment: '   ', rating: 11 });
  expect(data).toMatchObject({ comment: null, public_comment_id: null, rating: null });
  expect(await comments()).toEqual([]);
});

test('a rating whose response is lost counts and reaches the journal', async () => {
  const save = saveEpisodeFeedback({ ...episode(), rating: 8 });
  const { data } = await save.finally(loseResponses('POST', '/episode_activity'));
  expect(data?.rating).toBe(8);
  const journal = await supabase.from('user_activity').select('type').eq('tmdb_id', tmdbId);
  expect(journal.data).toEqual([{ type: 'rated' }]);
});

test('saving again after a lost response publishes the thought once', async () => {
  expectWarning('[episodeActivity] Network request failed');
  const restore = loseResponses('POST', '/comments', { later: 'fail' });
  const feedback = { ...episode(), comment: 'Slow start.' };
  expect((await saveEpisodeFeedback(feedback)).success).toBe(false);
  restore();
  await saveEpisodeFeedback(feedback);
  expect(await comments()).toHaveLength(1);
});

/** Too long for feedback, so it is a review alone. */
const LONG = 'Long and loved. '.repeat(40);

/** Feedback on a film, what the member has made of its review since, and what the sheet changes next. */
test.each([
  ['new stars leave the text alone', {}, { body: 'Long.' }, { rating: 7 }, ['Long.', 7]],
  ['unchanged feedback changes nothing', {}, { body: 'Long.', score: 6 }, {}, ['Long.', 6]],
  ['a new thought replaces its copy', {}, {}, { comment: 'Great!' }, ['Great!', 9]],
  ['but no other text', {}, { body: LONG, score: 6 }, { comment: 'Great!' }, [LONG, 6]],
  ['the first stars bring the thought', { rating: null }, {}, { rating: 8 }, ['Fun!', 8]],
  ['a deleted review stays deleted', {}, null, { comment: 'Great!' }, null],
  ['and comes back without its text', {}, null, { rating: 8 }, ['', 8]],
])("a film's review: %s", async (_case, first, since, next, expected) => {
  const reviews = () => supabase.from('reviews');
  const film = { tmdbId, title: 'Saffron Engine' };
  await saveTitleFeedback({ ...film, rating: 9, comment: 'Fun!', ...first });
  if (!since) await reviews().delete().eq('tmdb_id', tmdbId);
  else if ('body' in since) await reviews().update(since).eq('tmdb_id', tmdbId);
  await saveTitleFeedback({ ...film, ...next });
  const { data } = await reviews().select('body, score').eq('tmdb_id', tmdbId).maybeSingle();
  expect(data && [data.body, data.score]).toEqual(expected);
});

test("a film's feedback, comment and post follow its review, which makes no post", async () => {
  const film = { user_id: userId, tmdb_id: tmdbId, media_type: 'movie' } as const;
  const opinion = async () => {
    const { data: feedback } = await getTitleActivity({ tmdbId });
    const posts = supabase.from('feed_posts').select('rating, thought, reactions');
    const { data: shown } = await posts.match({ tmdb_id: tmdbId, is_shown: true }).throwOnError();
    const texts = (await comments()).map(({ body }) => body);
    return [feedback?.rating, feedback?.comment, texts, shown];
  };
  await markTitleWatched({ tmdbId });
  await writeReview({ ...film, score: 8 });
  expect(await opinion()).toEqual([8, null, [], []]);

  await saveTitleFeedback({ tmdbId, rating: 9, comment: 'Fun!', emotions: { funny: true } });
  const { id } = await writeReview({ ...film, score: 2, body: 'Dull.' });
  const reactions = ['funny'];
  const post = { rating: 2, thought: 'Dull.', reactions };
  expect(await opinion()).toEqual([2, 'Dull.', ['Dull.'], [post]]);

  await deleteReview(id);
  expect(await opinion()).toEqual([null, null, [], [{ rating: null, thought: null, reactions }]]);
  await writeReview({ ...film, score: 3 });
  expect(await opinion()).toEqual([3, null, [], [{ rating: 3, thought: null, reactions }]]);
});

test("a film's rating that did not reach its review is not saved, and the next try copies it", async () => {
  expectWarning('[episodeActivity] refused');
  const save = () => saveTitleFeedback({ tmdbId, rating: 9 });
  const refused = save().finally(interceptRequests('POST', '/reviews', badRequest));
  expect(await refused).toMatchObject({ success: false });
  expect(await save()).toMatchObject({ success: true });
  const { data } = await supabase.from('reviews').select('score').eq('tmdb_id', tmdbId);
  expect(data).toEqual([{ score: 9 }]);
});

test.each([
  ['a copy of the thought is emptied', null, 9, ''],
  ['also when the rating goes with it', null, null, ''],
  ['a text written since stays', LONG, 9, LONG],
])("deleting a film's thought: in its review %s", async (_case, rewritten, rating, body) => {
  const reviews = () => supabase.from('reviews');
  await saveTitleFeedback({ tmdbId, rating: 9, comment: 'Oops, "too" much (really).' });
  if (rewritten) await reviews().update({ body: rewritten }).eq('tmdb_id', tmdbId);
  await saveTitleFeedback({ tmdbId, rating, comment: '' });
  expect((await reviews().select('body').eq('tmdb_id', tmdbId)).data).toEqual([{ body }]);
});

test('a film and a series with the same id keep their own feedback', async () => {
  const series = { tmdbId, mediaType: 'tv', rating: 5, comment: 'On the series.' } as const;
  await saveTitleFeedback(series);
  await saveTitleFeedback({ tmdbId, mediaType: 'movie', comment: 'On the film.' });
  await markTitleWatched({ tmdbId, mediaType: 'movie' });
  expect((await getTitleActivity(series)).data).toMatchObject({
    rating: 5,
    comment: 'On the series.',
    watched_at: null,
  });
  const { data } = await supabase.from('comments').select('media_type, body').eq('tmdb_id', tmdbId);
  expect(data).toHaveLength(2);
  expect(data).toContainEqual({ media_type: 'tv', body: 'On the series.' });
  expect(data).toContainEqual({ media_type: 'movie', body: 'On the film.' });
});

test('a rating meets the watched mark, or its removal, on the way', async () => {
  const rateDuring = async (change: () => Promise<unknown>) => {
    const read = holdResponses('GET', '/episode_activity');
    const save = saveEpisodeFeedback({ ...episode(), rating: 8 });
    await read.arrival;
    await change();
    read.release();
    return (await save).data;
  };
  const marked = await rateDuring(() => markEpisodeWatched(episode()));
  expect(marked).toMatchObject({ rating: 8, watched_at: expect.any(String) });
  await saveEpisodeFeedback({ ...episode(), rating: null });
  const unmarked = await rateDuring(() => markEpisodeUnwatched(episode()));
  expect(unmarked).toMatchObject({ rating: 8, watched_at: null });
});

test('the journal tells of a rating when it changes', async () => {
  for (const rating of [8, 8, null, 6]) await saveEpisodeFeedback({ ...episode(), rating });
  const { data } = await supabase
    .from('user_activity')
    .select('type, title, meta')
    .eq('tmdb_id', tmdbId)
    .order('created_at');
  const entry = (rating: number) => ({
    type: 'rated',
    title: 'Tidewater Line',
    meta: { rating, season: 2, episode: 3, episode_name: null },
  });
  expect(data).toEqual([entry(8), entry(6)]);
});

test('taking a watched mark back keeps what was said', async () => {
  await markEpisodeWatched(episode());
  await saveEpisodeFeedback({ ...episode(), emotions: { funny: true } });
  await markEpisodeWatched({ ...episode(), episodeNumber: 4 });
  await markTitleWatched({ tmdbId, mediaType: 'tv', watchedAt: null });
  const shown = async () => Object.keys((await getShowActivity(tmdbId)).data ?? {}).sort();
  expect(await shown()).toEqual(['S0E0', 'S2E3', 'S2E4']);
  expect((await getTitleActivity({ tmdbId, mediaType: 'tv' })).data?.watched_at).toBeNull();

  await markEpisodeUnwatched({ ...episode(), episodeNumber: 4 });
  const { data } = await markEpisodeUnwatched(episode());
  expect(data).toMatchObject({ user_id: userId, watched_at: null, emotions: ['funny'] });
  expect(await shown()).toEqual(['S0E0', 'S2E3']);
});

test('nobody signed in is an answer, not an exception', async () => {
  await supabase.auth.signOut();
  expectWarning('[episodeActivity] Not signed in.');
  const refused = { success: false, error: 'Not signed in.' };
  expect(await saveEpisodeFeedback({ ...episode(), rating: 5 })).toEqual(refused);
});

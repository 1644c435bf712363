import { act, renderHook } from '@testing-library/react-native';

import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import { supabase } from '@/core/backend/supabase';
import { HOUR_MS, MINUTE_MS } from '@/core/values/calendarDay';
import { translate } from '@/i18n/i18n';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { completePlayback } from './completePlayback';
import {
  fetchPlaybackMap,
  pausePlayback,
  resumePlayback,
  seekPlayback,
  startPlayback,
  stopPlayback,
} from './playback';
import { usePlaybackButton } from './usePlaybackButton';
import { useRowSession } from './useRowSession';

jest.mock('@/catalog/tmdb');

let userId: string;

afterEach(() => jest.useRealTimers());

beforeAll(async () => {
  userId = await signInApp();
  jest
    .mocked(getSeasonEpisodes)
    .mockResolvedValue([{ season_number: 1, episode_number: 1, runtime: 50 }]);
  jest.mocked(getTvShowRecord).mockResolvedValue({
    id: 1,
    seasons: [{ season_number: 1, episode_count: 1 }],
  });
});

const addShow = () => addToLibrary(userId, { up_next_season: 1, up_next_episode: 1 });

async function start(watchlistId: string) {
  const { session, error } = (await startPlayback(watchlistId)) as Awaited<
    ReturnType<typeof startPlayback>
  > & { session?: { id: string; state: string; runtimeSeconds: number } };
  if (!session) throw new Error(error);
  return session;
}

async function stored(id: string) {
  return (await supabase.from('playback_sessions').select().eq('id', id).single()).data;
}

test('a viewing is paused, resumed, moved and found again by another device', async () => {
  const show = await addShow();
  const session = await start(show.id);
  expect(session).toMatchObject({ state: 'playing', runtimeSeconds: 3000, episode: 1 });
  expect(await pausePlayback(session.id)).toMatchObject({ session: { state: 'paused' } });
  expect(await pausePlayback(session.id)).toEqual({ error: 'That session is no longer playing.' });
  expect(await seekPlayback(session.id, 600)).toMatchObject({ session: { state: 'paused' } });

  expect(await start(show.id)).toMatchObject({ id: session.id, state: 'playing' });
  expect(await resumePlayback(session.id)).toMatchObject({ session: { state: 'playing' } });
  expect([...(await fetchPlaybackMap()).keys()]).toEqual([show.id]);
  expect(await completePlayback(session.id)).toEqual({
    error: 'That episode has not finished yet.',
  });

  expect(await stopPlayback(session.id)).toEqual({ ok: true });
  expect(await stopPlayback(session.id)).toEqual({ ok: true });
  expect(await seekPlayback(session.id, 0)).toEqual({ error: 'That session has ended.' });
  expect(await completePlayback(session.id)).toEqual({ ok: true, ticked: false });
  expect(await stored(session.id)).toMatchObject({ ended_reason: 'stopped', pause_count: 1 });
  expect((await start(show.id)).id).not.toBe(session.id);
});

test('the button follows the stored session after a lost response or a stop elsewhere', async () => {
  expectWarning('[playback] button: That session has ended.');
  const { id } = await addShow();
  const { result } = renderHook(() => {
    const { session, changeSession } = useRowSession({ id, season: 1, episode: 1 });
    const props = { watchlistId: id, session, onChange: changeSession, canPlay: true };
    return { session, ...usePlaybackButton(props) };
  });
  const press = () => act(() => result.current.press());
  await press();

  const restore = loseResponses('PATCH', 'playback_sessions');
  await press();
  restore();
  expect(result.current).toMatchObject({ session: { state: 'paused' }, error: '' });

  await stopPlayback(result.current.session!.id);
  await press();
  expect(result.current).toMatchObject({ session: null, error: 'That session has ended.' });
  await press();
  expect(result.current).toMatchObject({ session: { state: 'playing' }, error: '' });
});

test('a viewing that two devices complete is ticked once, and asks for an opinion', async () => {
  const show = await addShow();
  const { id } = await start(show.id);
  await seekPlayback(id, 3000);
  const answers = await Promise.all([completePlayback(id), completePlayback(id)]);
  expect(answers.filter((answer) => answer.ok && answer.ticked)).toHaveLength(1);
  expect((await libraryRow(show.id)).watched_episodes).toEqual(['S1E1']);
  await eventually(async () => {
    const log = await supabase.from('watch_log').select('episode').eq('watchlist_id', show.id);
    expect(log.data).toEqual([{ episode: 1 }]);
    const notes = await supabase.from('notifications').select('id');
    expect(notes.data).toHaveLength(1);
  });
});

test('a viewing stands until its tick is stored', async () => {
  const show = await addShow();
  const { id } = await start(show.id);
  await seekPlayback(id, 3000);
  expectWarning('[progress] up-next bump failed: refused');

  let restore = interceptRequests('GET', '/watchlist', badRequest);
  expect(await completePlayback(id)).toEqual({ error: translate('common.requestFailed') });
  restore();
  expect(await stored(id)).toMatchObject({ state: 'playing' });

  restore = interceptRequests('PATCH', '/watchlist', badRequest);
  expect(await completePlayback(id)).toEqual({ error: 'Could not mark it watched.' });
  restore();
  expect(await stored(id)).toMatchObject({ state: 'paused', ended_reason: null });
  expect(await completePlayback(id)).toEqual({ ok: true, ticked: true });
});

test('nothing is ticked for a film that was ticked by hand meanwhile', async () => {
  const film = await addToLibrary(userId, { media_type: 'movie', status: 'planned', runtime: 1 });
  const { id } = await start(film.id);
  await seekPlayback(id, 60);
  const watched = { status: 'completed' as const, watched_count: 1 };
  await supabase.from('watchlist').update(watched).eq('id', film.id).throwOnError();
  expect(await completePlayback(id)).toEqual({ ok: true, ticked: false });
  expect(await stored(id)).toMatchObject({ state: 'abandoned', ended_reason: 'superseded' });
  expect(await startPlayback(film.id)).toEqual({ error: 'You have already watched this.' });
});

/** Ends a film's viewing in the write of its tick, as another device does. */
async function tickElsewhere(viewing: string, filmId: string) {
  const watch_log_changes = { added: [{ is_rewatch: false }], viewing };
  const tick = { status: 'completed', watched_count: 1, watch_log_changes } as const;
  await supabase.from('watchlist').update(tick).eq('id', filmId).throwOnError();
}

test.each([
  ['stops', stopPlayback, false],
  ['completes', tickElsewhere, true],
])('a viewing that another device %s while it ends is not ticked again', async (_, end, ticked) => {
  const film = await addToLibrary(userId, { media_type: 'movie', status: 'planned', runtime: 1 });
  const { id } = await start(film.id);
  await seekPlayback(id, 60);
  expectWarning('[progress] plain bump failed: This viewing has ended.');
  const { arrival, release } = holdResponses('GET', '/watchlist');
  const completion = completePlayback(id);
  await arrival;
  await end(id, film.id);
  release();
  expect(await completion).toEqual({ ok: true, ticked });
  expect((await libraryRow(film.id)).watched_count).toBe(Number(ticked));
  const log = await supabase.from('watch_log').select('id').eq('watchlist_id', film.id);
  expect(log.data).toHaveLength(Number(ticked));
});

test('a tick whose response is lost has ended its viewing, and shows when the button asks again', async () => {
  const show = await addShow();
  const { id } = await start(show.id);
  await seekPlayback(id, 3000);
  expectWarning('[progress] up-next bump failed');
  const restore = loseResponses('PATCH', '/watchlist', { later: 'fail' });
  expect((await completePlayback(id)).ok).toBeUndefined();
  restore();
  expect(await completePlayback(id)).toEqual({ ok: true, ticked: true });

  expect((await fetchPlaybackMap()).has(show.id)).toBe(false);
  expect(await stored(id)).toMatchObject({ state: 'done', ended_reason: 'completed' });
  expect((await libraryRow(show.id)).watched_episodes).toEqual(['S1E1']);
  const log = await supabase.from('watch_log').select('episode').eq('watchlist_id', show.id);
  expect(log.data).toEqual([{ episode: 1 }]);
});

test("a viewing in a rewatch pass plays and ticks the pass's next episode", async () => {
  const show = await addToLibrary(userId, {
    status: 'rewatching',
    watched_episodes: ['S1E1', 'S1E2', 'S1E3'],
    rewatch_episodes: ['S1E1'],
  });
  const { id } = await start(show.id);
  await seekPlayback(id, 3000);
  expect(await completePlayback(id)).toEqual({ ok: true, ticked: true });
  expect((await libraryRow(show.id)).rewatch_episodes).toEqual(['S1E1', 'S1E2']);
});

test('a viewing that ended overnight is dated in the evening, not the next morning', async () => {
  const show = await addShow();
  const { id } = await start(show.id);
  const started_at = new Date(Date.now() - 10 * HOUR_MS).toISOString();
  await supabase.from('playback_sessions').update({ started_at }).eq('id', id).throwOnError();
  expect(await completePlayback(id)).toEqual({ ok: true, ticked: true });
  const log = supabase
    .from('watch_log')
    .select('watched_at')
    .order('logged_at', { ascending: false });
  const { data } = await log.limit(1).single().throwOnError();
  const minutes = (Date.parse(data.watched_at!) - Date.parse(started_at)) / MINUTE_MS;
  expect(Math.round(minutes)).toBe(50);
  expect((await libraryRow(show.id)).last_progress_at).toBe(data.watched_at);
});

test.each([-1, 1])(
  'a viewing lasts as long as its episode on a clock %d hour off',
  async (hours) => {
    jest.useFakeTimers({
      now: Date.now() + hours * HOUR_MS,
      doNotFake: ['nextTick', 'setImmediate', 'setTimeout', 'clearTimeout', 'queueMicrotask'],
    });
    const { id } = await start((await addShow()).id);
    expect((await completePlayback(id)).error).toBe('That episode has not finished yet.');
    jest.setSystemTime(Date.now() + 50 * MINUTE_MS);
    expect(await completePlayback(id)).toEqual({ ok: true, ticked: true });
  },
);

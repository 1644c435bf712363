import { act, renderHook } from '@testing-library/react-native';

import { completePlayback } from './completePlayback';
import { showSession } from './liveSessions';
import type { PlaybackSession } from './session';
import { usePlaybackButton } from './usePlaybackButton';
import { useRowSession } from './useRowSession';

jest.mock('./playback');
jest.mock('./completePlayback');

test('a completion that fails is retried at the next reload and after a pause', async () => {
  jest.useFakeTimers();
  const wait = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));
  const finished = {
    id: 'viewing',
    mediaType: 'tv',
    season: 1,
    episode: 3,
    state: 'playing',
    runtimeSeconds: 60,
    pausedSeconds: 0,
    startedAt: new Date(Date.now() - 61_000).toISOString(),
  } as PlaybackSession;
  const onTicked = jest.fn();
  jest.mocked(completePlayback).mockResolvedValue({ error: 'Offline.' });
  showSession('row', finished);
  const { result } = renderHook(() => {
    const { session, changeSession } = useRowSession({ id: 'row', season: 1, episode: 3 });
    usePlaybackButton({
      watchlistId: 'row',
      session,
      onChange: changeSession,
      onTicked,
      canPlay: true,
    });
    return session;
  });
  await wait(1);
  act(() => showSession('row', { ...finished }));
  await wait(1);
  expect(completePlayback).toHaveBeenCalledTimes(2);

  jest.mocked(completePlayback).mockResolvedValue({ ok: true, ticked: true });
  await wait(60_000);
  expect([result.current, onTicked.mock.calls.length]).toEqual([null, 1]);
  jest.useRealTimers();
});

import { act, renderHook } from '@testing-library/react-native';

import { startPlayback, stopPlayback } from './playback';
import type { PlaybackSession } from './session';
import { useRowSession } from './useRowSession';

jest.mock('./playback');

const session = (id: string, episode: number, changes: Partial<PlaybackSession> = {}) =>
  ({
    id,
    mediaType: 'tv',
    season: 1,
    episode,
    state: 'playing',
    updatedAt: '2026-03-01T20:00:00Z',
    ...changes,
  }) as PlaybackSession;

const row = { id: 'row', season: 1, episode: 3 };

test('an older copy from the list never replaces what the controls produced', async () => {
  const { result, rerender } = renderHook((listed: PlaybackSession) => useRowSession(row, listed), {
    initialProps: session('a', 3),
  });
  const paused = session('a', 3, { state: 'paused', updatedAt: '2026-03-01T20:05:00Z' });
  await act(() => result.current.changeSession(paused));
  rerender(session('a', 3, { updatedAt: '2026-03-01T20:01:00Z' }));
  expect(result.current.session).toBe(paused);
  const other = session('b', 3);
  rerender(other);
  expect(result.current.session).toBe(other);
});

test('play that resumes an episode ticked since ends it and starts the up next', async () => {
  const started = session('new', 3);
  jest.mocked(startPlayback).mockResolvedValue({ ok: true, session: started });
  const { result } = renderHook(() => useRowSession(row, session('old', 2)));
  expect(result.current.session).toBeNull();
  await act(() => result.current.changeSession(session('old', 2)));
  expect(stopPlayback).toHaveBeenCalledWith('old');
  expect(result.current.session).toBe(started);
});

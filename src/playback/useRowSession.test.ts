import { act, renderHook } from '@testing-library/react-native';

import { showSession, useSessionsOnFocus } from './liveSessions';
import { fetchPlaybackMap, startPlayback, stopPlayback } from './playback';
import type { PlaybackSession } from './session';
import { useRowSession } from './useRowSession';

jest.mock('./playback');
jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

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

test('a row that returns to its list shows what its controls did, also beside an older read', async () => {
  let respond!: (sessions: Map<string, PlaybackSession>) => void;
  jest.mocked(fetchPlaybackMap).mockReturnValue(new Promise((resolve) => (respond = resolve)));
  renderHook(useSessionsOnFocus);
  const { result, unmount } = renderHook(() => useRowSession(row));
  const paused = session('a', 3, { state: 'paused', updatedAt: '2026-03-01T20:05:00Z' });
  await act(() => result.current.changeSession(paused));
  unmount();
  const shown = () => renderHook(() => useRowSession(row)).result.current.session;
  expect(shown()).toBe(paused);
  await act(async () => respond(new Map([['row', session('a', 3)]])));
  expect(shown()).toBe(paused);
});

test('play that resumes an episode ticked since ends it and starts the up next', async () => {
  const started = session('new', 3);
  jest.mocked(startPlayback).mockResolvedValue({ ok: true, session: started });
  showSession('row', session('old', 2));
  const { result } = renderHook(() => useRowSession(row));
  expect(result.current.session).toBeNull();
  await act(() => result.current.changeSession(session('old', 2)));
  expect(stopPlayback).toHaveBeenCalledWith('old');
  expect(result.current.session).toBe(started);
});

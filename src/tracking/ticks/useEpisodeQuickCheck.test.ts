import { act, renderHook } from '@testing-library/react-native';
import { useState } from 'react';

import type { LibraryTvRow } from '@/tracking/libraryRow';
import { expectWarning } from '@backend/testing/warnings';

import { markUpNextWatched, type TickResult } from './episodeTick';
import { useEpisodeQuickCheck } from './useEpisodeQuickCheck';

jest.mock('./episodeTick');
jest.mock('@/core/async/deferredWork', () => ({
  deferAndroidTickWork: (work: () => void) => work(),
}));

const row = {
  id: 'row',
  media_type: 'tv',
  status: 'watching',
  watched_count: 4,
  watched_episodes: ['S1E1', 'S1E2', 'S1E3', 'S1E4'],
  aired_episodes: 9,
  up_next_season: 1,
  up_next_episode: 5,
  up_next_episode_name: 'The Fifth',
} as LibraryTvRow;
const other = { ...row, id: 'other' };

const toast = jest.fn();
const prompt = { askAboutTick: jest.fn(), closeQuickFeedback: jest.fn() };

function renderTick() {
  const { result } = renderHook(() => {
    const [rows, setRows] = useState([other, row]);
    return { rows, ...useEpisodeQuickCheck(rows, setRows, toast, prompt) };
  });
  return result;
}

/** Lets the test answer in the engine's place. */
function holdEngine() {
  let answer!: (result: TickResult) => void;
  jest.mocked(markUpNextWatched).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  return (result: TickResult) => act(async () => answer(result));
}

beforeEach(() => {
  jest.clearAllMocks();
});

test('a tick shows at once, sends the original row once, and ends with the saved result', async () => {
  const answer = holdEngine();
  const screen = renderTick();
  act(() => screen.current.quickCheck(row));
  act(() => screen.current.quickCheck(screen.current.rows[1]!));

  expect(screen.current.rows[1]).toMatchObject({
    watched_count: 5,
    watched_episodes: ['S1E1', 'S1E2', 'S1E3', 'S1E4', 'S1E5'],
    last_watched_episode_name: 'The Fifth',
    up_next_episode: 6,
    up_next_episode_name: null,
  });
  expect(jest.mocked(markUpNextWatched).mock.calls).toEqual([[row]]);

  const now = new Date().toISOString();
  await answer({
    ok: true,
    updated: { up_next_season: 1, up_next_episode: 6, last_progress_at: now },
    ticked: { season: 1, episode: 5, name: 'The Fifth' },
    enriched: Promise.resolve({ up_next_season: 2, up_next_episode: 1 }),
  });
  expect(screen.current.rows[1]).toMatchObject({ watched_count: 5, up_next_season: 2 });
  expect(screen.current.rows[0]).toBe(other);
  expect(toast).toHaveBeenCalledWith('✓ Up Next updated');
  expect(prompt.askAboutTick).toHaveBeenCalledWith(row, expect.objectContaining({ ok: true }));
});

test('a list that holds the saved result already stays the same', async () => {
  const answer = holdEngine();
  const screen = renderTick();
  act(() => screen.current.quickCheck(row));
  const { rows } = screen.current;
  const last_progress_at = rows[1]?.last_progress_at?.replace('Z', '+00:00');
  await answer({ ok: true, updated: { watched_count: 5, last_progress_at }, ticked: null });
  expect(screen.current.rows).toBe(rows);
});

test.each([
  ['refuses', () => Promise.resolve<TickResult>({ ok: false }), []],
  ['breaks', () => Promise.reject(new Error('offline')), ['[Shows] quickCheck failed: offline']],
])(
  'the row is back as it was when the engine %s, and can be ticked again',
  async (_how, tick, warnings) => {
    expectWarning(...warnings);
    jest.mocked(markUpNextWatched).mockImplementation(tick);
    const screen = renderTick();
    await act(async () => screen.current.quickCheck(row));
    expect(screen.current.rows).toEqual([other, row]);
    expect(toast).not.toHaveBeenCalled();
    expect(prompt.askAboutTick).not.toHaveBeenCalled();

    await act(async () => screen.current.quickCheck(row));
    expect(markUpNextWatched).toHaveBeenCalledTimes(2);
  },
);

test('a card that still shows the episode after a refused one does not tick it', async () => {
  const answer = holdEngine();
  const screen = renderTick();
  act(() => screen.current.quickCheck(row));
  const predicted = screen.current.rows[1]!;
  await answer({ ok: false });
  act(() => screen.current.quickCheck(predicted));
  expect(markUpNextWatched).toHaveBeenCalledTimes(1);
});

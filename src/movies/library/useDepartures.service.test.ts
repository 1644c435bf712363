import { act, renderHook, waitFor } from '@testing-library/react-native';

import { addToLibrary, signInApp } from '@backend/testing/appMember';

import { markFilmWatched } from './filmTick';
import { useDepartures } from './useDepartures';
import { useFilmLibrary } from './useFilmLibrary';

const mockFocusEffects = new Set<() => void>();
jest.mock('@react-navigation/native', () => ({
  useFocusEffect: (effect: () => void) => mockFocusEffects.add(effect),
}));
const focus = () => act(async () => mockFocusEffects.forEach((effect) => effect()));

test.each([
  ['no reload', false],
  ['a reload that has taken the row already', true],
])('a ticked film leaves once and comes back by undo, with %s', async (_, reloads) => {
  mockFocusEffects.clear();
  const userId = await signInApp();
  for (const title of ['Last', 'Ticked', 'First']) {
    await addToLibrary(userId, { media_type: 'movie', title, runtime: 100, genres: 'Drama' });
  }
  const toast = jest.fn();
  const { result } = renderHook(() => {
    const library = useFilmLibrary('watchlist');
    return { ...library, departures: useDepartures(library, toast) };
  });
  const shows = (titles: string[]) =>
    waitFor(() => {
      expect(result.current.pages.items.map((row) => row.title)).toEqual(titles);
      expect(result.current.hero.data.minutes).toBe(titles.length * 100);
    });
  await focus();
  await shows(['First', 'Ticked', 'Last']);

  const row = result.current.pages.items[1]!;
  const undo = await markFilmWatched(row.id, { mode: 'just_now' });
  const departure = result.current.departures.begin(row, 'watched', undo);
  if (reloads) {
    await focus();
    await shows(['First', 'Last']);
  }
  act(() => result.current.departures.leave(departure));
  await waitFor(() => expect(toast).toHaveBeenCalled());
  await shows(['First', 'Last']);
  expect(result.current.departures.leavingIds).toEqual([]);
  expect(toast.mock.calls).toEqual([[expect.stringContaining('Ticked'), expect.anything()]]);

  await act(() => toast.mock.calls[0][1].onAction());
  await shows(['First', 'Ticked', 'Last']);
});

import { act, renderHook, waitFor } from '@testing-library/react-native';

import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { refocus } from '@backend/testing/focusOnMount';

import { markFilmWatched } from './filmTick';
import { useDepartures } from './useDepartures';
import { useFilmLibrary } from './useFilmLibrary';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

async function openWatchlist() {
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
      expect(result.current.hero.data?.minutes).toBe(titles.length * 100);
    });
  await shows(['First', 'Ticked', 'Last']);
  return { result, toast, shows, row: result.current.pages.items[1]! };
}

test.each([
  ['no reload', false],
  ['a reload that has taken the row already', true],
])('a ticked film leaves once and comes back by undo, with %s', async (_, reloads) => {
  const { result, toast, shows, row } = await openWatchlist();
  result.current.hold(row.id);
  const undo = await act(() => markFilmWatched(row.id, { mode: 'just_now' }));
  await shows(['First', 'Ticked', 'Last']);
  const departure = result.current.departures.begin(row, 'watched', undo);
  if (reloads) {
    act(refocus);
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

test('a film that is marked and unmarked elsewhere leaves and returns without a load', async () => {
  const { result, shows, row } = await openWatchlist();
  const undo = await act(() => markFilmWatched(row.id, { mode: 'just_now' }));
  await shows(['First', 'Last']);
  // A timed viewing on the card reports its tick after the write.
  const { begin, handleRemoved } = result.current.departures;
  act(() => handleRemoved(begin(row, 'watched')));
  await shows(['First', 'Last']);
  await act(async () => void (await undo?.()));
  await shows(['First', 'Ticked', 'Last']);
});

import { act, renderHook, waitFor } from '@testing-library/react-native';

import { prepareContinueRows } from '@/tracking/continue/prepareContinueRows';
import {
  fetchAllWatchlistTv,
  type FetchedRows,
  fetchLibraryChanges,
} from '@/tracking/fetchWatchlist';
import { librarySeries } from '@/tracking/libraryStore';
import { processShow } from '@/tracking/refresh/processShow';
import { blur, refocus } from '@backend/testing/focusOnMount';

import type { ShowRow } from './showRow';
import { useWatchlist } from './useWatchlist';

jest.mock('@/tracking/fetchWatchlist');
jest.mock('@/tracking/continue/prepareContinueRows');
jest.mock('@/tracking/refresh/processShow');
jest.mock('./categories/classifyRows', () => ({
  attachGenreIdsFromRatingsCache: (rows: ShowRow[]) => Promise.resolve(rows),
}));

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

const row = (id: string) => ({ id, title: id, revision: 0 }) as ShowRow;
const fetched = (rows: ShowRow[], cutShort = false): FetchedRows<ShowRow> =>
  Object.assign(rows, cutShort && { cutShort });

beforeEach(() => {
  librarySeries.invalidate();
  jest.mocked(fetchLibraryChanges).mockResolvedValue([]);
  jest.mocked(prepareContinueRows).mockImplementation(async (rows) => rows ?? []);
});

test('a reload cut short keeps the rows, says so and is repeated at the next focus', async () => {
  jest.mocked(fetchAllWatchlistTv).mockResolvedValue(fetched([row('a'), row('b')]));
  const { result } = renderHook(useWatchlist);
  await act(async () => {});
  expect(result.current).toMatchObject({ isLoading: false, hasFailed: false });
  const { rows } = result.current;
  expect(rows).toHaveLength(2);

  await act(async () => refocus());
  expect(fetchAllWatchlistTv).toHaveBeenCalledTimes(1);

  jest.mocked(fetchAllWatchlistTv).mockResolvedValue(fetched([], true));
  await act(async () => result.current.reload());
  expect(result.current).toMatchObject({ rows, isLoading: false, hasFailed: true });

  jest.mocked(fetchAllWatchlistTv).mockResolvedValue(fetched([row('b')]));
  await act(async () => refocus());
  expect(result.current).toMatchObject({ rows: [rows[1]], hasFailed: false });
});

test('a pull to refresh ends, with its rows, even if the user leaves the tab meanwhile', async () => {
  jest.mocked(fetchAllWatchlistTv).mockResolvedValue(fetched([row('a')]));
  const { result } = renderHook(useWatchlist);
  await act(async () => {});

  let answer!: (rows: FetchedRows<ShowRow>) => void;
  jest.mocked(fetchAllWatchlistTv).mockReturnValue(new Promise((resolve) => (answer = resolve)));
  act(() => result.current.reload());
  expect(result.current.isLoading).toBe(true);
  act(blur);
  await act(async () => answer(fetched([])));
  expect(result.current).toMatchObject({ rows: [], isLoading: false });
});

test('new dates show while the list is open, without a visit of Home', async () => {
  const series = { ...row('b'), status: 'watching' as const };
  jest.mocked(fetchAllWatchlistTv).mockResolvedValue(fetched([row('a'), series]));
  const patch = { next_air_date: '2027-01-10' };
  jest.mocked(processShow).mockImplementation(async (checked) => ({ row: checked, patch }));
  const { result } = renderHook(useWatchlist);
  await waitFor(() =>
    expect(result.current.rows).toMatchObject([{ id: 'a' }, { id: 'b', ...patch }]),
  );
});

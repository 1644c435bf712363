import { act, renderHook, waitFor } from '@testing-library/react-native';

import { getBoxOfficePeriods, getBoxOfficeWeek, hydrateMovies } from '@/catalog/releases/boxOffice';
import { expectWarning } from '@backend/testing/warnings';

import { useBoxOffice } from './useReleaseLists';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));
jest.mock('@/catalog/releases/boxOffice');

test('the films of one week do not stand under another whose chart could not be read', async () => {
  expectWarning('[Movies] box office load failed: offline');
  const [latest, earlier] = [
    { year: 2026, week: 51 },
    { year: 2026, week: 50 },
  ];
  jest.mocked(hydrateMovies).mockImplementation(async (rows) => rows);
  jest.mocked(getBoxOfficePeriods).mockResolvedValue([latest, earlier]);
  jest.mocked(getBoxOfficeWeek).mockResolvedValueOnce([{ tmdb_id: 1 }] as never);
  const { result } = renderHook(() => useBoxOffice(true));
  await waitFor(() => expect(result.current.rows).toHaveLength(1));

  jest.mocked(getBoxOfficeWeek).mockRejectedValueOnce(new Error('offline'));
  await act(async () => result.current.choose(earlier));
  expect(result.current).toMatchObject({ period: earlier, rows: [], error: 'offline' });
});

/*
 * Checks two edges of the import page: which file names are refused, and what the member is told
 * when clearing the match cache fails.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react-native';

import { mayBeExport } from '@/importers/tvtime/exportName';
import { clearTvTimeMatchCache } from '@/importers/tvtime/matchCache';
import { showDialog } from '@/platform/dialog';
import { expectWarning } from '@backend/testing/warnings';

import { ClearCacheCard } from './landingTools';

jest.mock('@/importers/tvtime/matchCache');
jest.mock('@/platform/dialog');
// Confirms at once, so a press on the button leads straight to the clearing.
jest.mock('@/ui/sheet/confirmAction', () => ({ confirmAction: async () => true }));

// Names without an extension pass, even an empty one. Only the last extension counts, so
// 'a.zip.gz' is refused.
test('only a name with a foreign extension is refused', () => {
  const names = ['a.ZIP', 'a.b.csv', 'export', 'export.', '', 'a.json', 'a.zip.gz'];
  expect(names.filter((name) => !mayBeExport(name, ['zip', 'csv']))).toEqual([
    'a.json',
    'a.zip.gz',
  ]);
});

test('a match cache that could not be removed is not reported as cleared', async () => {
  expectWarning('[Import] match cache not cleared: disk full');
  jest.mocked(clearTvTimeMatchCache).mockRejectedValue(new Error('disk full'));
  render(<ClearCacheCard />);
  fireEvent.press(screen.getByRole('button'));
  await waitFor(() => expect(showDialog).toHaveBeenCalled());
  // Comparing the whole call list also proves that no second dialog, such as a success message,
  // was shown.
  expect(jest.mocked(showDialog).mock.calls).toEqual([[expect.any(String), 'disk full']]);
});

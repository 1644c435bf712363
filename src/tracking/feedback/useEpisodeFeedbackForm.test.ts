import { act, renderHook } from '@testing-library/react-native';

import { showDialog } from '@/platform/dialog';
import type { EpisodeActivityRow } from '@/tracking/activity/episodeActivity';

import { useEpisodeFeedbackForm } from './useEpisodeFeedbackForm';

jest.mock('@/core/supabase', () => ({ supabase: {} }));
jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

const stored = { rating: 8, comment: 'Superb.', share_to_feed: false } as EpisodeActivityRow;

function open(initialActivity: EpisodeActivityRow | null) {
  const onSave = jest.fn().mockResolvedValue({ success: true });
  const onClose = jest.fn();
  const hook = renderHook(
    (row: EpisodeActivityRow | null) =>
      useEpisodeFeedbackForm({ initialActivity: row, onSave, onClose }),
    { initialProps: initialActivity },
  );
  return { ...hook, onSave, onClose };
}

test('a row that loads late fills the form until the member changes something', () => {
  const { result, rerender } = open(null);
  rerender(stored);
  expect(result.current.values).toMatchObject({ rating: 8, comment: 'Superb.' });
  act(() => result.current.setRating(3));
  rerender({ ...stored, comment: 'From elsewhere.' });
  expect(result.current.values).toMatchObject({
    rating: 3,
    comment: 'Superb.',
    shareToFeed: false,
  });
});

test('saving an untouched form cannot wipe a row that is still loading', async () => {
  const { result, onSave, onClose } = open(null);
  await act(() => result.current.save());
  expect([onSave.mock.calls.length, onClose.mock.calls.length]).toEqual([0, 1]);
});

test('a refused save says why and keeps the form open', async () => {
  const { result, onSave, onClose } = open(stored);
  onSave.mockResolvedValue({ success: false, error: 'Not signed in.' });
  act(() => result.current.toggleEmotion('funny'));
  await act(() => result.current.save());
  expect(showDialog).toHaveBeenCalledWith(expect.any(String), 'Not signed in.');
  expect(onClose).not.toHaveBeenCalled();
  expect(result.current.values.emotions).toEqual(['funny']);
});

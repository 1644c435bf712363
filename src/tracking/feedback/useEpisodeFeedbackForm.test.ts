import { act, renderHook } from '@testing-library/react-native';

import { showDialog } from '@/platform/dialog';
import { type EpisodeActivityRow, getEpisodeActivity } from '@/tracking/activity/episodeActivity';
import { expectWarning } from '@backend/testing/warnings';

import { useEpisodeFeedbackForm } from './useEpisodeFeedbackForm';

jest.mock('@/core/backend/supabase', () => ({ supabase: {} }));
jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));
jest.mock('@/tracking/activity/episodeActivity');

const target = { tmdbId: 1, seasonNumber: 0, episodeNumber: 0 };
const stored = {
  rating: 8,
  comment: 'Superb.',
  emotions: ['intense'],
  share_to_feed: false,
} as EpisodeActivityRow;

function open(initialActivity: EpisodeActivityRow | null) {
  const onSave = jest.fn().mockResolvedValue({ success: true });
  const onClose = jest.fn();
  const hook = renderHook(
    (row: EpisodeActivityRow | null) =>
      useEpisodeFeedbackForm({ target, initialActivity: row, onSave, onClose }),
    { initialProps: initialActivity },
  );
  return { ...hook, onSave, onClose };
}

const merged = {
  rating: 3,
  comment: 'Superb.',
  emotions: ['intense', 'funny'],
  shareToFeed: false,
};

function openAndTapEarly() {
  const form = open(null);
  act(() => form.result.current.setRating(3));
  act(() => form.result.current.toggleEmotion('funny'));
  return form;
}

test('a row that loads late fills the fields that were not touched', () => {
  const { result, rerender } = openAndTapEarly();
  rerender(stored);
  expect(result.current.values).toMatchObject(merged);
});

test('a save before the row has loaded reads it first, and fails if that fails', async () => {
  expectWarning('[EpisodeFeedback] save Offline.');
  const { result, onSave, onClose } = openAndTapEarly();
  jest.mocked(getEpisodeActivity).mockResolvedValue({ success: false, error: 'Offline.' });
  await act(() => result.current.save());
  expect(showDialog).toHaveBeenCalledWith(expect.any(String), 'Offline.');
  expect([onSave.mock.calls.length, onClose.mock.calls.length]).toEqual([0, 0]);

  jest.mocked(getEpisodeActivity).mockResolvedValue({ success: true, data: stored });
  await act(() => Promise.all([result.current.save(), result.current.save()]));
  expect(onSave.mock.calls).toEqual([[expect.objectContaining(merged)]]);
});

test('saving an untouched form cannot wipe a row that is still loading', async () => {
  const { result, onSave, onClose } = open(null);
  await act(() => result.current.save());
  expect([onSave.mock.calls.length, onClose.mock.calls.length]).toEqual([0, 1]);
});

test('a refused save says why and keeps the form open', async () => {
  expectWarning('[EpisodeFeedback] save Not signed in.');
  const { result, onSave, onClose } = open(stored);
  onSave.mockResolvedValue({ success: false, error: 'Not signed in.' });
  act(() => result.current.toggleEmotion('funny'));
  await act(() => result.current.save());
  expect(showDialog).toHaveBeenCalledWith(expect.any(String), 'Not signed in.');
  expect(onClose).not.toHaveBeenCalled();
  expect(result.current.values.emotions).toEqual(['intense', 'funny']);
});

/*
 * Checks how the form's hook merges taps with a stored row and what a save sends. Each test opens
 * the hook with a row or null, acts on it and then looks at `values` or at the calls of the two
 * mocks. Passing another row to `rerender` plays the part of a row that finishes loading while the
 * form is open.
 */
import { act, renderHook } from '@testing-library/react-native';

import type { EpisodeActivityRow } from '@/feedback/episodeActivity';
import { showDialog } from '@/platform/dialog';
import { expectWarning } from '@backend/testing/warnings';

import { useEpisodeFeedbackForm } from './useEpisodeFeedbackForm';

jest.mock('@/core/backend/supabase', () => ({ supabase: {} }));
jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

const stored = {
  rating: 8,
  comment: 'Superb.',
  emotions: ['intense'],
  share_to_feed: false,
} as EpisodeActivityRow;

/**
 * `onSave` succeeds by default; a test that needs a refusal replaces its result before saving.
 */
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

/**
 * Two taps before any row exists, leaving the edits `{ rating: 3, emotions: { funny: true } }`.
 */
function openAndTapEarly() {
  const form = open(null);
  act(() => form.result.current.setRating(3));
  act(() => form.result.current.toggleEmotion('funny'));
  return form;
}

test('a row that loads late fills the fields that were not touched', () => {
  const { result, rerender } = openAndTapEarly();
  rerender(stored);
  // The rating keeps the tapped 3 over the stored 8, the untouched comment and sharing come from
  // the row, and the tapped emotion joins the stored one.
  expect(result.current.values).toMatchObject({
    rating: 3,
    comment: 'Superb.',
    emotions: ['intense', 'funny'],
    shareToFeed: false,
  });
});

test('a save sends only what was touched', async () => {
  const { result, rerender, onSave } = openAndTapEarly();
  rerender(stored);
  act(() => result.current.toggleEmotion('intense'));
  // Both saves start before either ends, yet one call is expected: a second run during the first
  // must not write twice.
  await act(() => Promise.all([result.current.save(), result.current.save()]));
  // The stored `intense` was switched off, so it is sent as false rather than left out. The
  // comment and sharing are absent because they were not touched.
  expect(onSave.mock.calls).toEqual([[{ rating: 3, emotions: { funny: true, intense: false } }]]);
});

test('an untouched form without a row stores nothing', async () => {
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

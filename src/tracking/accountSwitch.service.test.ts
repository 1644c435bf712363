import { act, renderHook } from '@testing-library/react-native';

import type { SeasonalAnimeItem } from '@/catalog/seasonalAnime';
import { resolveSeasonalTmdb } from '@/catalog/seasonalMatch';
import { supabase } from '@/core/backend/supabase';
import { getEpisodeActivity } from '@/feedback/episodeActivity';
import { getQuickFeedbackPromptEnabled } from '@/feedback/promptFlags';
import type { QuickFeedbackItem } from '@/feedback/quick/items';
import { useQuickFeedbackForm } from '@/feedback/quick/useQuickFeedbackForm';
import { saveEpisodeFeedback } from '@/feedback/saveFeedback';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { expectWarning } from '@backend/testing/warnings';

import { addSeasonalToWatchlist, removeSeasonalFromWatchlist } from './seasonalWatchlist';

jest.mock('@/catalog/seasonalMatch');

const target = { tmdbId: 1, seasonNumber: 1, episodeNumber: 1 };

/** Signs another account in before the response to such a request is delivered. */
function switchAccountDuring(method: string, path: string) {
  const send = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const response = await send(address, options);
    if (String(address).includes(path) && options?.method === method) {
      spy.mockRestore();
      await signInApp();
    }
    return response;
  });
}

beforeEach(() => signInApp());

test("a late save does not turn the next account's prompt off", async () => {
  const item = { ...target, mediaType: 'tv', title: 'Show' } as QuickFeedbackItem;
  const { result } = renderHook(() => useQuickFeedbackForm({ item, onClose: jest.fn() }));
  act(() => result.current.setDontShowAgain(true));
  switchAccountDuring('POST', 'episode_activity');
  await act(() => result.current.save());
  expect(await getQuickFeedbackPromptEnabled()).toEqual({ success: true, data: true });
});

test('feedback that waited for its stored row is not saved for the next account', async () => {
  expectWarning('[episodeActivity]');
  switchAccountDuring('GET', 'episode_activity');
  const saved = await saveEpisodeFeedback({ ...target, comment: 'Mine.' });
  expect(saved.success).toBe(false);
  expect((await getEpisodeActivity(target)).data).toBeNull();
});

test.each([
  ['added to', addSeasonalToWatchlist, 2],
  ['removed from', removeSeasonalFromWatchlist, 1],
])("a seasonal title matched late is not %s the next account's library", async (_, write, id) => {
  const entry = { title: 'Anime', media_type: 'tv', episodes: 12 } as SeasonalAnimeItem;
  jest.mocked(resolveSeasonalTmdb).mockImplementation(async () => {
    await addToLibrary(await signInApp(), { tmdb_id: 1, status: 'planned' });
    return { ...entry, tmdb_id: id };
  });
  expect(await write(entry)).toMatchObject({ ok: false });
  expect((await supabase.from('watchlist').select('tmdb_id')).data).toEqual([{ tmdb_id: 1 }]);
});
